/*
 * Loads the exercises of one practice type page by page and narrows the loaded items to the chosen
 * category. KnowledgePointName is the filter shared by list requests and the practice link, so it
 * is set before each reload. Choosing a category resets it to the whole practice type; applying
 * names replaces it and keeps the category.
 */
import { computed, ref } from 'vue'
import { openSolfeggio } from '@/common/questions/solfeggio'
import { getSightSingingQuestionList } from '@/interface/questions/sightSinging'
import { usePagedList } from '@/mixins/pagedList'
import { showToast } from '@/shell/feedback'
import type { SightSingingQuestion } from '@contract/questions/records'
import { ALL, isInCategory, knowledgeFilterText, type PracticeType } from './knowledgePoints'

const PAGE_SIZE = 10

/** The exercises of one practice type. The server applies the filter; the category only narrows what is shown. */
export function useExerciseList(type: PracticeType) {
  const category = ref(ALL)
  let KnowledgePointName = knowledgeFilterText(type, [])

  const list = usePagedList<SightSingingQuestion>({ load, keyOf: ({ id }) => id, size: PAGE_SIZE })
  const shown = computed(() =>
    list.items.value.filter(({ knowledgePointIDName }) => isInCategory(knowledgePointIDName ?? '', category.value)),
  )

  async function load(page: number, size: number) {
    const data = await getSightSingingQuestionList({ page, size, KnowledgePointName }).catch((error) => {
      console.error(`加载${type}列表失败:`, error)
      showToast('加载失败')
      // Rethrown after the toast, so that the paged list also learns of the failure.
      throw error
    })
    // With 25 exercises and a size of 10, page 2 reaches 20 and more follow; page 3 reaches 30 and
    // is the last. A missing total ends the list.
    return data && { items: data.list, isLast: page * size >= (data.totalRows ?? 0) }
  }

  function reloadWith(names: string[]) {
    KnowledgePointName = knowledgeFilterText(type, names)
    void list.reload()
  }

  function selectCategory(chosen: string) {
    if (chosen === category.value) return
    category.value = chosen
    reloadWith([])
  }

  function applyFilter(names: string[]) {
    reloadWith(names)
    showToast('筛选已应用', { icon: 'success' })
  }

  function startPractice({ id }: SightSingingQuestion) {
    // Counts the loaded items, not the shown ones. Twenty items give page 3 while the list is
    // unfinished, and page 2 once it is finished.
    const page = Math.ceil(list.items.value.length / PAGE_SIZE) + (list.isFinished.value ? 0 : 1)
    const q = JSON.stringify({ page, size: PAGE_SIZE, KnowledgePointName })
    return openSolfeggio({ id: String(id), status: 'list', q })
  }

  void list.reload()
  return { ...list, category, shown, selectCategory, applyFilter, startPractice }
}
