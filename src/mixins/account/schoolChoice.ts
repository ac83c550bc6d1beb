import { ref } from 'vue'
import { enterAccount } from '@/common/account/accounts'
import { handlePostLoginNavigation } from '@/common/launch/deepLinks'
import type { RoutePath } from '@/routes'
import { relaunch } from '@/shell/pageStack'
import type { ResponseEnvelope } from '@/utils/request'
import { dropToken, loginOutStorage, selectSchool, type LoginData, type SchoolInfo } from '@/utils/session'

/** The way from a sign-in into the app. Who belongs to several schools chooses one first. */
export function useSchoolChoice(page: RoutePath = 'pages/recommend/recommend', pageAfterChoice = page) {
  const schools = ref<SchoolInfo[]>([])

  async function enter(page: RoutePath) {
    await relaunch(page)
    void handlePostLoginNavigation()
  }

  /** Rejects, and leaves no token behind, when the account belongs to no school. */
  async function signIn(reply: ResponseEnvelope<LoginData | null>) {
    try {
      const found = enterAccount(reply, '登录')
      if (found.length > 1) schools.value = found
      else await enter(page)
    } catch (error) {
      dropToken()
      throw error
    }
  }

  async function choose(school: SchoolInfo) {
    selectSchool(school)
    schools.value = []
    await enter(pageAfterChoice)
  }

  /** Without a school there is no sign-in. */
  function decline() {
    schools.value = []
    loginOutStorage()
  }

  return { schools, signIn, choose, decline }
}
