/*
 * Leads from a publish button to the publishing page: it asks for permission, lets the user choose
 * between pictures and video and between camera and album, picks the files and opens the page with
 * their paths. `toPublish` is the entry; `choose` gathers the decisions and returns undefined as
 * soon as one is cancelled or refused. The chosen entry of `kinds` carries the function that does
 * the rest. An optional topic is handed through to the publishing page and changes when the
 * permission is asked.
 */
import { pickVideo } from '@/common/posts/pickVideo'
import { showActionSheet, showToast } from '@/shell/feedback'
import { pickFiles } from '@/shell/media'
import { openPage } from '@/shell/pageStack'
import { pictureSize } from '@/shell/pictureSize'
import { withLoading } from '@/utils/request'
import { usePermission } from '../permissionMixin'

interface TopicQuery {
  topicID: string
  topicTitle: string
}

const MAX_PICTURES = 9
const READ_TIME = 15_000
const PUBLISH_PAGE = 'page_homepage/pages/publishPhoto/publishPhoto'

async function publishPictures(camera: boolean, topic?: TopicQuery) {
  const files = await pickFiles({ accept: 'image/*', count: MAX_PICTURES, camera })
  if (!files.length) return showToast('选择图片失败，请重试')
  const sizes = await withLoading('加载中...', () => Promise.all(files.map(({ path }) => pictureSize(path, READ_TIME))))
  // `sizes` has the order of `files`, so the places match. Pictures without a size are dropped: if
  // the second of three can't be measured, the first and third go on.
  const paths = files.filter((_file, place) => sizes[place]).map(({ path }) => path)
  if (!paths.length) return showToast('没有有效的图片，请重试')
  await openPage(PUBLISH_PAGE, { photoPaths: paths.join(','), ...topic })
}

/** A video for a topic skips the trimming page, which knows no topics. */
async function publishVideo(camera: boolean, topic?: TopicQuery) {
  const path = await pickVideo(camera, topic && '没有有效的视频，请重试')
  // Undefined and an empty path are different outcomes: the first is reported within a topic, the
  // second ends quietly.
  if (path === undefined) return topic && showToast('选择视频失败，请重试')
  if (!path) return
  if (topic) await openPage(PUBLISH_PAGE, { videoPaths: path, ...topic })
  else await openPage('page_homepage/pages/publishPhoto/publishVideo/publishVideo', { videoPath: path })
}

const kinds = [
  { name: '发布图文', capture: '拍摄照片', scenario: 'IMAGE_SELECTION', publish: publishPictures },
  { name: '发布视频', capture: '拍摄视频', scenario: 'VIDEO_SELECTION', publish: publishVideo },
] as const

/** From a publish button to the publishing page. Within a topic the permission is asked last, and for one kind only. */
export function usePublishEntry() {
  const { checkPermissionsWithExplain } = usePermission()
  let isPublishing = false

  async function choose(topic?: TopicQuery) {
    if (!topic && !(await checkPermissionsWithExplain('MEDIA_SELECTION'))) return undefined
    // A closed sheet gives undefined, which becomes place -1, where `kinds` has no entry.
    const kind = kinds[(await showActionSheet(kinds.map(({ name }) => name))) ?? -1]
    if (!kind) return undefined
    const source = await showActionSheet([kind.capture, '从相册选择'])
    if (source === undefined || (topic && !(await checkPermissionsWithExplain(kind.scenario)))) return undefined
    return { kind, camera: source === 0 }
  }

  /** The guard ends before the picker opens, since some browsers never report that it was closed. */
  async function toPublish(topic?: TopicQuery) {
    if (isPublishing) return
    isPublishing = true
    // The flag is reset even when `choose` throws; otherwise the button would stay dead.
    const chosen = await choose(topic).finally(() => (isPublishing = false))
    await chosen?.kind.publish(chosen.camera, topic)
  }

  return { toPublish }
}
