/** Amplitudes of the partials, starting with the fundamental. */
export const timbres = {
  sine: [1],
  string: [1, 0.6, 0.45, 0.3, 0.22, 0.15, 0.1, 0.07],
  weakFundamental: [0.1, 1, 0.7, 0.5, 0.35, 0.2, 0.1],
}

/** Seeded noise, identical in every run. */
function createNoise() {
  let seed = 1
  const next = () => (seed = (seed * 1664525 + 1013904223) >>> 0) / 2 ** 32
  return () => (next() + next() + next() - 1.5) * 2
}

/** A steady tone with a different phase for each partial. `noise` is relative to the tone's loudness. */
export function tone(frequency: number, partials: number[], { sampleRate = 44100, length = 4096, noise = 0 } = {}) {
  const loudness = Math.hypot(...partials) / Math.SQRT2
  const random = createNoise()
  return Float32Array.from({ length }, (_, i) => {
    const angle = (2 * Math.PI * frequency * i) / sampleRate
    const sum = partials.reduce((total, strength, n) => total + strength * Math.sin((n + 1) * angle + n * n), 0)
    return (0.3 * (sum + random() * noise * loudness)) / loudness
  })
}

/** The frequency of a MIDI note number in equal temperament (69 is 440 Hz). */
export const pitch = (midi: number) => 440 * 2 ** ((midi - 69) / 12)

export const centsOff = (measured: number, frequency: number) => Math.abs(1200 * Math.log2(measured / frequency))
