/*
 * Turns a typed room number and password into a joined exam. The room number drives the tip
 * through a watcher. The next step looks up the role, then either joins at once or raises
 * isAskingRole and leaves join to be called with a chosen role. Both requests go through the same
 * run, so isBusy belongs to both.
 */
import { computed, ref, watch } from 'vue'
import { getIdentity } from '@/interface/account/identity'
import { getRoomName, getRoomUser, joinExamRoom, type Role } from '@/interface/exams'
import { useAction } from '@/mixins/action'
import { dataOf } from '@/utils/request'
import { isJoinFormValid, MIN_DIGITS, roleFor, roomDigitsOf } from './joinRules'

export function useJoinForm(given: { roomCode: string; roomPassword: string }, done: (examId: number) => void) {
  const digits = ref(roomDigitsOf(given.roomCode))
  const password = ref(given.roomPassword)
  const tip = ref('输入房间号自动显示考试名称')
  const isAskingRole = ref(false)
  const isValid = computed(() => isJoinFormValid(digits.value, password.value))
  const { isBusy, run } = useAction()

  watch(
    digits,
    async (code) => {
      if (!code) return
      if (code.length < MIN_DIGITS) return void (tip.value = '请输入9-12位房间号')
      // A failed lookup keeps the current tip, while an empty name shows the not-found text.
      // Comparing the codes drops a reply for a number that has since been edited.
      const name = await getRoomName(code).catch(() => undefined)
      if (name !== undefined && code === digits.value) tip.value = name || '未找到考试名称'
    },
    { immediate: true },
  )

  const join = (role: Role) =>
    run({
      send: () => joinExamRoom(digits.value, password.value, role),
      failure: '加入考试失败',
      done(examId) {
        // A zero or missing id throws before the outer done is reached.
        if (!examId) throw new Error('加入考试失败')
        done(examId)
      },
    })

  async function findRole() {
    const [identity, room] = await Promise.all([dataOf(getIdentity()), getRoomUser(digits.value)])
    if (identity === undefined || !room) return undefined
    if (room.code !== 200 || !room.data) throw new Error('房间信息获取失败')
    return { code: 200, data: roleFor(room.data, String(identity)) }
  }

  async function handleNextStep() {
    if (!isValid.value) return
    let role: Role | 'ask' | undefined
    // The role arrives through the callback; if it stays undefined, neither branch below runs.
    await run({ send: findRole, failure: '处理失败，请重试', done: (found) => (role = found) })
    if (role === 'ask') isAskingRole.value = true
    else if (role) await join(role)
  }

  return { digits, password, tip, isValid, isBusy, isAskingRole, handleNextStep, join }
}
