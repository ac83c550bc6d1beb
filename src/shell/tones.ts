/** Peak gain, and the seconds until the peak (`rise`) and until silence (`fall`). */
interface Envelope {
  peak: number
  rise: number
  fall: number
}

const SILENCE = 0.01
const TICK_LENGTH = 0.001

/** Synthesises short tones with Web Audio. */
export function openTones() {
  const context = new AudioContext()

  function volume({ peak, rise, fall }: Envelope) {
    const node = new GainNode(context, { gain: 0 })
    node.gain.setValueAtTime(0, context.currentTime)
    node.gain.linearRampToValueAtTime(peak, context.currentTime + rise)
    node.gain.exponentialRampToValueAtTime(SILENCE * peak, context.currentTime + fall)
    return node
  }

  return {
    /** On the audio clock, which keeps time while the page is busy. */
    playTicks(frequency: number, ticks: number, interval: number) {
      const start = context.currentTime
      for (let tick = 0; tick < ticks; tick++) {
        const tone = new OscillatorNode(context, { type: 'triangle', frequency })
        tone.connect(context.destination)
        tone.start(start + tick * interval)
        tone.stop(start + tick * interval + TICK_LENGTH)
      }
    },
    play(frequency: number, seconds: number, type: OscillatorType, envelope?: Envelope) {
      const tone = new OscillatorNode(context, { type, frequency })
      tone.connect(envelope ? volume(envelope) : new GainNode(context, { gain: 1 })).connect(context.destination)
      tone.start()
      tone.stop(context.currentTime + seconds)
    },
    /** Rejects if the data is not audio. */
    decode: (data: ArrayBuffer) => context.decodeAudioData(data),
    end: () => context.close(),
  }
}
