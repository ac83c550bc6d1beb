/*
 * Feeds a paged list of sight-singing questions, narrowed by a category and one of its knowledge
 * points. At the start the category names are loaded and then the list, with an empty point id
 * that stands for all questions. Choosing a category fetches its points, selects the first and
 * reloads; choosing a point reloads directly. The list's loader reads the selected id on each
 * call, so the id must be set before a reload.
 */
import { ref } from 'vue'
import { getSingingPoints, getTrainingCategories, listSightSinging } from '@/interface/questions/sightSinging'
import { usePagedList } from '@/mixins/pagedList'
import { showToast } from '@/shell/feedback'
import type { SightSingingQuestion } from '@contract/questions/records'
import type { KnowledgePoint } from '@contract/questions/sightSinging'

/** The questions of one category's knowledge point, or all of them. */
export function useSolfeggio() {
  const categoryNames = ref<string[]>([])
  const selectedCategoryName = ref('')
  const knowledgePointOptions = ref<KnowledgePoint[]>([])
  const selectedKnowledgePointID = ref<KnowledgePoint['KnowledgePointID']>('')

  const list = usePagedList<SightSingingQuestion>({ load: loadQuestionList, keyOf: ({ id }) => id })

  async function loadQuestionList(page: number, size: number) {
    // The error is thrown on after the toast, so that the list learns of the failure too.
    const { statusCode, body } = await listSightSinging(page, size, selectedKnowledgePointID.value).catch((error) => {
      console.error('加载视唱题目失败:', error)
      showToast('网络请求失败')
      throw error
    })
    // A reply can arrive with HTTP status 200 and still report a failure in its body, so both
    // codes must be 200.
    if (statusCode !== 200 || body?.code !== 200) {
      showToast(body?.message || '获取数据失败')
      throw new Error(body?.message)
    }
    const { list: items = [], totalRows: total = 0 } = body.data ?? {}
    // With size 20, page 3 holding 5 of 45 items gives 40 + 5 >= 45, so it is the last. An empty
    // page ends the list whatever the total says.
    return { items, total, isLast: !items.length || (page - 1) * size + items.length >= total }
  }

  async function selectCategory(name: string) {
    if (name === selectedCategoryName.value) return
    selectedCategoryName.value = name
    selectedKnowledgePointID.value = ''
    knowledgePointOptions.value = []
    // An empty name drops the category: no points are fetched, the id stays empty and the list
    // shows all questions again.
    const points = name ? await getSingingPoints(name) : []
    // Another category may have been chosen during the wait; its own call fills in the points, and
    // this late reply must not overwrite them.
    if (name !== selectedCategoryName.value) return
    knowledgePointOptions.value = points
    selectedKnowledgePointID.value = points[0]?.KnowledgePointID ?? ''
    await list.reload()
  }

  function selectKnowledgePoint(id: KnowledgePoint['KnowledgePointID']) {
    if (id === selectedKnowledgePointID.value) return
    selectedKnowledgePointID.value = id
    void list.reload()
  }

  async function start() {
    categoryNames.value = await getTrainingCategories()
    await list.reload()
  }

  void start()
  return {
    categoryNames,
    selectedCategoryName,
    knowledgePointOptions,
    selectedKnowledgePointID,
    ...list,
    selectCategory,
    selectKnowledgePoint,
  }
}
