/**
 * Adds reverberation to the samples in place through four feedback delays, then fades the end to
 * zero.
 */
const echoes = [
  { seconds: 0.0297, keep: 0.72 },
  { seconds: 0.0371, keep: 0.69 },
  { seconds: 0.0411, keep: 0.67 },
  { seconds: 0.0437, keep: 0.65 },
]
const wetness = 0.07

/** A small furnished room: four echoes that lose their brightness each time round. */
export function reverberate(samples: Float32Array, sampleRate: number) {
  // Each delay reads this copy; otherwise it would also take in the echoes already added by those
  // before it.
  const dry = samples.slice()
  for (const { seconds, keep } of echoes) {
    const delay = new Float32Array(Math.round(seconds * sampleRate))
    let dull = 0
    for (let i = 0; i < dry.length; i++) {
      const at = i % delay.length
      const echo = delay[at]!
      // A low-pass filter: each step covers 55% of the way to the echo.
      dull += (echo - dull) * 0.55
      delay[at] = dry[i]! + dull * keep
      samples[i]! += echo * wetness
    }
  }
  const fade = Math.min(samples.length, Math.round(0.15 * sampleRate))
  // The last sample is multiplied by 0, so the sound ends without a click.
  for (let i = 1; i <= fade; i++) samples[samples.length - i]! *= (i - 1) / fade
}
