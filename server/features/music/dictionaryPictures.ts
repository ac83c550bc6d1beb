/*
 * Draws the music dictionary's pictures on request and serves them as SVG. Each route finds a
 * drawing by the requested name and passes it, or undefined, to one helper that answers with the
 * picture or a 404.
 */
import { dictionaryPictures } from '@contract/music'
import { periodsInfo } from '@contract/music/periodsInfo'
import { file, implement, refuse } from '../../kernel/endpoint'
import { glyphs } from '../../media/notation/glyphs'
import { chordStaff } from '../../media/pictures/chordStaff'
import { moonlightPicture } from '../../media/pictures/moonlight'
import { portrait } from '../../media/pictures/portrait'
import { iconTile } from '../../media/pictures/tile'

const picture = (svg: string | undefined) => (svg ? file('image/svg+xml', svg) : refuse('没有这张图片', 404))

const clefIcon = (path: string, view: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="60" height="96" viewBox="${view}" fill="#20242e"><path d="${path}"/></svg>`

/**
 * The keys are the names requested, whose endings don't change the SVG type of the answer. Only
 * own keys are looked up, so a name such as 'toString' gets the 404 instead of an inherited
 * method.
 */
const pictures: Record<string, () => string> = {
  'treble-clef.png': () => clefIcon(glyphs.trebleClef, '-0.4 -4.6 3.2 7.4'),
  'bass-clef.png': () => clefIcon(glyphs.bassClef, '-0.2 -1.6 3.2 4.4'),
  'terms.png': () => iconTile('vocabulary', 0),
  'history.png': () => iconTile('hourglass', 2),
  'chord.png': () => iconTile('piano', 1),
  'instrument.png': () => iconTile('music', 3),
  'moonlight.jpg': moonlightPicture,
}

const musicians = Object.values(periodsInfo).flatMap((period) => period.musicians)

export default implement(dictionaryPictures, {
  'GET /static/musicDictionary/chords/staff/:clef/:name': ({ fields }) =>
    picture(chordStaff(fields.clef, fields.name.replace('.png', ''))),

  'GET /static/musicDictionary/musicians/:name': ({ fields }) => {
    // The position in the joined list of musicians is also handed to the portrait. For an unknown
    // image it is -1, which finds no musician and ends in the 404.
    const place = musicians.findIndex(({ image }) => image === fields.name)
    return picture(musicians[place] && portrait(musicians[place].name, place))
  },

  'GET /static/musicDictionary/:name': ({ fields }) =>
    picture(Object.hasOwn(pictures, fields.name) ? pictures[fields.name]!() : undefined),
})
