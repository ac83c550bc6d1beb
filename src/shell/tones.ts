/** Short tones that the phone makes itself. */
export function openTones() {
  const context = new AudioContext()
  return {
    play(frequency: number, seconds: number, type: OscillatorType) {
      const tone = new OscillatorNode(context, { type, frequency })
      tone.connect(new GainNode(context, { gain: 1 })).connect(context.destination)
      tone.start()
      tone.stop(context.currentTime + seconds)
    },
    end: () => context.close(),
  }
}
