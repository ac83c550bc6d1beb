/*
 * Loads the record behind a user's home and keeps it in step with the stores and the cache. A
 * cached record is shown first and refreshed without an error toast; with none, a full load runs.
 * Page shows, follow changes and app events then trigger reloads or patch the record in place, and
 * whatever replaces it is written back to the cache.
 */
import { computed, ref, watch } from 'vue'
import { rememberAvatar } from '@/common/avatar/avatarAddresses'
import { isOrdinaryUser, toProfileView, type ProfileViewInfo } from '@/common/profile/profileView'
import { relationOf } from '@/interface/follows'
import { getIpLocation } from '@/interface/geolocation'
import { getOtherUserSocialInfoTwo, updateUserIP } from '@/interface/profile'
import { useLoaded } from '@/mixins/loaded'
import { useAppEvent } from '@/shell/appEvents'
import { showToast } from '@/shell/feedback'
import { onPageShow } from '@/shell/page'
import { getStorage, removeStorage } from '@/shell/storage'
import { useFollowStore } from '@/store/modules/follows'
import { usePostStore } from '@/store/modules/posts'
import { useUserStore } from '@/store/modules/user'
import { CACHE_KEYS, getCache, saveCache } from '@/utils/cacheUtils'
import { recordOf } from '@/utils/request'
import { Identity } from '@contract/identities'
import { onOwnNews } from './onOwnNews'

const UPDATE_FLAG = 'updateInfo'

/** The record of a user's home: from the cache at once, then from the server, and again whenever it may have changed. */
export function useProfile(userCode?: string) {
  const user = useUserStore()
  const follows = useFollowStore()
  const posts = usePostStore()
  // Fixed at setup. Later comparisons with `user.userCode` notice that the account has changed
  // meanwhile, and then neither cache nor region is written.
  const viewer = user.userCode
  const owner = userCode || viewer
  const cacheKey = `${CACHE_KEYS.USER_PROFILE}_${owner}`

  const profile = useLoaded(async () => {
    reportRegion().catch((error) => console.warn('获取IP属地失败:', error))
    const reply = await recordOf(getOtherUserSocialInfoTwo(userCode ? viewer : undefined, owner), 'auserCode')
    if (reply) posts.updateAuthor(reply.auserCode, reply.nickName, reply.isSchoolAdminValue)
    return reply && toProfileView(reply)
  })
  const { data, state } = profile
  // Set before the watcher below exists, so the cached record isn't saved straight back.
  data.value = getCache<ProfileViewInfo>(cacheKey)
  watch(data, (shown) => user.userCode === viewer && saveCache(cacheKey, shown))
  watch(state, () => {
    if (state.value !== 'ready') return
    const { userId, avatar, relationStatus } = data.value!
    follows.learn(userId, relationOf(relationStatus))
    rememberAvatar(userId, avatar)
  })

  function updateOwn(changes: Partial<ProfileViewInfo>) {
    // Replaces the object instead of changing it, which is what makes the watcher save it. On
    // another user's home it does nothing.
    if (data.value?.userId === viewer) data.value = { ...data.value, ...changes }
  }

  /** The profile never waits for this. */
  async function reportRegion() {
    const region = await getIpLocation()
    if (!region || user.userCode !== viewer) return
    await updateUserIP(region)
    updateOwn({ ipLocation: region })
  }

  async function loadData() {
    // Cleared before the request, so a flag set while loading still causes a load at the next
    // show.
    removeStorage(UPDATE_FLAG)
    await profile.reload()
    if (state.value === 'failed' && data.value) showToast('获取用户信息失败')
  }

  const hasRefreshed = ref(false)

  async function silentRefresh() {
    await profile.reload()
    // Once true it stays true: a later failed refresh doesn't take the tabs away.
    hasRefreshed.value ||= state.value === 'ready'
  }

  /** Teachers have the four tabs; a school's staff get them once a cached record has been refreshed. */
  const isVerified = computed(() => {
    const identity = data.value?.isSchoolAdminValue ?? ''
    return identity === Identity.teacher || (hasRefreshed.value && !isOrdinaryUser(identity))
  })

  void (data.value ? silentRefresh() : loadData())
  onPageShow(() => getStorage(UPDATE_FLAG) && loadData())
  watch(() => follows.revision, loadData)
  if (owner === viewer) onOwnNews(profile.reload)
  useAppEvent('wallpaper-updated', silentRefresh)
  useAppEvent('updateAvatar', silentRefresh)
  // Patches the shown name without a request; an empty nickname is ignored.
  useAppEvent('updateUserInfo', ({ nickname }) => nickname && updateOwn({ username: nickname }))

  return { profile, isVerified }
}
