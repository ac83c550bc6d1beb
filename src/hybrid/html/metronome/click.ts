import type { Beat } from './beatPlan'

type Automation = Pick<AudioParam, 'setValueAtTime' | 'linearRampToValueAtTime' | 'cancelScheduledValues'>

/** What the beats of a run move: one oscillator that never pauses, and the gain behind it. */
export interface BeatVoice {
  frequency: Automation
  gain: Automation
}

/** A burst of 50 ms, higher on the first beat. It replaces everything planned from its time on. */
export function scheduleNote({ frequency, gain }: BeatVoice, { beat, time }: Beat, volume: number) {
  frequency.cancelScheduledValues(time)
  frequency.setValueAtTime(beat === 0 ? 880 : 440, time)
  gain.cancelScheduledValues(time)
  gain.setValueAtTime(0, time)
  gain.linearRampToValueAtTime(volume, time + 0.01)
  gain.linearRampToValueAtTime(0, time + 0.05)
}
