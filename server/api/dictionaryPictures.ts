/*
 * Serves the music dictionary's pictures as SVG drawn on request, whatever extension the address
 * has. Each route finds or draws its picture and passes it to `picture`, which turns undefined
 * into a 404.
 */
import { periodsInfo } from '@contract/music/periodsInfo'
import { file, open, refuse, type Endpoints } from '../kernel/endpoint'
import { glyphs } from '../notation/glyphs'
import { chordStaff } from '../pictures/chordStaff'
import { moonlightPicture } from '../pictures/moonlight'
import { portrait } from '../pictures/portrait'
import { iconTile } from '../pictures/tile'

const picture = (svg: string | undefined) => (svg ? file('image/svg+xml', svg) : refuse('没有这张图片', 404))

const clefIcon = (path: string, view: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="60" height="96" viewBox="${view}" fill="#20242e"><path d="${path}"/></svg>`

const pictures: Record<string, () => string> = {
  'treble-clef.png': () => clefIcon(glyphs.trebleClef, '-0.4 -4.6 3.2 7.4'),
  'bass-clef.png': () => clefIcon(glyphs.bassClef, '-0.2 -1.6 3.2 4.4'),
  'terms.png': () => iconTile('vocabulary', 0),
  'history.png': () => iconTile('hourglass', 2),
  'chord.png': () => iconTile('piano', 1),
  'instrument.png': () => iconTile('music', 3),
  'moonlight.jpg': moonlightPicture,
}

/**
 * One flat list across the periods; a musician's place in it is also handed to `portrait`.
 */
const musicians = Object.values(periodsInfo).flatMap((period) => period.musicians)

export default {
  'GET /static/musicDictionary/chords/staff/:clef/:name': open(({ params }) =>
    picture(chordStaff(params.clef!, params.name!.replace('.png', ''))),
  ),

  'GET /static/musicDictionary/musicians/:name': open(({ params }) => {
    // For an unknown name the place is -1, `musicians[-1]` is undefined and the answer becomes a
    // 404.
    const place = musicians.findIndex(({ image }) => image === params.name)
    return picture(musicians[place] && portrait(musicians[place].name, place))
  }),

  'GET /static/musicDictionary/:name': open(({ params }) =>
    picture(Object.hasOwn(pictures, params.name!) ? pictures[params.name!]!() : undefined),
  ),
} satisfies Endpoints
