import { ref } from 'vue'
import { completeSignIn } from '@/common/account/accounts'
import { handlePostLoginNavigation } from '@/common/launch/deepLinks'
import type { RoutePath } from '@/routes'
import { relaunch } from '@/shell/pageStack'
import type { ResponseEnvelope } from '@/utils/request'
import { loginOutStorage, selectSchool, type LoginData } from '@/utils/session'
import type { SchoolInfo } from '@contract/school'

/** Completes a sign-in and opens the app. A user with several schools selects one first. */
export function useSchoolChoice(page: RoutePath = 'pages/recommend/recommend', pageAfterChoice = page) {
  const schools = ref<SchoolInfo[]>([])

  async function openApp(page: RoutePath) {
    await relaunch(page)
    void handlePostLoginNavigation()
  }

  /** Rejects when the account belongs to no school. */
  async function signIn(reply: ResponseEnvelope<LoginData | null>) {
    const found = completeSignIn(reply, '登录')
    if (found.length > 1) schools.value = found
    else await openApp(page)
  }

  async function choose(school: SchoolInfo) {
    selectSchool(school)
    schools.value = []
    await openApp(pageAfterChoice)
  }

  /** Cancelling the school selection cancels the sign-in. */
  function decline() {
    schools.value = []
    loginOutStorage()
  }

  return { schools, signIn, choose, decline }
}
