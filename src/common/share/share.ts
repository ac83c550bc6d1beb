import { showToast } from '@/shell/feedback'
import { native } from '@/shell/native'
import type { WeChatShare } from '@/shell/wechatShare'
import logo from '@/static/logo.svg'
import { formatUrl } from '@/utils/format'
import { compressImage } from '@/utils/imageCompression'
import { $baseURL, withLoading } from '@/utils/request'
import type { FieldsOf } from '@contract/api'
import type sharePages from '@contract/share'

export interface ShareItem {
  title: string
  summary: string
  link: string
  /** The app's logo by default. */
  picture?: string
}

type PathIn<Name> = Name extends `GET ${infer Path}` ? Path : never

const shareHost = import.meta.env.VITE_SHARE_HOST ?? $baseURL
const THUMBNAIL_KB = 20

/** The address of one of the server's share pages. */
export function shareLink<Path extends PathIn<keyof typeof sharePages>>(path: Path, query: FieldsOf<`GET ${Path}`>) {
  const entries = Object.entries(query as object).map(([key, value]) => [key, String(value ?? '')])
  return `${shareHost}${path}?${new URLSearchParams(entries)}`
}

/** Resolves to whether it was shared. It says when WeChat is missing or the picture unreadable, and nothing else. */
export async function shareToWeChat(
  { picture, ...page }: ShareItem,
  { scene = 'WXSceneSession' as WeChatShare['scene'], failure = '分享准备失败', notInstalled = '请先安装微信' } = {},
) {
  try {
    const thumbnail = picture
      ? await withLoading('分享中...', () => compressImage(formatUrl(picture), { maxSize: THUMBNAIL_KB }))
      : logo
    const outcome = await native.wechatShare({ ...page, scene, thumbnail })
    if (outcome === 'notInstalled') showToast(notInstalled)
    return outcome === 'shared'
  } catch (error) {
    console.error('分享出错:', error)
    showToast(failure)
    return false
  }
}
