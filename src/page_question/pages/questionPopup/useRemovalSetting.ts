/*
 * Keeps the removal setting in step with the stored one: it is read each time the page shows, and
 * a change is displayed before its save completes.
 */
import { computed, ref } from 'vue'
import { getRemovalSetting, saveRemovalSetting } from '@/interface/questions/mistakes'
import { useAction } from '@/mixins/action'
import { onPageShow } from '@/shell/page'
import type { RemovalSetting } from '@contract/questions/mistakes'

/** The number of correct answers after which a mistake is removed. Rolls back if saving fails. */
export function useRemovalSetting() {
  const setting = ref<RemovalSetting>(0)
  const isOn = computed(() => setting.value > 0)
  const { isBusy, run } = useAction()
  let changes = 0

  onPageShow(async () => {
    const changesBefore = changes
    const stored = await getRemovalSetting().catch(() => undefined)
    // A reply is dropped while a save is running or when one has ended since the read began, so an
    // older stored value can't replace a newer choice.
    if (stored !== undefined && !isBusy.value && changes === changesBefore) setting.value = stored
  })

  async function change(next: RemovalSetting) {
    if (isBusy.value || next === setting.value) return
    const previous = setting.value
    setting.value = next
    if (!(await run({ send: () => saveRemovalSetting(next), success: '操作成功' }))) setting.value = previous
    changes += 1
  }

  return { setting, isOn, isBusy, change }
}
