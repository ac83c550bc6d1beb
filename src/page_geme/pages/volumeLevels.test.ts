/*
 * Checks that all whole levels from 0 to 100 survive division by 100 and back.
 */
import { expect, it } from 'vitest'
import { toLevels, toVolumes } from './volumeLevels'

it('reopens every saved level as it was', () => {
  for (let level = 0; level <= 100; level += 1) {
    const levels = { BGMVolume: level, soundEffectsVolume: 100 - level }
    expect(toLevels(toVolumes(levels))).toEqual(levels)
  }
})
