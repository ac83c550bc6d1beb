/*
 * Runs the form for editing a profile: it fills the fields, checks them, warns of a nickname in
 * use and saves. `editableFields` brings the values into one shape both when the form opens and
 * when it is submitted. Submitting stops at the first obstacle, a field error or a form without
 * changes, before anything is sent.
 */
import { reactive } from 'vue'
import { setUpdateFlag } from '@/common/avatar/avatarRefreshManager'
import { applyProfileChanges } from '@/common/profile/ownProfile'
import { checkUserNickname, setUserSocialInfo } from '@/interface/profile'
import { useAction } from '@/mixins/action'
import { useFieldErrors } from '@/mixins/fieldErrors'
import { changesOf, useUnsavedInput } from '@/mixins/unsavedInput'
import { showToast } from '@/shell/feedback'
import { switchTab } from '@/shell/pageStack'
import { currentUser, type UserSocialInfo } from '@/utils/session'

const NICKNAME_TAKEN = 202

/**
 * Missing values become empty strings, except `sex`, which falls back to 男.
 */
const editableFields = ({ nickname, sex, birthday, adress, introduce }: UserSocialInfo) => ({
  nickname: nickname?.trim() ?? '',
  sex: sex || '男',
  birthday: birthday ?? '',
  adress: adress ?? '',
  introduce: introduce ?? '',
})

export function useProfileForm(profile: UserSocialInfo) {
  const editForm = reactive(editableFields(profile))
  useUnsavedInput(changesOf(() => editForm))
  const { isBusy, run } = useAction()
  const { check, checkAll, errorOf } = useFieldErrors(() => ({
    nickname: editForm.nickname.trim() ? '' : '请填写昵称',
    birthday: editForm.birthday ? '' : '请选择出生年月日',
    adress: editForm.adress ? '' : '请选择所在地',
  }))

  /** Only a hint: the server decides when the form is saved. */
  async function asyncValidatorNickname() {
    check('nickname')
    const nickname = editForm.nickname.trim()
    if (!nickname) return
    // A failed check is logged and leaves no reply, so it neither warns nor blocks the user.
    const reply = await checkUserNickname(nickname).catch((error) => console.error('昵称检查失败:', error))
    // The user may have typed on while the request ran, so a reply about an older nickname is
    // ignored.
    if (reply?.code === NICKNAME_TAKEN && nickname === editForm.nickname.trim())
      showToast('昵称重复', { icon: 'error', duration: 1000 })
  }

  async function submitForm() {
    setUpdateFlag()
    if (checkAll()) return
    // The form's values override the profile's, and the nickname is trimmed, so added spaces alone
    // are no edit.
    const edits = editableFields({ ...profile, ...editForm })
    // Compared with the profile as loaded, where missing counts as empty. A profile without `sex`
    // therefore counts as changed, since 男 differs from '', and can be saved untouched.
    const isChanged = Object.entries(edits).some(([field, value]) => value !== (profile[field as 'sex'] ?? ''))
    if (!isChanged) return showToast('请先编辑账号资料')
    await run({
      // The edits come last so that they win over the session's older values.
      send: () => setUserSocialInfo({ ...currentUser(), ...edits }),
      // Keeps the present icon when the reply brings none.
      done: (saved) => applyProfileChanges({ ...edits, icon: saved?.icon ?? currentUser()?.icon }),
      failure: '保存失败，请重试',
      leave: { after: 0, by: () => switchTab('pages/userHome/userHome') },
    })
  }

  return { editForm, isBusy, errorOf, asyncValidatorNickname, submitForm }
}
