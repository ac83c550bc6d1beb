/** Of one room. */
export const MAX_EXAMINEES = 1000

/** The `videoTimeLong` of an upload whose length the sender doesn't report. */
export const UNREPORTED_SECONDS = 360

export const MAX_TEACHER_NAME = 6

/** The most characters of a judge's comment. */
export const MAX_APPRAISAL = 300
