/** Peak gain, and the seconds until the peak (`rise`) and until silence (`fall`). */
interface Envelope {
  peak: number
  rise: number
  fall: number
}

const SILENCE = 0.01
const TICK_LENGTH = 0.001
const HEAD_START = 0.08

/**
 * When a tone may start at the earliest, on the audio clock. The sound thread hears of it a moment later, and would leave
 * out what has passed by then: of a short tone all.
 */
export const soonestStart = (context: AudioContext) => context.currentTime + HEAD_START

/** Synthesises short tones with Web Audio. Safari lets them sound only if a tap has opened them. */
export function openTones() {
  const context = new AudioContext()
  void context.resume()

  function volume({ peak, rise, fall }: Envelope, start: number) {
    const node = new GainNode(context, { gain: 0 })
    node.gain.setValueAtTime(0, start)
    node.gain.linearRampToValueAtTime(peak, start + rise)
    node.gain.exponentialRampToValueAtTime(SILENCE * peak, start + fall)
    return node
  }

  return {
    /**
     * On the audio clock, which keeps time while the page is busy. Yields how many seconds are left until the bar is over;
     * none where the phone lets no sound play.
     */
    playTicks(frequency: number, ticks: number, interval: number) {
      const start = soonestStart(context)
      for (let tick = 0; tick < ticks; tick++) {
        const tone = new OscillatorNode(context, { type: 'triangle', frequency })
        tone.connect(context.destination)
        tone.start(start + tick * interval)
        tone.stop(start + tick * interval + TICK_LENGTH)
      }
      return () => (context.state === 'running' ? start + ticks * interval - context.currentTime : 0)
    },
    play(frequency: number, seconds: number, type: OscillatorType, envelope?: Envelope) {
      const start = soonestStart(context)
      const tone = new OscillatorNode(context, { type, frequency })
      tone.connect(envelope ? volume(envelope, start) : new GainNode(context, { gain: 1 })).connect(context.destination)
      tone.start(start)
      tone.stop(start + seconds)
    },
    /** Rejects if the data is not audio. */
    decode: (data: ArrayBuffer) => context.decodeAudioData(data),
    end: () => context.close(),
  }
}
