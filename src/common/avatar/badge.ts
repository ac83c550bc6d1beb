const verified = 'i-tabler-rosette-discount-check-filled text-gold'
const officialVerified = 'i-tabler-shield-check-filled text-exam'

const badges: Record<string, string> = { 1001: verified, 101: '', 99: '' }

/** Badge by role: verified for teachers and judges, none for students, official for school staff. */
export const badgeIcon = (isSchoolAdmin?: string | number) =>
  isSchoolAdmin ? (badges[isSchoolAdmin] ?? officialVerified) : ''

/** The badge's disc and the icon in it, in pixels. */
export function badgeSizes(avatarSize: number, badgeSize?: number) {
  const disc = badgeSize || Math.max(Math.round(0.3 * avatarSize), 12)
  return { disc, icon: Math.round(0.7 * disc) }
}
