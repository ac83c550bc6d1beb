/**
 * Runs the sight-singing page: it loads the exercises that the page's query selects, shows one at
 * a time and posts how each was sung. `index` is the shared place in the list, and `show` is what
 * moves it. Elements are looked up by id, so the HTML has to provide each id used on `part`.
 */
const query = new URLSearchParams(location.search)
const headers = { 'Content-Type': 'application/json', Authorization: query.get('token') ?? '' }
const part = Object.fromEntries([...document.querySelectorAll('[id]')].map((element) => [element.id, element]))
const sound = new Audio()
let exercises = []
let index = 0

async function ask(path, body) {
  const reply = await (
    await fetch(path, { headers, method: body ? 'POST' : 'GET', body: body && JSON.stringify(body) })
  ).json()
  if (reply.code !== 200) throw new Error(reply.message)
  return reply.data
}

function say(text) {
  part.note.textContent = text
  part.note.hidden = !text
  part.practice.hidden = Boolean(text)
}

/**
 * One step past the last exercise finds nothing and gives the closing message, so `keep` can pass
 * `kept + 1` without checking the end.
 */
function show(next) {
  sound.pause()
  index = next
  const exercise = exercises[index]
  if (!exercise) return say(exercises.length ? '这一组唱完了，休息一下吧' : '这里还没有练习')
  part.title.textContent = exercise.contentSummary
  part.point.textContent = `${exercise.memo} · 难度 ${'★'.repeat(exercise.difficulty)}`
  part.score.src = `/${exercise.sheet_musicUrl}`
  part.place.textContent = `${index + 1}/${exercises.length}`
  part.progress.value = (index + 1) / exercises.length
  part.previous.disabled = index === 0
  part.next.disabled = index === exercises.length - 1
  sound.src = `/static/solfeggio/sound/${exercise.id}.mp3`
}

const keep = (isGood) => async () => {
  // The singer may move on while the request runs; the page then stays where it is instead of
  // jumping back.
  const kept = index
  try {
    await ask('/solfeggio/result', { id: exercises[kept].id, isGood })
    if (index === kept) show(kept + 1)
  } catch {
    part.point.textContent = '没有保存成功，请再点一次'
  }
}

const mark = () => part.play.setAttribute('aria-pressed', String(!sound.paused))
// The button follows the audio element's own events, so it is also right when `show` pauses the
// sound.
for (const event of ['play', 'pause', 'ended']) sound.addEventListener(event, mark)
part.play.onclick = () => (sound.paused ? sound.play() : sound.pause())
part.previous.onclick = () => show(index - 1)
part.next.onclick = () => show(index + 1)
part.again.onclick = keep(false)
part.good.onclick = keep(true)

try {
  exercises = await ask(`/solfeggio/exercises?${new URLSearchParams([...query].filter(([key]) => key !== 'token'))}`)
  say('')
  show(0)
} catch {
  say('练习加载失败，请返回重试')
}
