/*
 * Downloads an examinee's video and saves it to the album, with progress shown on the way and a
 * toast for the outcome.
 */
import { hideLoading, showLoading, showToast } from '@/shell/feedback'
import { native } from '@/shell/native'
import type { Progress } from '@/shell/network'
import { formatUrl } from '@/utils/format'
import { downloadVideoAPP, fileNameOf } from '@/utils/tool'
import type { ExamEntry } from '@contract/exams'

/**
 * A new figure needs both: more than this many milliseconds since the last one, and at least
 * PROGRESS_STEP points more.
 */
const PROGRESS_INTERVAL = 200
const PROGRESS_STEP = 5

function throttledProgress() {
  // With `at` zero the first report passes the time check, and only has to reach 5%.
  let shown = { progress: 0, at: 0 }
  return ({ progress }: Progress) => {
    if (Date.now() - shown.at <= PROGRESS_INTERVAL || progress - shown.progress < PROGRESS_STEP || progress >= 100)
      return
    shown = { progress, at: Date.now() }
    showLoading(`下载中 ${progress}%`)
  }
}

/** Downloads the examinee's video into the album and says how that went. */
export async function saveExamVideo(
  { filePathMP4 }: ExamEntry,
  texts: { saved: string; notDownloaded: string; notSaved: string },
) {
  if (!filePathMP4) return showToast('视频地址不存在')
  const url = formatUrl(filePathMP4)
  let failure = texts.notDownloaded
  showLoading('准备下载...')
  try {
    const path = await downloadVideoAPP(url, throttledProgress())
    // From here on an error means that saving failed, so the catch block shows the text for that
    // step.
    failure = texts.notSaved
    await native.saveToAlbum(path, fileNameOf(url))
    showToast(texts.saved, { icon: 'success' })
  } catch (error) {
    console.error('视频保存失败:', error)
    showToast(failure)
  } finally {
    hideLoading()
  }
}
