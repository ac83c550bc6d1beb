/*
 * Turns taps on the study tab into navigation, a practice or a raised flag. Practice modes and
 * menu items pass an access check and are then logged under 刷题; exam actions go straight to the
 * log, under 考试. The subject and its statistics are refs owned by the caller and read at the
 * moment of the tap, so a new subject takes effect without building the actions again.
 */
import { computed, ref, type Ref } from 'vue'
import { accessControlFn } from '@/common/account/accessControl'
import { examRoute } from '@/common/exams/examRoute'
import { isSightSinging, type PlateStats } from '@/common/questions/plateStats'
import { openSolfeggio } from '@/common/questions/solfeggio'
import { startPractice } from '@/common/questions/startPractice'
import type { Plate } from '@/interface/questions/currentPlate'
import { useClickLog } from '@/mixins/globalClickMixin'
import type { RoutePath } from '@/routes'
import { showToast } from '@/shell/feedback'
import { openPage } from '@/shell/pageStack'
import type { ExamListItem } from '@contract/exams'
import type { MenuItem } from './menuItems'

/** The study tab's actions. Navigation doesn't wait for the click log. */
export function useStudyActions(subject: Ref<Plate>, stats: Ref<PlateStats | undefined>) {
  const { logFeature } = useClickLog()
  const isSinging = computed(() => isSightSinging(subject.value))
  const isAnsweredOpen = ref(false)

  // Each tap makes two entries, the section under 学习 and the name under the section: 刷题 under 学习,
  // then 随机练习 under 刷题.
  function log(name: string, section: '刷题' | '考试') {
    void logFeature(section, '学习')
    void logFeature(name, section)
  }

  /** `name` goes to the click log, `status` to the sight-singing page. */
  const practices = {
    random: { name: '随机练习', status: 'random', start: () => startPractice('random') },
    order: { name: '顺序练习', status: 'order', start: () => startPractice('ordered') },
    notDone: {
      name: '未做题练习',
      status: 'undone',
      // Only a loaded count of exactly 0 blocks the practice; while the statistics are undefined
      // it starts anyway.
      start: () => (stats.value?.noTopicTotal === 0 ? showToast('您没有未做题') : startPractice('unanswered')),
    },
    done: {
      name: '已做题练习',
      status: 'done',
      // Raises `isAnsweredOpen` for the view instead of starting a practice itself. As above,
      // missing statistics don't block it.
      start: () => (stats.value?.completedTopicTotal === 0 ? showToast('您没有已做题') : (isAnsweredOpen.value = true)),
    },
  }

  const canPractise = () => accessControlFn('study', '请先登录账号!')

  function practise(mode: keyof typeof practices) {
    const { name, status, start } = practices[mode]
    if (!canPractise()) return
    log(name, '刷题')
    // For sight singing `start` isn't called, so the toasts about a count of 0 don't appear there.
    void (isSinging.value ? openSolfeggio({ status }) : start())
  }

  function openItem({ text, route, query }: MenuItem) {
    if (!canPractise()) return
    log(text, '刷题')
    void openPage(route, query)
  }

  function openExams(name: string, route: RoutePath, query?: { examId: string | number }) {
    log(name, '考试')
    void openPage(route, query)
  }

  const joinExam = () => openExams('加入考试', 'page_question/pages/joinExam/joinExam')
  const openRecords = () => openExams('考试记录', 'page_question/pages/examRecords/examRecords')

  const openExam = (exam: ExamListItem) => openExams('考试列表', examRoute(exam), { examId: exam.id })

  return { isSinging, isAnsweredOpen, practise, openItem, joinExam, openRecords, openExam }
}
