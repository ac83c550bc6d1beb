/*
 * Loads the staff of the current school and lets the user add or remove teachers and switch the
 * administrator's role. Each change runs through one useAction and reloads the list when done.
 * Passwords of newly added accounts are kept in memory only, keyed by user code.
 */
import { reactive, toRef } from 'vue'
import { addTeacher, deleteTeacher, getSchoolStaff, setTeacherRole } from '@/interface/school/members'
import { useAction } from '@/mixins/action'
import { useLoaded } from '@/mixins/loaded'
import { showModal } from '@/shell/feedback'
import { currentSchool, currentUser } from '@/utils/session'
import type { SchoolTeacher } from '@contract/school'

/** By the role that a person has now. */
const roleSwitches: Partial<Record<string, { label: string; warning: string; type: string }>> = {
  2: { label: '设置为管理员', warning: '设置为管理员后不能成为评委和监考,管理员可以添加考试及考场', type: '1' },
  5: { label: '解除管理员', warning: '解除之后可以成为评委和监考,不能创建考试及考场', type: '2' },
}

/** Nobody gives up their own administrator's role. */
export function roleSwitchOf({ isSchoolAdmin, userCode }: SchoolTeacher) {
  // Both sides are turned into strings, so a number and its text form compare as equal.
  const isOwnAdminRow = String(isSchoolAdmin) === '5' && String(userCode) === currentUser()?.userCode
  // A role without an entry in the table also gives undefined, meaning there is no switch to
  // offer.
  return isOwnAdminRow ? undefined : roleSwitches[isSchoolAdmin]
}

export function useStaff() {
  const schoolID = currentSchool()?.schoolID ?? ''
  const staff = useLoaded(() => getSchoolStaff(schoolID))
  const draft = reactive({ isOpen: false, name: '', sex: '男' })
  /** Of the teachers added during this visit, by user code. */
  const firstPasswords = reactive(new Map<string, string>())

  const reload = () => void staff.reload()
  const { isBusy, run } = useAction({ isOpen: toRef(draft, 'isOpen'), reload })
  reload()

  const add = () =>
    run({
      send: (attempt) => addTeacher(schoolID, draft.name, draft.sex, attempt),
      success: '添加成功',
      done(account) {
        // The password is taken from the reply to the addition, so it has to be kept here before
        // the list reloads.
        if (account) firstPasswords.set(account.userCode, account.password)
        Object.assign(draft, { isOpen: false, name: '' })
        reload()
      },
    })

  async function remove(person: SchoolTeacher) {
    if (await showModal({ title: '提示', content: `是否要删除\n${person.teacherName}` }))
      await run({ send: () => deleteTeacher(person), success: '操作成功', done: reload })
  }

  async function changeAdmin(person: SchoolTeacher) {
    // Call this only for a person with a role switch: destructuring undefined would throw. An
    // administrator (5) gets type '2', a role 2 teacher gets type '1'.
    const { warning, type } = roleSwitchOf(person)!
    if (await showModal({ title: '注意', content: warning }))
      await run({
        send: () => setTeacherRole(schoolID, person.userCode, type),
        success: '设置成功',
        failure: '设置失败',
        done: reload,
      })
  }

  return { staff, draft, firstPasswords, isBusy, add, remove, changeAdmin }
}
