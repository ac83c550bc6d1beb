import { ref } from 'vue'
import { getPublishedRelease, getUpdateDescriptor, newerRelease, releaseAddress } from '@/common/launch/update'
import { useTimers } from '@/mixins/timers'
import { showToast } from '@/shell/feedback'
import { openPage } from '@/shell/pageStack'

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
    const release = await getPublishedRelease(true)
    if (!release) return
    const data = JSON.stringify({ ...release, edition_url: releaseAddress(release) })
    cancelOpening()
    cancelOpening = after(3000, () => openPage('pages/update/update', { data }))
  }

  async function storeAddress() {
    const release = await getPublishedRelease(false)
    return release && releaseAddress(release)
  }

  return { versionTip, updateApp, storeAddress }
}
