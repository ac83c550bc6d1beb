/*
 * Answers requests for pictures and sounds with SVG or WAV data, whatever extension the path
 * carries. A handler turns the file name into a question, an exercise, a point or an icon, and
 * passes its score, sound or place on to the drawing and sound code. Names that match nothing end
 * in `notFound`, which has to throw, since the callers go on with the result as a real value.
 */
import { media } from '@contract/questions/media'
import { file, implement, notFound } from '../../../kernel/endpoint'
import { drawScore } from '../../../media/notation/staff'
import { drawSystems } from '../../../media/notation/systems'
import { iconTile } from '../../../media/pictures/tile'
import { letters, points, questions } from '../bank'
import { exerciseOf, singingPoints } from '../exercises'
import { backgroundMusic, beat, click, exerciseSound, questionSound, standardTone } from '../sounds'

/**
 * Built once at load; if two questions shared a `mediaName`, the later one would win.
 */
const byMediaName = new Map(questions.map((question) => [question.mediaName, question]))

const withoutExtension = (name: string) => name.replace(/\.(svg|mp3)$/, '')
const sound = (wav: Buffer) => file('audio/wav', wav)
const picture = (svg: string) => file('image/svg+xml', svg)

/** Pictures of the practice pages by file name. */
const pageIcons: Record<string, string> = {
  'record.png': 'list-check',
  'again.png': 'refresh',
  'sheet.png': 'layout-grid',
  'Pencil.png': 'pencil',
  'wrong_book.png': 'book-off',
  'collect.png': 'star',
  'edition.png': 'school',
  'statistics.png': 'chart-donut',
  'distribution.png': 'chart-pie',
}

function pageIcon(name: string) {
  // The place in `pageIcons` also goes to `iconTile`, so reordering the entries changes what their
  // tiles are drawn with.
  const place = Object.keys(pageIcons).indexOf(name)
  return place < 0 ? notFound() : picture(iconTile(pageIcons[name]!, place))
}

/**
 * Gives the place and not the item, because callers hand the number to `iconTile` too.
 */
function placeAmong(list: { id: string }[], name: string) {
  const place = list.findIndex(({ id }) => `${id}.svg` === name)
  return place < 0 ? notFound() : place
}

const exerciseNamed = (name: string) => exerciseOf(withoutExtension(name)) ?? notFound()

export default implement(media, {
  'GET /static/question/score/:name': ({ fields }) => {
    // `x-B.svg` gives the name `x` and the letter `B`; `x.svg` gives no letter and so the
    // question's own score. A media name must not contain `-`, or its rest would be taken for a
    // letter.
    const [name = '', letter] = withoutExtension(fields.name).split('-')
    const question = byMediaName.get(name)
    const score = letter ? question?.options[letters.indexOf(letter)] : question?.score
    // An unknown letter has index -1 and so finds no option; like an unknown name or a score that
    // is not an object, it ends in `notFound`.
    return typeof score === 'object' ? picture(drawScore(score)) : notFound()
  },
  'GET /static/question/sound/:name': ({ fields }) =>
    sound(questionSound(byMediaName.get(withoutExtension(fields.name))?.sound ?? notFound())),

  'GET /static/solfeggio/score/:name': ({ fields }) => picture(drawSystems(exerciseNamed(fields.name).score)),
  'GET /static/solfeggio/sound/:name': ({ fields }) => sound(exerciseSound(exerciseNamed(fields.name))),

  'GET /static/question/point/:name': ({ fields }) => {
    const place = placeAmong(points, fields.name)
    return picture(iconTile(points[place]!.icon, place))
  },
  'GET /static/question/singing/:name': ({ fields }) =>
    picture(iconTile('music', placeAmong(singingPoints, fields.name))),
  'GET /static/question/:name': ({ fields }) => pageIcon(fields.name),
  'GET /weixinMini_static/question/:name': ({ fields }) => pageIcon(fields.name),

  'GET /static/question/standardAudio.mp3': () => sound(standardTone()),
  'GET /playMP3/yy_bzy.mp3': () => sound(standardTone()),
  'GET /weixinMini_static/question/music/backgroundAudio.mp3': () => sound(backgroundMusic()),
  'GET /weixinMini_static/question/music/click.mp3': () => sound(click()),
  'GET /weixinMini_static/question/music/beat.mp3': () => sound(beat()),
})
