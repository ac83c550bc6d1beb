/*
 * Checks for a newer release as soon as it is set up, and keeps the answer in versionTip, which
 * decides whether updateApp goes on. Rating looks up the published release separately and doesn't
 * depend on that check.
 */
import { ref } from 'vue'
import {
  getPublishedRelease,
  getUpdateDescriptor,
  newerRelease,
  openUpdatePage,
  releaseAddress,
} from '@/common/launch/update'
import { useTimers } from '@/mixins/timers'
import { showToast } from '@/shell/feedback'
import { openUrl } from '@/shell/openUrl'
import { openAfter } from '@/shell/pageStack'

/** Update check, update action and the app store URL. */
export function useRelease() {
  const versionTip = ref(false)
  const { after } = useTimers()
  let cancelOpening = () => {}

  // A failed check is only logged, so versionTip stays false and updateApp reports no update.
  getUpdateDescriptor()
    .then((descriptor) => (versionTip.value = newerRelease(descriptor) !== undefined))
    .catch((error) => console.error('更新检查出错:', error))

  async function updateApp() {
    if (!versionTip.value) return showToast('暂无更新')
    if (!(await getPublishedRelease(true))) return
    // Another tap replaces the pending timer, so the page opens once, three seconds after the
    // last.
    cancelOpening()
    cancelOpening = after(3000, openUpdatePage)
  }

  const rateApp = () =>
    openAfter(getPublishedRelease(false), (release) => {
      if (!release) return
      const address = releaseAddress(release)
      if (address) openUrl(address)
      else showToast('应用商店里还没有Tolvar艺术，暂时不能评分')
    })

  return { versionTip, updateApp, rateApp }
}
