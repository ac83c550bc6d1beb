import { computed } from 'vue'
import { loadPlateStats } from '@/common/questions/plateStats'
import { getUserSchools } from '@/interface/account/schools'
import { useLoaded } from '@/mixins/loaded'
import { useUserStore, type QuestionPlate } from '@/store/modules/user'
import { currentSchool, selectSchool } from '@/utils/session'
import { onCountsDue } from './onCountsDue'

const musicTheory = {
  name: '音乐',
  fontSize: '20',
  bigCategoryID: '1',
  titleField: 'TK',
  childrenList: { name: '乐理', fontSize: '20', bigCategoryID: '1', sectionID: '3' },
} satisfies QuestionPlate & { fontSize: string }

/** The school chosen at the sign-in stays as long as the user belongs to it. */
async function checkSchool() {
  const schools = await getUserSchools()
  const isStillOwn = schools?.some(({ schoolID }) => schoolID === currentSchool()?.schoolID)
  if (schools?.[0] && !isStillOwn) selectSchool(schools[0])
}

/** The subject that the student practises and how far they have come; music theory until they choose. */
export function useStudyPlate() {
  const store = useUserStore()
  const plate = computed(() => (store.questionPlate.childrenList ? store.questionPlate : musicTheory))
  const subject = computed(() => plate.value.childrenList!)
  const { data: stats, reload } = useLoaded(async () => {
    const asked = subject.value
    const loaded = await loadPlateStats(asked)
    return asked === subject.value ? loaded : undefined
  })

  store.updateQuestionPlate(plate.value)
  checkSchool().catch((error) => console.error('获取学校信息失败:', error))
  onCountsDue(reload)

  return { plate, subject, stats, reload, choose: store.updateQuestionPlate }
}
