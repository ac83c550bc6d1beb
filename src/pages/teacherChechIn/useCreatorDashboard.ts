/*
 * Loads the creator's summary, statistics and tasks side by side, at once and again on own news or
 * when `useDailyAction` calls back. A tap enters through `handleTaskAction`, which completes the
 * task, opens a page or follows the task's route. Completions go through `run`, which is given the
 * sending, a check of the outcome and the update to apply. The task list is the shared state:
 * loading filters it, the daily callback clears it, and a completion patches it.
 */
import { computed } from 'vue'
import { openLinkOrWebPage } from '@/common/launch/links'
import { addArtScoreLog, getArtScoreSummary, getCreatorTasks, getStatsSummary } from '@/interface/creator'
import { useDailyAction } from '@/mixins/dailyAction'
import { useLoaded } from '@/mixins/loaded'
import { onOwnNews } from '@/mixins/profile/onOwnNews'
import { showToast } from '@/shell/feedback'
import { openPage, switchTab } from '@/shell/pageStack'
import { COMPLETE_ON_TAP, TaskId, type CreatorTask } from '@contract/creator/artScore'

export function useCreatorDashboard() {
  const summary = useLoaded(getArtScoreSummary)
  const stats = useLoaded(getStatsSummary)
  // The certification task is dropped before the list is stored, so `isSignedIn`, which reads the
  // first row, doesn't see it either.
  const tasks = useLoaded(async () =>
    (await getCreatorTasks())?.filter(({ TaskID }) => TaskID !== TaskId.certification),
  )

  const loadData = () => Promise.all([summary.reload(), stats.reload(), tasks.reload()])
  void loadData()
  onOwnNews(loadData)
  const { isBusy, run } = useDailyAction(() => {
    // Yesterday's tasks must not pass for today's, even if the new ones don't come.
    tasks.data.value = undefined
    void loadData()
  })

  const taskOf = (id: number) => tasks.data.value?.find(({ TaskID }) => TaskID === id)

  const completeTask = (task: CreatorTask) =>
    run({
      // A refusal or a lost reply can mean that the task is done already.
      send: (attempt) => addArtScoreLog(task, attempt).finally(tasks.reload),
      // Reads the list that `send` reloads before it settles. A task found completed stands for a
      // successful reply; undefined leaves the outcome open.
      findOutcome: async () => (taskOf(task.TaskID)?.IsCompleted ? { code: 200, data: undefined } : undefined),
      done() {
        // Built from the task as it was before sending, so the count rises by one even if the
        // reloaded list already includes this completion.
        const completed = { ...task, IsCompleted: true, CompletedCount: task.CompletedCount + 1 }
        tasks.data.value = tasks.data.value?.map((row) => (row.TaskID === task.TaskID ? completed : row))
        void Promise.all([summary.reload(), stats.reload()])
      },
      success: `获得${task.TaskArtScore}艺能`,
      failure: '操作失败',
    })

  async function followRoute(task: CreatorTask) {
    // A task with this marker as its route is done by the tap itself. One without a route does
    // nothing and shows no toast.
    if (task.route === COMPLETE_ON_TAP) await completeTask(task)
    else if (task.route && !(await openLinkOrWebPage(task.route))) showToast('该任务暂时无法打开')
  }

  // Tasks listed here ignore their own `route`; the other IDs go to `followRoute`.
  const fixedActions: Record<number, (task: CreatorTask) => unknown> = {
    [TaskId.signIn]: completeTask,
    [TaskId.publishCourse]: () => openPage('pages/pushCourse/push/push'),
    [TaskId.rate]: () => switchTab('pages/study/study'),
    [TaskId.invite]: () => openPage('pages/InviteCode/InviteCode', { show: true }),
  }

  function handleTaskAction(task: CreatorTask) {
    if (!task.IsCompleted) void (fixedActions[task.TaskID] ?? followRoute)(task)
  }

  async function signIn() {
    // The list can be missing after a failed load or the daily clearing. One more load is tried,
    // and without a list the method stops rather than claim that today is signed.
    if (!tasks.data.value) await tasks.reload()
    if (!tasks.data.value) return
    const task = taskOf(TaskId.signIn)
    if (task && !task.IsCompleted) await completeTask(task)
    else showToast('今日已签到')
  }

  const isSignedIn = computed(() => !!tasks.data.value?.[0]?.IsCompleted)

  return { summary, stats, tasks, isBusy, isSignedIn, signIn, handleTaskAction }
}
