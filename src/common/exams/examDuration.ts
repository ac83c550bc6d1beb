/** "45分钟", "2小时" or "1小时30分钟". */
export function formatTotalTime(totalMinutes?: number | string) {
  const total = Number(totalMinutes) || 0
  const [hours, minutes] = [Math.floor(total / 60), total % 60]
  return `${hours ? `${hours}小时` : ''}${minutes || !hours ? `${minutes}分钟` : ''}`
}
