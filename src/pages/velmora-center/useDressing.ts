/*
 * Lists the items a user owns and puts them on or off. The list follows the chosen type and is
 * loaded again on each page show. After a successful change it is adjusted in place, and then the
 * rest of the app is told through the avatar refresh functions.
 */
import { ref } from 'vue'
import { refreshDressing, setUpdateFlag } from '@/common/avatar/avatarRefreshManager'
import { dressingApi } from '@/interface/points'
import { useAction } from '@/mixins/action'
import { useLoaded } from '@/mixins/loaded'
import { showToast } from '@/shell/feedback'
import { onPageShow } from '@/shell/page'
import { useUserStore } from '@/store/modules/user'
import { errorText } from '@/utils/errorText'
import { listOf } from '@/utils/request'
import type { OwnedItem } from '@contract/points'

const changes = {
  set: { send: dressingApi.setCurrentItem, success: '设置成功', failure: '设置失败' },
  remove: { send: dressingApi.removeCurrentItem, success: '已移除装扮', failure: '移除失败' },
}

/** The user's items of one type, or of all for type 0, and putting them on and off. */
export function useDressing() {
  const user = useUserStore()
  const { run } = useAction()
  const activeTypeId = ref(0)
  const items = useLoaded((type: number) =>
    listOf(dressingApi.getMyItems(type || ''), 'exchangeId', 'itemName').catch((error) => {
      showToast(errorText(error, '加载数据失败，请稍后重试'))
      return null
    }),
  )
  onPageShow(() => items.reload(activeTypeId.value))

  function filterByType(typeId: number) {
    activeTypeId.value = typeId
    // Emptied first, so that items of the former type don't stand under the new one while it
    // loads.
    items.data.value = undefined
    void items.reload(typeId)
  }

  // The tapped item decides the direction: a current one is taken off, another one is put on.
  function toggle({ exchangeId, itemType, isCurrent }: OwnedItem) {
    const action = isCurrent ? 'remove' : 'set'
    const { send, ...texts } = changes[action]
    function done() {
      // Only items of the same type change, as one of them at most is current. Putting one on
      // clears the mark of the others; taking it off leaves none marked.
      items.data.value = items.data.value?.map((item) =>
        item.itemType === itemType ? { ...item, isCurrent: !isCurrent && item.exchangeId === exchangeId } : item,
      )
      // A list that was asked for before the change would undo it.
      if (items.state.value === 'loading') void items.retry()
      refreshDressing(user.userCode, { action, itemType, exchangeId })
      setUpdateFlag()
    }
    return run({ send: () => send(exchangeId), done, ...texts, unreachable: '操作失败，请稍后重试' })
  }

  return { activeTypeId, items, filterByType, toggle }
}
