/*
 * Answers requests for pictures and sounds by file name, building them when asked instead of
 * reading stored files. A handler takes the extension off the name or matches it whole, looks up a
 * question, a knowledge point or a page icon, and passes what it finds to a drawing or sound
 * function. A name that leads to nothing gets the `missing()` reply. The handlers are wrapped in
 * `open` and use nothing of the user.
 */
import { perform } from '../../../media/notation/performance'
import { drawScore } from '../../../media/notation/staff'
import { iconTile } from '../../../media/pictures/tile'
import { renderNotes } from '../../../media/sound/synth'
import { points, questionOf } from '../bank'
import { file, missing, open, type Endpoints } from '../legacy'
import { letters } from '../record'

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

const pageIcon = open(({ params }) => {
  // The position among the keys also goes to `iconTile`, so reordering `pageIcons` changes what
  // the existing tiles are drawn with.
  const place = Object.keys(pageIcons).indexOf(params.name!)
  return place < 0 ? missing() : picture(iconTile(pageIcons[params.name!]!, place))
})

export default {
  /** "1001.svg" is a question's own music, "1001-A.svg" that of an option. */
  'GET /static/question/score/:name': open(({ params }) => {
    // "1001-A.svg" splits into "1001" and "A"; "1001.svg" leaves `letter` undefined, which selects
    // the question's own score.
    const [id, letter] = params.name!.replace('.svg', '').split('-')
    const question = questionOf(id)
    // A letter outside `letters` gives index -1, so the option is undefined and the reply is
    // `missing()`.
    const score = letter ? question?.options[letters.indexOf(letter)] : question?.score
    // Options may be plain text, and a string has no music to draw, hence the check for an object.
    return score && typeof score === 'object' ? picture(drawScore(score)) : missing()
  }),

  'GET /static/question/sound/:name': open(({ params }) => {
    const sound = questionOf(params.name!.replace('.mp3', ''))?.sound
    return sound ? file('audio/wav', renderNotes(perform(sound))) : missing()
  }),

  'GET /static/question/point/:name': open(({ params }) => {
    // The index is needed as well as the point, because `iconTile` takes both.
    const place = points.findIndex(({ id }) => `${id}.svg` === params.name)
    return place < 0 ? missing() : picture(iconTile(points[place]!.icon, place))
  }),

  'GET /static/question/:name': pageIcon,
  'GET /weixinMini_static/question/:name': pageIcon,
} satisfies Endpoints
