/*
 * Turns the server's counts for a plate into one set of progress figures. loadPlateStats picks the
 * request by the plate's name and hands the reply to the matching converter. Both converters share
 * the percentage helpers, but only the one for answers computes accuracy, as singing counts bring
 * their own pass rate.
 */
import type { Plate } from '@/interface/questions/currentPlate'
import { getPlateCounts, getSingingCounts } from '@/interface/questions/plates'
import { numberOf } from '@/utils/format'
import type { PlateCounts } from '@contract/questions/practice'
import type { SingingCounts } from '@contract/questions/sightSinging'

/** A student's progress in a subject. */
export interface PlateStats {
  allTotal: number
  noTopicTotal: number
  completedTopicTotal: number
  /** Percentage of correct answers, formatted. */
  accuracy: string
  /** Percentage of questions answered. */
  resultAccuracy: number
}

/**
 * Without this check, a plate with no questions or no answers would give 0 / 0, which is NaN.
 */
const percentOf = (part: number, whole: number) => (whole > 0 ? (part / whole) * 100 : 0)
/**
 * Keeps two decimals as a number: 1 of 3 is 33.333…, times 100 rounds to 3333, and the result is
 * 33.33.
 */
const progressOf = (done: number, all: number) => Math.round(percentOf(done, all) * 100) / 100

export function statsOfAnswers({ totalQuestions, totalRecords, errorRecords }: PlateCounts): PlateStats {
  const [all, done, wrong] = [numberOf(totalQuestions), numberOf(totalRecords), numberOf(errorRecords)]
  return {
    allTotal: all,
    noTopicTotal: all - done,
    completedTopicTotal: done,
    accuracy: percentOf(done - wrong, done).toFixed(2),
    resultAccuracy: progressOf(done, all),
  }
}

export function statsOfSinging({
  doneCount,
  undoneCount,
  passRate,
}: Partial<Record<keyof SingingCounts, number | string>>): PlateStats {
  // The counts may be strings, so they must be numbers before they are added; "1" + 2 would give
  // "12".
  const [done, undone] = [numberOf(doneCount), numberOf(undoneCount)]
  return {
    allTotal: done + undone,
    noTopicTotal: undone,
    completedTopicTotal: done,
    accuracy: numberOf(passRate).toFixed(2),
    resultAccuracy: progressOf(done, done + undone),
  }
}

/** Sight singing is practised on a separate web page and has its own statistics. */
export const isSightSinging = ({ name }: Plate) => name === '视唱'

export async function loadPlateStats(plate: Plate) {
  if (isSightSinging(plate)) {
    const counts = await getSingingCounts()
    return counts && statsOfSinging(counts)
  }
  const counts = await getPlateCounts(plate)
  return counts && statsOfAnswers(counts)
}
