/*
 * Picks images or videos on the device and uploads them to the activities endpoint. Each file goes
 * up in its own request, so one failure does not cost the others; the caller receives the stored
 * paths together with the number of failures. The outcome is also shown as a toast.
 */
import { showToast } from '@/shell/feedback'
import { localFile, releasePath } from '@/shell/localFiles'
import { pickFiles } from '@/shell/media'
import { readJson, upload } from '@/shell/network'
import { addressOf, withLoading } from '@/utils/request'
import { sessionToken } from '@/utils/session'
import type { ActivityAttachment, SubDirectory } from '@contract/activities'

export type MediaType = ActivityAttachment['type']

interface UploadAnswer {
  code?: number
  path?: string
  url?: string
  data?: UploadAnswer
}

const displayNames = { image: (place: number) => `图片${place}.jpg`, video: (place: number) => `视频${place}.mp4` }

/**
 * Yields the server path, or rejects. It bypasses the request layer, so that a refused upload never ends the session
 * under a form that has been filled in.
 */
export async function uploadActivityFile(file: string, subDirectory: SubDirectory = 'general') {
  const { statusCode, data } = await upload({
    url: addressOf({ url: '/api/HuoDong/upload' }),
    header: { Authorization: sessionToken() },
    fields: { subDirectory },
    file: { name: 'file', content: await localFile(file) },
  })
  // `Object` turns null or undefined into an empty object, so the reads below find no path instead
  // of throwing.
  const answer = Object(readJson(data)) as UploadAnswer
  // The path may lie at the top level or under one or two levels of `data`; the deepest level
  // present is used.
  const { path, url } = answer.data?.data ?? answer.data ?? answer
  const stored = path || url
  if (statusCode >= 300 || (answer.code ?? 200) !== 200 || !stored) throw new Error('上传失败')
  return stored
}

/** Uploads all picked files at once, says how it went, and yields those that arrived. */
export async function chooseAndUploadMedia(options: {
  mediaType: MediaType
  count: number
  subDirectory: SubDirectory
}) {
  const { mediaType, count, subDirectory } = options
  const picked = await pickFiles({ accept: `${mediaType}/*`, count: mediaType === 'video' ? 1 : count })
  if (!picked.length) return { uploaded: [], failures: 0 }

  const results = await withLoading('上传中...', () =>
    Promise.allSettled(picked.map(({ path }) => uploadActivityFile(path, subDirectory))),
  )
  // Released only after every upload has settled, because each upload reads its file through this
  // path.
  picked.forEach(({ path }) => releasePath(path))
  // Names follow the place among the picked files: if the second of three fails, 图片1.jpg and
  // 图片3.jpg remain.
  const uploaded = results.flatMap((result, index) =>
    result.status === 'fulfilled' ? { path: result.value, originalName: displayNames[mediaType](index + 1) } : [],
  )
  const failures = picked.length - uploaded.length
  if (!failures) showToast('上传成功', { icon: 'success' })
  else showToast(uploaded.length ? `成功${uploaded.length}，失败${failures}` : '上传失败')
  return { uploaded, failures }
}
