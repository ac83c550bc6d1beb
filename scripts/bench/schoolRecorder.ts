import { button, INVIGILATOR, openRecorder, serverList, stopRecording } from '../../tests/schoolRecorder'
import { FAKE_CAMERA, heapSize, withApp } from './support/app'
import { median, report } from './support/report'

const ROOM = 2
const EXAMINEES = 40
const WARM_UP = 5
/** So slow that an upload is still running when the next recording stops. */
const network = { latencyMs: 300, bitsPerSecond: 600_000 }

/** Runs in the page: answers the dialog as soon as it shows, and yields the time from the stop to the idle recorder. */
const timeNextStop = () =>
  new Promise<number>((resolve) => {
    const stage = document.querySelector<HTMLElement>('[data-recorder]')!
    let stoppedAt = 0
    const observer = new MutationObserver(() => {
      if (stage.dataset.recorder === 'stopped') {
        stoppedAt ||= performance.now()
        ;[...document.querySelectorAll('button')].findLast((each) => each.textContent.trim() === '上传')?.click()
      } else if (stoppedAt) {
        observer.disconnect()
        resolve(performance.now() - stoppedAt)
      }
    })
    observer.observe(document.body, { subtree: true, childList: true, attributes: true })
  })

await withApp(async ({ backend, openPhone }) => {
  await backend.set(INVIGILATOR, { schoolRoom: { id: ROOM, hasPrompt: false } })
  const { page, devtools } = await openPhone({ network })
  await page.setViewportSize({ width: 844, height: 390 })
  page.setDefaultTimeout(120_000)
  await openRecorder(page, backend, ROOM)

  const gaps: number[] = []
  const heaps: number[] = []
  for (let count = 1; count <= EXAMINEES; count++) {
    const gap = page.evaluate(timeNextStop)
    await button(page, '待录制').first().click()
    await stopRecording(page)
    gaps.push(await gap)
    if (count !== WARM_UP && count !== EXAMINEES) continue
    await button(page, '已完成')
      .nth(count - 1)
      .waitFor()
    heaps.push(await heapSize(devtools))
  }

  report('from a stop until the next examinee can start, median', median(gaps), 'ms', 1000)
  report('  slowest of 40', Math.max(...gaps), 'ms', 1000)
  report('heap growth from 5 to 40 recordings', (heaps[1]! / heaps[0]! - 1) * 100, '%', 10)
  const uploaded = (await serverList(page, ROOM)).filter(({ isRecorded }) => isRecorded[0]).length
  report('videos on the server', uploaded, '', { atLeast: EXAMINEES })
}, FAKE_CAMERA)
