import { computed } from 'vue'
import { loadPlateStats, type PlateStats } from '@/common/questions/plateStats'
import { getUserSchools } from '@/interface/school/members'
import { useLoaded } from '@/mixins/loaded'
import { onPageShow } from '@/shell/page'
import { useUserStore, type QuestionPlate } from '@/store/modules/user'
import { currentSchool, selectSchool } from '@/utils/session'
import { useCountsRefresh } from './useCountsRefresh'

const musicTheory = {
  name: '音乐',
  fontSize: '20',
  bigCategoryID: '1',
  titleField: 'TK',
  childrenList: { name: '乐理', fontSize: '20', bigCategoryID: '1', sectionID: '3' },
} satisfies QuestionPlate & { fontSize: string }

/** Keeps the school chosen at sign-in as long as the user still belongs to it, with the role as it is now. */
export async function checkSchool() {
  const schools = await getUserSchools()
  const school = schools?.find(({ schoolID }) => schoolID === currentSchool()?.schoolID) ?? schools?.[0]
  if (school) selectSchool(school)
}

/** The student's current subject (music theory by default) and their progress in it. */
export function useStudyPlate() {
  const store = useUserStore()
  const plate = computed(() => (store.questionPlate.childrenList ? store.questionPlate : musicTheory))
  const subject = computed(() => plate.value.childrenList!)
  const subjectKey = computed(() => `${subject.value.bigCategoryID}-${subject.value.sectionID}`)
  const { data, state, reload } = useLoaded(async () => {
    const key = subjectKey.value
    const stats = await loadPlateStats(subject.value)
    // The subject chosen meanwhile has come with its own.
    return stats && key === subjectKey.value ? { key, stats } : undefined
  })
  /** Never those of the subject chosen before. */
  const stats = computed({
    get: () => (data.value?.key === subjectKey.value ? data.value?.stats : undefined),
    set: (stats?: PlateStats) => (data.value = stats && { key: subjectKey.value, stats }),
  })

  store.updateQuestionPlate(plate.value)
  onPageShow(() => checkSchool().catch((error) => console.error('获取学校信息失败:', error)))
  useCountsRefresh(reload)

  return { plate, subject, stats, state, reload, choose: store.updateQuestionPlate }
}
