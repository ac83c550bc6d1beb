import { DEFAULT_BPM, clampBeats, clampBpm } from './tempo'

export interface Beat {
  /** Zero-based index within the bar. */
  beat: number
  /** In seconds of the audio clock. */
  time: number
}

const SCHEDULE_AHEAD_TIME = 0.1
/** A beat that is no later than this still sounds, at once. */
const LATENESS_LIMIT = 0.1

/** Schedules when each beat plays and is displayed. The caller passes in the current time. */
export class BeatPlan {
  currentBpm = DEFAULT_BPM
  beatsPerMeasure = 2
  /** Display only: a beat lasts as long in 3/8 as in 3/4. */
  beatDenominator = 4
  /** The beat that the dots show, -1 for none. */
  lastDrawnBeat = -1
  private currentBeat = 0
  private nextNoteTime = 0
  /** Beats to be shown, oldest first; the last one is the next to be scheduled. */
  private notesInQueue: Beat[] = []

  /** The first beat plays immediately and highlights no dot. */
  start(now: number) {
    this.currentBeat = 0
    this.nextNoteTime = now
    this.notesInQueue = []
    this.lastDrawnBeat = -1
  }

  /** The beats to schedule on the audio clock now. Missed beats are skipped, so that later ones stay in time. */
  schedule(now: number) {
    const due: Beat[] = []
    while (this.nextNoteTime < now + SCHEDULE_AHEAD_TIME) {
      if (this.nextNoteTime >= now - LATENESS_LIMIT)
        due.push({ beat: this.currentBeat, time: Math.max(this.nextNoteTime, now) })
      this.nextNote()
    }
    return due
  }

  private nextNote() {
    this.nextNoteTime += 60 / this.currentBpm
    this.currentBeat = (this.currentBeat + 1) % this.beatsPerMeasure
    this.notesInQueue.push({ beat: this.currentBeat, time: this.nextNoteTime })
  }

  draw(now: number) {
    while (this.notesInQueue[0] && this.notesInQueue[0].time < now) {
      this.lastDrawnBeat = this.notesInQueue.shift()!.beat
    }
  }

  /** Plays the next beat immediately and continues the bar from it. */
  changeBpm(change: number, now: number) {
    this.currentBpm = clampBpm(this.currentBpm + change)
    this.replan(now, { time: now })
  }

  changeBeats(change: number, now: number) {
    this.setBar(clampBeats(this.beatsPerMeasure + change), this.beatDenominator, now)
  }

  toggleBeatDenominator(now: number) {
    if (this.beatDenominator === 4) this.setBar(3, 8, now)
    else this.setBar(2, 4, now)
  }

  /** The next beat keeps its time and opens a new bar. */
  private setBar(beats: number, denominator: number, now: number) {
    this.beatsPerMeasure = beats
    this.beatDenominator = denominator
    this.lastDrawnBeat = -1
    this.replan(now, { beat: 0 })
  }

  /** Discards beats that are scheduled but have not played yet; the caller reschedules them. */
  private replan(now: number, change: Partial<Beat>) {
    const upcoming = this.notesInQueue.find(({ time }) => time > now)
    const next = { beat: this.currentBeat, time: this.nextNoteTime, ...upcoming, ...change }
    this.notesInQueue = [...this.notesInQueue.filter(({ time }) => time <= now), next]
    this.currentBeat = next.beat
    this.nextNoteTime = next.time
  }
}
