/*
 * Asks for device permissions and explains them to the user. The two tables hold the texts, by
 * permission and by action. `missingPermissions` and `requestPermissions` share one loop and
 * differ only in the native call they pass to it. `checkAccess` is the short way for a single
 * permission: it rules out a browser that can't record, asks the system, and offers the settings
 * after a refusal.
 */
import { platform } from '@/shell/device'
import { showModal } from '@/shell/feedback'
import { captureUnavailableReason } from '@/shell/microphone'
import { native, type PermissionType } from '@/shell/native'

/** How the permissions are explained to the user. */
export const permissionTypes: Record<PermissionType, { name: string; icon: string; description: string }> = {
  camera: {
    name: '相机权限',
    icon: 'i-tabler-camera',
    description: '用于拍摄照片和录制视频，让您能够快速分享精彩瞬间',
  },
  photoLibrary: {
    name: '相册权限',
    icon: 'i-tabler-photo',
    description: '用于访问您的照片和视频，方便您选择和分享内容',
  },
  record: {
    name: '麦克风权限',
    icon: 'i-tabler-microphone',
    description: '用于录制音频和音频生成，提供更丰富的交流方式',
  },
  location: { name: '位置权限', icon: 'i-tabler-map-pin', description: '用于获取您的位置信息，提供基于位置的相关服务' },
}

/**
 * `permissions` lists the types in the order in which they will be asked for when it is passed to
 * `requestPermissions`.
 */
export interface PermissionScenario {
  title: string
  description: string
  permissions: PermissionType[]
  privacyNote: string
}

/** The permissions each action needs, with the explanation shown to the user. */
export const permissionScenarios = {
  IMAGE_SELECTION: {
    title: '图片选择权限',
    description: '为了让您能够选择和分享图片，我们需要获取以下权限：',
    permissions: ['camera', 'photoLibrary'],
    privacyNote: '我们仅在您选择图片时访问相机和相册，不会在后台收集您的个人信息。',
  },
  VIDEO_SELECTION: {
    title: '视频选择权限',
    description: '为了让您能够选择和分享视频，我们需要获取以下权限：',
    permissions: ['camera', 'photoLibrary'],
    privacyNote: '我们仅在您选择视频时访问相机和相册，不会在后台收集您的个人信息。',
  },
  MEDIA_SELECTION: {
    title: '媒体选择权限',
    description: '为了让您能够选择和分享图片、视频，我们需要获取以下权限：',
    permissions: ['camera', 'photoLibrary'],
    privacyNote: '我们仅在您使用媒体功能时访问相机和相册，不会在后台收集您的个人信息。',
  },
  VOICE_RECORDING: {
    title: '语音录制权限',
    description: '为了让您能够录制和发送语音消息，我们需要获取以下权限：',
    permissions: ['record'],
    privacyNote: '我们仅在您录制语音时访问麦克风，不会在后台收集您的语音信息。',
  },
  MUSIC_TOOLS: {
    title: '音乐工具权限',
    description: '为了让您更好地使用音乐工具，我们需要使用您的麦克风权限：',
    permissions: ['record'],
    privacyNote: '我们仅在您使用调音器等功能时访问麦克风，不会在后台收集您的语音信息。',
  },
  WALLPAPER_CHANGE: {
    title: '更换墙纸权限',
    description: '更换墙纸需要以下权限：',
    permissions: ['camera', 'photoLibrary'],
    privacyNote: '我们仅在您更换墙纸时使用这些权限，不会在后台收集您的个人信息。',
  },
  VIDEO_DOWNLOAD: {
    title: '视频下载权限',
    description: '下载视频需要存储权限，用于将视频保存到您的设备中。',
    permissions: ['photoLibrary'],
    privacyNote: '我们仅在您下载视频时使用此权限，不会在后台收集您的个人信息。',
  },
  VIDEO_UPLOAD: {
    title: '视频上传权限',
    description: '为了选择和压缩视频，我们需要访问您的存储权限：',
    permissions: ['photoLibrary'],
    privacyNote: '我们仅在您使用视频上传功能时访问存储，不会在后台收集您的个人信息。',
  },
  IMAGE_SAVE: {
    title: '图片保存权限',
    description: '保存图片到相册需要存储权限：',
    permissions: ['photoLibrary'],
    privacyNote: '我们仅在您保存图片时使用此权限，不会在后台收集您的个人信息。',
  },
  VIDEO_SAVE: {
    title: '视频保存权限',
    description: '保存视频到相册需要存储权限：',
    permissions: ['photoLibrary'],
    privacyNote: '我们仅在您保存视频时使用此权限，不会在后台收集您的个人信息。',
  },
  EXAM_RECORDING: {
    title: '考试录制权限',
    description: '为了进行考试录制，我们需要获取以下权限：',
    permissions: ['camera', 'record', 'photoLibrary'],
    privacyNote: '我们仅在您进行考试录制时使用这些权限，不会在后台收集您的个人信息。',
  },
} satisfies Record<string, PermissionScenario>

/** Checks sequentially so that system prompts never overlap; resolves to the denied permissions. */
async function refusedBy(answer: (type: PermissionType) => Promise<boolean>, types: PermissionType[]) {
  const refused: PermissionType[] = []
  // The `await` inside the loop is what keeps prompts apart; `Promise.all` would start them
  // together. A refusal doesn't stop the loop, so camera refused and record granted gives
  // ['camera']. An empty list gives an empty result, and a type listed twice is asked about twice.
  // `answer` is called as a bare function, so a method passed in gets no `this`.
  for (const type of types) if (!(await answer(type))) refused.push(type)
  return refused
}

/** The permissions not granted yet; shows no prompt. */
export const missingPermissions = (types: PermissionType[]) => refusedBy(native.hasPermission, types)

/** Shows the system prompts; resolves to the denied permissions. */
export const requestPermissions = (types: PermissionType[]) => refusedBy(native.requestPermission, types)

/** False, and says why, where the browser cannot record at all. Choosing or taking a picture works everywhere. */
export function ensureCanRecord(types: PermissionType[]) {
  // The browser is questioned only when `record` is among the types; for others `reason` is false
  // and the result true.
  const reason = types.includes('record') && captureUnavailableReason()
  // Not awaited, so the caller gets its answer while the message is still open.
  if (reason) void showModal({ title: '无法录制', content: reason, showCancel: false, confirmText: '知道了' })
  return !reason
}

/**
 * Resolves to whether the user agreed to go to the settings, which says nothing about the
 * permission itself.
 */
async function offerSettings(title: string, content: string, confirmText?: string) {
  const isAccepted = await showModal({ title, content, confirmText })
  if (isAccepted) native.openAppSettings()
  return isAccepted
}

/**
 * Expects at least one permission, or the sentence has no name in it. Camera and record together
 * read "相机权限、麦克风权限".
 */
export const showPermissionDialog = (refused: PermissionType[]) => {
  const names = refused.map((type) => permissionTypes[type].name).join('、')
  return offerSettings('权限请求', `需要${names}才能继续操作，是否去设置？`, '去设置')
}

/**
 * Bare nouns, because the texts below add "权限" themselves. The keys also limit what `checkAccess`
 * accepts: `location` is left out and won't compile.
 */
const accessNames = { camera: '摄像头', photoLibrary: '相册', record: '麦克风' }

/** Checks a permission without the explanation dialog. On iOS it does not prompt. `onDeclined`: the user won't open the settings. */
export async function checkAccess(type: keyof typeof accessNames, onDeclined?: () => unknown) {
  // Comes first, so that no system prompt appears for a recording that can't take place.
  if (!ensureCanRecord([type])) return false
  const isAllowed = await (platform === 'ios' ? native.hasPermission(type) : native.requestPermission(type))
  const name = accessNames[type]
  if (!isAllowed) {
    // The dialog isn't awaited: `checkAccess` resolves to false while it may still be open, and
    // `onDeclined` runs later, only if the user turns the settings down.
    void offerSettings(`无法访问${name}`, `您已经关闭${name}权限,请前往权限管理中允许当前应用访问${name}`).then(
      (isAccepted) => isAccepted || onDeclined?.(),
    )
  }
  // The answer from before the dialog. A user who then grants access in the settings is noticed
  // only at the next call.
  return isAllowed
}
