import { soonestStart } from '@/shell/tones'
import type { BeatVoice } from './click'

const isAndroid = /android/i.test(navigator.userAgent)

/** Peak gain of a click. Beyond full scale the sine is clipped, which makes it as loud as the device can. */
export const volume = isAndroid ? 1 : 50

export interface BeatGraph extends BeatVoice {
  audioContext: AudioContext
}

/** Creates the audio graph for one playback; closing its context stops it. */
export function initAudio(): BeatGraph {
  const audioContext = new AudioContext()
  void audioContext.resume()
  const gainNode = new GainNode(audioContext, { gain: 0 })
  const oscillator = new OscillatorNode(audioContext, { frequency: 1000 })
  oscillator.connect(gainNode).connect(audioContext.destination)
  oscillator.start()
  return { audioContext, frequency: oscillator.frequency, gain: gainNode.gain }
}

/** The feedback tick of a tempo change; uses a temporary audio context while the metronome is stopped. */
export function playClickSound(running?: AudioContext) {
  const audioContext = running ?? new AudioContext()
  const start = soonestStart(audioContext)
  const gainNode = new GainNode(audioContext)
  gainNode.gain.setValueAtTime(volume * 0.2, start)
  gainNode.gain.exponentialRampToValueAtTime(0.01, start + 0.05)
  const oscillator = new OscillatorNode(audioContext, { frequency: 500 })
  oscillator.connect(gainNode).connect(audioContext.destination)
  oscillator.start(start)
  oscillator.stop(start + 0.05)
  if (!running) oscillator.onended = () => void audioContext.close()
}
