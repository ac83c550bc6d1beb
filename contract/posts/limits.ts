/**
 * Caps a report's reason; `SaveReport` uses it for check and message alike.
 */
export const MAX_REPORT_REASON = 200
