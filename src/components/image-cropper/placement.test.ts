/*
 * Checks `coverFrame` with a 400×200 picture in a 100×100 frame: centred offsets are -150 and -50,
 * and zoom 1 is scale 0.5.
 */
import { expect, test } from 'vitest'
import { coverFrame } from './placement'

const picture = { width: 400, height: 200 }
const frame = { width: 100, height: 100 }

// At scale 1 the offsets may run from -300 to 0 and from -100 to 0. In the last case zoom 2
// becomes 4, so 20 px off centre become 40: -150 + 40 = -110.
test.each([
  ['a placement that covers the frame stays', [1, 0, 0, 1, -100, -20], undefined, [1, 0, 0, 1, -100, -20]],
  ['a picture dragged away stops at the edges', [1, 0, 0, 1, 50, -500], undefined, [1, 0, 0, 1, 0, -100]],
  ['a picture too small grows', [0.25, 0, 0, 0.25, -150, -50], undefined, [0.5, 0, 0, 0.5, -150, -50]],
  ['zoom ends at five times', [5, 0, 0, 5, -150, -50], undefined, [2.5, 0, 0, 2.5, -150, -50]],
  ['a turned picture has its sides swapped', [0, 0.5, -0.5, 0, 0, 100], undefined, [0, 0.5, -0.5, 0, -150, 0]],
  ['zooming keeps the point in the centre', [1, 0, 0, 1, -130, -50], 4, [2, 0, 0, 2, -110, -50]],
])('%s', (_, matrix, zoom, expected) => expect(coverFrame(matrix, picture, frame, zoom)).toEqual(expected))
