/*
 * Drives a subject picker: `open` fetches the categories along with the current category's
 * subjects, `showCategory` swaps the subject list, and `confirm` commits a choice. The subject and
 * its statistics belong to the caller, and the subject changes only through `choose`. The picker's
 * own state is the open flag, the categories and the loaded subjects.
 */
import { computed, ref, shallowRef, type Ref } from 'vue'
import { loadPlateStats, type PlateStats } from '@/common/questions/plateStats'
import type { Plate } from '@/interface/questions/currentPlate'
import { getCategories, getSubjects, type Category, type Subject } from '@/interface/questions/plates'
import { useLoaded } from '@/mixins/loaded'
import { showToast } from '@/shell/feedback'
import type { QuestionPlate } from '@/store/modules/user'
import { withLoading } from '@/utils/request'

/**
 * Turns a rejection into a log line and a toast, so the callers can leave the returned promise
 * without a catch.
 */
const attempt = (text: string, failure: string, run: () => Promise<unknown>) =>
  withLoading(text, run).catch((error) => {
    console.error(failure, error)
    showToast(failure)
  })

interface StudyPlate {
  subject: Ref<Plate>
  stats: Ref<PlateStats | undefined>
  choose: (plate: QuestionPlate) => void
}

/** State of the subject picker. A new subject is applied only after its statistics have loaded. */
export function useSubjectChoice({ subject, stats, choose }: StudyPlate) {
  const isOpen = ref(false)
  const categories = shallowRef<Category[]>([])
  const { data: subjects, state, reload: loadSubjects } = useLoaded(getSubjects)
  const value = computed(() => ({ bigCategoryID: subject.value.bigCategoryID, sectionID: subject.value.sectionID }))

  const open = () =>
    attempt('加载中...', '加载失败,请重试', async () => {
      const [list] = await Promise.all([getCategories(), loadSubjects(subject.value.bigCategoryID)])
      if (!list) return
      // A failed subject list shows in `state`; throwing hands it to `attempt` for the toast and
      // keeps the picker closed.
      if (state.value === 'failed') throw new Error()
      categories.value = list
      isOpen.value = true
    })

  async function showCategory({ bigCategoryID }: Category) {
    // Clears the old list first, so subjects of the former category can't be chosen under the new
    // one during the load.
    subjects.value = undefined
    await loadSubjects(bigCategoryID)
    if (state.value === 'failed') showToast('加载失败,请重试')
  }

  const confirm = ({ category, subcategory }: { category: Category; subcategory: Subject }) =>
    attempt('切换中...', '操作失败,请重试', async () => {
      const next = await loadPlateStats(subcategory)
      // Without statistics neither the subject nor `stats` changes, which keeps the two matching.
      if (!next) return
      choose({ ...category, childrenList: subcategory })
      stats.value = next
    })

  return { isOpen, categories, subjects, value, open, showCategory, confirm }
}
