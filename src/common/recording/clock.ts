/** "01:15"; minutes are not wrapped into hours. */
export const formatClock = (seconds: number) =>
  [seconds / 60, seconds % 60].map((part) => String(Math.floor(part)).padStart(2, '0')).join(':')
