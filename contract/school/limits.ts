/** Of one room. */
export const MAX_EXAMINEES = 1000

/** The `videoTimeLong` of an upload whose length the sender doesn't report. */
export const UNREPORTED_SECONDS = 360
