/*
 * Computes a short knock from a sine and a weaker overtone under a fast decay, and returns it as
 * WAV.
 */
import { toWav } from './wav'

const sampleRate = 22050

/** A dry wooden knock. */
export function renderTick(frequency: number, seconds = 0.07) {
  const samples = Float32Array.from({ length: Math.round(seconds * sampleRate) }, (_, i) => {
    const time = i / sampleRate
    // Rises over the first millisecond, about 22 samples, which softens the onset.
    const rise = Math.min(1, time / 0.001)
    const ring = Math.sin(2 * Math.PI * frequency * time) + 0.4 * Math.sin(2 * Math.PI * frequency * 2.7 * time)
    return 0.5 * rise * ring * Math.exp(-time * 75)
  })
  return toWav(samples, sampleRate)
}
