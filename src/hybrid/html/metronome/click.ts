import type { Beat } from './beatPlan'

type Automation = Pick<AudioParam, 'setValueAtTime' | 'linearRampToValueAtTime' | 'cancelScheduledValues'>

/** The audio parameters of one continuously running oscillator and its gain node. */
export interface BeatVoice {
  frequency: Automation
  gain: Automation
}

/** Schedules a 50 ms click, higher on the first beat, and cancels everything scheduled after its start. */
export function scheduleNote({ frequency, gain }: BeatVoice, { beat, time }: Beat, volume: number) {
  frequency.cancelScheduledValues(time)
  frequency.setValueAtTime(beat === 0 ? 880 : 440, time)
  gain.cancelScheduledValues(time)
  gain.setValueAtTime(0, time)
  gain.linearRampToValueAtTime(volume, time + 0.01)
  gain.linearRampToValueAtTime(0, time + 0.05)
}
