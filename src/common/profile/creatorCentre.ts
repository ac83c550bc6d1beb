import { getIdentity, isUserCertified } from '@/interface/account/identity'
import { showToast } from '@/shell/feedback'
import { openAfter, openPage } from '@/shell/pageStack'
import { dataOf } from '@/utils/request'

const DASHBOARD = 'pages/teacherChechIn/teacherChechIn'
const ORDINARY_TEACHER = 289
const CREATOR_IDENTITIES = [101, 1001]

/** The application's view by its state: the form, or the wait for the review. */
const applicationViews: Record<string, number> = { '-100': 1, '-1': 1, 0: 2 }

/** Opens the dashboard for an accepted teacher, and leaves anybody else to `openForApplicant`. */
const routeByState = (openForApplicant: (view: number) => Promise<unknown>) =>
  openAfter(dataOf(isUserCertified()), (state) => {
    const view = applicationViews[String(state)]
    if (view) return openForApplicant(view)
    return String(state) === '1' && openPage(DASHBOARD)
  })

/** The dashboard or the recruitment introduction; rejects when the state can't be had. */
export const openCreatorHome = () => routeByState(() => openPage('pages/testS/testS'))

/** The same, but closed to a school's staff. */
export async function openCreatorCentre() {
  try {
    await openAfter(dataOf(getIdentity()), (identity) => {
      if (identity === undefined) return
      if (CREATOR_IDENTITIES.includes(Number(identity))) return openCreatorHome()
      showToast('B端用户暂无法开放', { icon: 'error' })
    })
  } catch {
    showToast('操作失败')
  }
}

export const openTeacherApplication = () =>
  routeByState((showPages) =>
    openPage('page_homepage/pages/authentication/authentication', { certifiedType: ORDINARY_TEACHER, showPages }),
  ).catch((error) => console.error('API 请求失败:', error))
