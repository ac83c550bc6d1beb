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

/** Update check, update action and the app store URL. */
export function useRelease() {
  const versionTip = ref(false)
  const { after } = useTimers()
  let cancelOpening = () => {}

  getUpdateDescriptor()
    .then((descriptor) => (versionTip.value = newerRelease(descriptor) !== undefined))
    .catch((error) => console.error('更新检查出错:', error))

  async function updateApp() {
    if (!versionTip.value) return showToast('暂无更新')
    if (!(await getPublishedRelease(true))) return
    cancelOpening()
    cancelOpening = after(3000, openUpdatePage)
  }

  async function storeAddress() {
    const release = await getPublishedRelease(false)
    return release && releaseAddress(release)
  }

  return { versionTip, updateApp, storeAddress }
}
