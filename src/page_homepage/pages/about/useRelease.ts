import { ref } from 'vue'
import { showToast } from '@/shell/feedback'
import { openPage } from '@/shell/pageStack'
import { useTimers } from '@/mixins/timers'
import { $cheeseApi } from '@/utils/request'
import { getUpdateDescriptor, newerRelease, releaseAddress, type PublishedRelease } from '@/utils/update'

/** Nothing when it could not be had, which the request layer has reported then. */
async function fetchRelease(showsLoading: boolean) {
  const request = { url: '/appStatic/updateVersionTips.json', method: 'GET' }
  const reply = await $cheeseApi<PublishedRelease>(request, showsLoading).catch(() => undefined)
  return reply?.code === 200 ? reply.data : undefined
}

/** Whether there is something newer, the way to it, and the app's place in the store. */
export function useRelease() {
  const versionTip = ref(false)
  const { after } = useTimers()
  let cancelOpening = () => {}

  getUpdateDescriptor()
    .then((descriptor) => (versionTip.value = newerRelease(descriptor) !== undefined))
    .catch((error) => console.error('更新检查出错:', error))

  async function updateApp() {
    if (!versionTip.value) return showToast('暂无更新')
    const release = await fetchRelease(true)
    if (!release) return
    const data = JSON.stringify({ ...release, edition_url: releaseAddress(release) })
    cancelOpening()
    cancelOpening = after(3000, () => openPage('/pages/update/update', { data }))
  }

  async function storeAddress() {
    const release = await fetchRelease(false)
    return release && releaseAddress(release)
  }

  return { versionTip, updateApp, storeAddress }
}
