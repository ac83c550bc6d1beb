/**
 * Converts both volumes between fractions and whole levels: level 45 becomes 0.45, and 0.45
 * becomes 45 again.
 */
export type Volumes = Record<'BGMVolume' | 'soundEffectsVolume', number>

const mapVolumes = ({ BGMVolume, soundEffectsVolume }: Volumes, map: (value: number) => number): Volumes => ({
  BGMVolume: map(BGMVolume),
  soundEffectsVolume: map(soundEffectsVolume),
})

/** Rounded, since 0.29 × 100 is a little less than 29. */
export const toLevels = (volumes: Volumes) => mapVolumes(volumes, (volume) => Math.round(volume * 100))

export const toVolumes = (levels: Volumes) => mapVolumes(levels, (level) => level / 100)
