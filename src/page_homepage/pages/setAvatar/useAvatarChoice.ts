/*
 * Lets the user choose an avatar and saves it. The current avatar and a random draw of ready-made
 * ones load at once, while a picture of the user's own passes through `pictureToCrop` before it
 * becomes the avatar. Whatever `avatar` holds on submission is encoded and sent, and the profile
 * and shown avatars are then refreshed.
 */
import { ref } from 'vue'
import { refreshCurrentUserAvatar } from '@/common/avatar/avatarRefreshManager'
import { applyProfileChanges, loadOwnProfile } from '@/common/profile/ownProfile'
import { getIconList } from '@/interface/dictionaries'
import { setUserSocialIcon } from '@/interface/profile'
import { useAction } from '@/mixins/action'
import { showModal, showToast } from '@/shell/feedback'
import { pickFiles } from '@/shell/media'
import { formatUrl, formatUrls } from '@/utils/format'
import { drawAvatars, encodeAvatar } from './avatarPicture'

const EXPLANATION =
  '请求相机将用于以下功能:\n 1、选择照片用于设置头像, 文件上传 \n 2、申请存储权限, 用于存储相片以及文件资料,不会泄露用户隐私'

export function useAvatarChoice() {
  /** The address or local path of the picture that is shown and will be saved. */
  const avatar = ref('')
  /** Undefined while it loads. */
  const avatarList = ref<string[]>()
  const pictureToCrop = ref('')
  const { isBusy, run } = useAction()

  // Fills in the saved avatar only while none is set, so a slow reply doesn't replace a picture
  // the user has already chosen.
  loadOwnProfile().then(
    (profile) => (avatar.value ||= formatUrl(profile?.icon)),
    () => undefined,
  )
  // A failure gives an empty list, since undefined would still read as loading.
  getIconList().then(
    (addresses) => (avatarList.value = drawAvatars(formatUrls(addresses))),
    () => (avatarList.value = []),
  )

  async function pickOwnPicture() {
    if (!(await showModal({ title: '提示', content: EXPLANATION }))) return
    const [file] = await pickFiles({ accept: 'image/*' })
    // Closing the picker without a file leaves nothing to crop, and `avatar` stays as it was.
    pictureToCrop.value = file?.path ?? ''
  }

  function takeCropped({ path }: { path: string }) {
    avatar.value = path
    pictureToCrop.value = ''
  }

  function replaceMissingAvatar() {
    // Only an address containing `userFile` is replaced, by the first drawn avatar or by nothing
    // if there is none.
    if (avatar.value.includes('userFile')) avatar.value = avatarList.value?.[0] ?? ''
  }

  async function upload() {
    // The handler logs and yields undefined, so a failed encoding and an empty result both end at
    // the check below.
    const icon = await encodeAvatar(avatar.value).catch((error) => console.error('图片处理失败:', error))
    if (!icon) return void showToast('图片处理失败', { icon: 'error' })
    return setUserSocialIcon(icon).catch(() => void showToast('操作失败', { icon: 'error' }))
  }

  // Does nothing while no avatar is set.
  const onAvatarSubmit = () =>
    avatar.value &&
    run({
      send: upload,
      done(icon) {
        applyProfileChanges({ icon })
        refreshCurrentUserAvatar({ source: 'avatarUpdate' })
        showToast('设置成功')
      },
      leave: { after: 1000 },
    })

  return {
    avatar,
    avatarList,
    pictureToCrop,
    isBusy,
    pickOwnPicture,
    takeCropped,
    replaceMissingAvatar,
    onAvatarSubmit,
  }
}
