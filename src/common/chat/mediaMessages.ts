/*
 * Takes a picture or video from the picker to the partner. The message enters the chat at once
 * with a local path, its files are copied to disk, and the upload then replaces the local path
 * with the server's address. A failure marks the message as failed and leaves the copy on disk,
 * from which a retry starts at the upload step.
 */
import { uploadFile } from '@/interface/uploads'
import { hideLoading, showLoading, showModal, showToast } from '@/shell/feedback'
import { localFile, type LocalFile } from '@/shell/localFiles'
import { pickFiles } from '@/shell/media'
import type { Progress } from '@/shell/network'
import { pictureSize } from '@/shell/pictureSize'
import { getVideoFrames, getVideoInfo } from '@/shell/videoFiles'
import { formatUrl } from '@/utils/format'
import { withLoading } from '@/utils/request'
import { keepMedia, removeMedia } from './mediaFiles'
import type { ChatMessage, MessagePayload } from './messages'
import { requireChat } from './sending'

export type MediaType = 'image' | 'video'

type MediaDetails = Pick<MessagePayload, 'mediaThumb' | 'mediaMeta'>

/**
 * Stands for an unknown size; measured values are spread over it.
 */
const NO_SIZE = { width: 0, height: 0 }

const describePicture = async ({ path }: LocalFile): Promise<MediaDetails> => ({
  mediaMeta: { ...NO_SIZE, ...(await pictureSize(path)) },
})

/** A video that this phone can't play is sent all the same. */
async function describeVideo({ path, size }: LocalFile): Promise<MediaDetails> {
  // After a failure `info` is undefined: no cover is attempted, and the zero size and duration
  // below remain.
  const info = await getVideoInfo(path).catch((error) => console.error('获取视频信息时出错:', error))
  const [cover = ''] = info ? await getVideoFrames(path, [0.1]).catch(() => []) : []
  return { mediaThumb: cover, mediaMeta: { ...NO_SIZE, duration: 0, size, ...info } }
}

const mediaTypes = {
  image: {
    describe: describePicture,
    preparing: '准备图片...',
    uploading: '上传图片中...',
    notChosen: '选择图片失败',
    notUploaded: '图片上传失败，请重试',
  },
  video: {
    describe: describeVideo,
    preparing: '准备视频...',
    uploading: '上传视频中...',
    notChosen: '选择视频失败',
    notUploaded: '视频上传失败，请重试',
  },
}

/** A video goes without its cover if that fails. */
async function uploadThumb(path: string | undefined, directory: string) {
  try {
    // Without a cover there is nothing to upload, and the result is the same empty text as after a
    // failure.
    return path ? formatUrl(await uploadFile(path, { directory, size: await pictureSize(path) })) : ''
  } catch (error) {
    console.error('视频缩略图上传失败:', error)
    return ''
  }
}

/**
 * At 0 the text that is already showing stays.
 */
const showProgress = ({ progress }: Progress) => progress > 0 && showLoading(`上传中 ${progress}%`)

/** Uploads the local file of a pending message, then sends the message with the server's address. */
async function uploadAndSend(message: ChatMessage) {
  // Taken once before the upload, so that the outcome goes to the chat it started in.
  const chat = requireChat()
  const { mediaUrl = '', mediaThumb, mediaMeta } = message
  const isVideo = message.messageType === 'video'
  const texts = mediaTypes[isVideo ? 'video' : 'image']
  const directory = `/chat/${chat.userCode}/${message.messageType}`
  // Missing or non-numeric sizes become 0.
  const size = { width: Number(mediaMeta?.width) || 0, height: Number(mediaMeta?.height) || 0 }
  showLoading(texts.uploading)
  try {
    const path = await uploadFile(mediaUrl, { directory, size, isVideo, onProgress: showProgress })
    // An upload can also end without a path; the loading sign is still hidden by `finally`.
    if (!path) return chat.markAsFailed(message)
    const address = formatUrl(path)
    // A picture serves as its own thumbnail.
    const thumb = isVideo ? await uploadThumb(mediaThumb, directory) : address
    chat.resend(message, { content: address, mediaUrl: address, mediaThumb: thumb })
    // Only after the message has the server's address is the copy on disk dispensable; nothing
    // waits for its removal.
    void removeMedia(message)
  } catch (error) {
    console.error(texts.notUploaded, error)
    chat.markAsFailed(message)
    showToast(texts.notUploaded)
  } finally {
    hideLoading()
  }
}

/** Lets the user pick a picture or video, shows it in the chat at once and sends it as it is. */
export async function chooseAndSendMedia(toUserCode: string, messageType: MediaType) {
  const { describe, preparing, notChosen } = mediaTypes[messageType]
  const [file] = await pickFiles({ accept: `${messageType}/*` })
  if (!file) return showToast(notChosen)
  // Measured before sending, because the chat sizes the box from `mediaMeta` before the file
  // loads.
  const details = await withLoading(preparing, () => describe(file))
  const message = requireChat().send(toUserCode, { content: '', messageType, mediaUrl: file.path, ...details })
  // Precedes the upload, so the file is on hand for a later run if the app ends midway.
  await keepMedia(message)
  await uploadAndSend(message)
}

/** Tries a failed upload again. A message whose file is gone can be removed. */
export async function resendMedia(message: ChatMessage) {
  // A rejected lookup means that the file is gone, and becomes false instead of an error.
  const isThere = await localFile(message.mediaUrl!).then(
    () => true,
    () => false,
  )
  if (isThere) {
    requireChat().resend(message)
    await uploadAndSend(message)
  } else if (await showModal({ title: '文件已不在手机上', content: '这条消息无法再发送。', confirmText: '删除消息' })) {
    requireChat().discard(message)
  }
}
