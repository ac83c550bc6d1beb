/**
 * Finds the label and the CSS color of a status given as a number, a word or a label. Both getters
 * go through findStatus and fall back when nothing matches.
 */
type Status = number | string | undefined

const [ACCENT, BLUE, GOLD, GREEN, GREY] = ['accent', 'exam', 'gold-dark', 'success', 'mute']

/** The states of an activity and of a registration, by their codes. */
const statuses = [
  { value: 'Pending', label: '待审核', color: GOLD },
  { value: 'Approved', label: '已批准', color: BLUE },
  { value: 'Ongoing', label: '进行中', color: GREEN },
  { value: 'Finished', label: '已结束', color: GREY },
  { value: 'Rejected', label: '已拒绝', color: GOLD },
  { value: 'Cancelled', label: '已取消', color: GREY },
  { value: 'Enrolling', label: '报名中', color: ACCENT },
  { value: 'Upcoming', label: '即将开始', color: GOLD },
  { value: 'Draft', label: '草稿', color: GREY },
  { value: 'Published', label: '已发布', color: GREEN },
  { value: 'Attended', label: '已签到', color: GREEN },
  { value: 'Registered', label: '已报名', color: BLUE },
  { value: 'Cancelled', label: '已取消', color: GREY },
  { value: 'Absent', label: '未签到', color: GREY },
]

/** By code, by value in any case and either spelling, or by label. */
function findStatus(status: Status) {
  // A number is matched with the index in statuses, so the table's order is part of the data: 2
  // finds Ongoing, and an entry put in the middle would shift the codes after it.
  const key = String(status).trim().toLowerCase().replace('canceled', 'cancelled')
  return statuses.find(({ value, label }, code) => [String(code), value.toLowerCase(), label].includes(key))
}

/**
 * 未参加 isn't in the table and serves as its own label, even when the fallback is empty.
 */
export const getStatusText = (status: Status, fallback = '未知状态') =>
  findStatus(status)?.label ?? (status === '未参加' ? status : fallback)

export const getStatusColor = (status: Status) => `var(--color-${findStatus(status)?.color ?? GOLD})`
