import type { PageTarget } from '@/routeQueries'
import { Identity } from '@contract/identities'

export type MenuEntry = PageTarget & {
  title: string
  icon: string
  tint: string
  /** Keeps the menu open behind the page that the entry opens. */
  staysOpen?: true
}

/** Teachers, judges and students; everybody else works for a school. */
export const isConsumer = (identity: string) => Object.values(Identity).includes(identity)

export const centres: MenuEntry[] = [
  { title: 'Velmora中心', icon: 'i-tabler-diamond', tint: 'text-gold', route: 'pages/velmora-center/velmora-center' },
  {
    title: '装扮中心',
    icon: 'i-tabler-hanger',
    tint: 'text-violet',
    route: 'pages/velmora-center/exchange',
    staysOpen: true,
  },
]

/** For those who work for a school. */
export const staffEntry: MenuEntry = {
  title: '人员管理',
  icon: 'i-tabler-users-group',
  tint: 'text-success',
  route: 'pages/home/schoolAdd/schoolAdd',
  staysOpen: true,
}

const settings = { title: '设置', icon: 'i-tabler-settings', tint: 'text-exam', staysOpen: true } as const

/** Entries that depend on the user's role; none until the role has loaded. */
export function identityEntries(identity: string | undefined): MenuEntry[] {
  if (identity === undefined) return []
  if (isConsumer(identity)) return [{ ...settings, route: 'page_homepage/pages/setting/setting' }]
  return [
    staffEntry,
    { ...settings, route: 'page_homepage/pages/setInformation/setInformation', query: { pageType: '3' } },
  ]
}
