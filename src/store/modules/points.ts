import { computed, ref, shallowRef, watch } from 'vue'
import { velmoraApi } from '@/interface/points'
import { defineStore } from '@/store/pinia'
import { recordOf } from '@/utils/request'
import type { UserVelMoraInfo } from '@contract/points'
import { useUserStore } from './user'

/** The one balance that every screen shows. */
export const usePointsStore = defineStore('points', () => {
  const user = useUserStore()
  const info = shallowRef<UserVelMoraInfo>()
  const hasFailed = ref(false)
  const balance = computed(() => info.value?.totalVelMora ?? 0)
  let latestRequest = 0
  watch(
    () => user.userCode,
    () => (info.value = undefined),
  )

  /** The latest request wins; after a failure the former values stay. Resolves to its success. */
  async function refresh() {
    const request = ++latestRequest
    hasFailed.value = false
    const loaded = await recordOf(velmoraApi.getUserVelMoraInfo(), 'totalVelMora').catch(() => undefined)
    if (request === latestRequest) {
      info.value = loaded ?? info.value
      hasFailed.value = !loaded
    }
    return !!loaded
  }

  /** For a change that the server has just confirmed. */
  function update(change: Partial<UserVelMoraInfo>) {
    info.value &&= { ...info.value, ...change }
  }

  /** Until the first balance has come, the server decides. */
  const canAfford = (cost: number) => balance.value >= cost || (!info.value && !hasFailed.value)

  return { info, hasFailed, balance, refresh, update, canAfford }
})
