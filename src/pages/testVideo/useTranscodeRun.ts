/*
 * Sends a video through ffmpeg or the media compressor and keeps progress, elapsed time and output
 * path in `run` for display. While startConversion waits, a clock and the progress callback update
 * that object; afterwards the outcome goes into the stored records and a dialog or toast follows.
 * `run` is undefined before the first start, after a failure and right after a cancellation.
 */
import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import { ffmpeg, type TranscodeStats } from '@/common/recording/ffmpegUtil'
import { transcodeRecordUtil, type TranscodeConfig } from '@/common/recording/transcodeRecordUtil'
import { useTimers } from '@/mixins/timers'
import { showModal, showToast } from '@/shell/feedback'
import { localFile } from '@/shell/localFiles'
import { native } from '@/shell/native'
import { errorText } from '@/utils/errorText'
import { mediaCompress } from '@/utils/mediaCompress'
import { formatClock } from '@/utils/timeUtils'

/**
 * `progress` is in per cent and `seconds` is the time elapsed. `outputPath` is set once a run has
 * succeeded, and saveOutput does nothing without it.
 */
interface Run {
  isRunning: boolean
  progress: number
  stats?: TranscodeStats
  seconds: number
  outputPath?: string
}

const verbs = { convert: '转码', remux: '封装', native: '压缩' }

/** One video through one mode, with the record and the dialogs that follow. */
export function useTranscodeRun() {
  const run = ref<Run>()
  const records = shallowRef(transcodeRecordUtil.getRecords())
  const { every } = useTimers()
  // Set when the owning scope ends, so that a run finishing later is still recorded but opens no
  // success dialogs.
  let isDisposed = false
  onScopeDispose(() => (isDisposed = true))

  // Assumes a steady pace: 25 per cent after 30 seconds makes 120 in total, so 90 remain. At 0 per
  // cent there is nothing to divide by, hence the placeholder.
  const remaining = computed(() => {
    const { progress = 0, seconds = 0 } = run.value ?? {}
    return progress ? formatClock(seconds / (progress / 100) - seconds) : '--:--'
  })

  async function saveOutput() {
    const path = run.value?.outputPath
    if (!path) return
    try {
      await native.saveToAlbum(path, `output_${Date.now()}.mp4`)
      showToast('已保存', { icon: 'success' })
    } catch (error) {
      // Only an error that mentions auth leads to the question about the settings; others end in a
      // toast.
      if (!String(error).includes('auth')) return showToast('保存失败')
      const question = { title: '需要权限', content: '请在设置中允许访问相册', confirmText: '去设置' }
      if (await showModal(question)) native.openAppSettings()
    }
  }

  function process(path: string, duration: number, config: TranscodeConfig, current: Run) {
    const onProgress = (progress: number, stats?: TranscodeStats) => Object.assign(current, { progress, stats })
    // The compressor is given no progress callback, so a native run stays at 0 per cent until it
    // is done.
    if (config.mode === 'native') return mediaCompress.compressVideo(path, { quality: config.nativeQuality })
    return ffmpeg[config.mode === 'remux' ? 'remuxVideo' : 'convertVideo'](path, { ...config, duration, onProgress })
  }

  async function announce(mode: TranscodeConfig['mode'], outputPath: string, elapsed: string) {
    const title = `${verbs[mode]}完成`
    if (mode === 'native') {
      // Bytes to megabytes of 1024 ** 2: 5242880 bytes show as 5.00.
      const megabytes = ((await localFile(outputPath)).size / 1024 ** 2).toFixed(2)
      await showModal({ title, content: `耗时: ${elapsed}\n输出大小: ${megabytes}MB`, showCancel: false })
    } else showToast(`${title} (${elapsed})`, { icon: 'success', duration: 2500 })
    if (await showModal({ title: '保存视频', content: '是否保存到相册？' })) await saveOutput()
  }

  async function startConversion(inputPath: string, duration: number, config: TranscodeConfig) {
    const { mode } = config
    const startTime = Date.now()
    run.value = { isRunning: true, progress: 0, seconds: 0 }
    // Read back from the ref to get its reactive proxy; writes to the plain object would not
    // update the display. Holding on to it also keeps a late tick or callback from changing
    // whatever has replaced this run.
    const current = run.value
    const stopClock = every(1000, () => (current.seconds = (Date.now() - startTime) / 1000))
    // allSettled turns a rejection into a value, so the clock is stopped on either outcome.
    const [outcome] = await Promise.allSettled([process(inputPath, duration, config, current)])
    stopClock()
    const endTime = Date.now()
    const fields = { inputPath, mode, config, startTime, endTime }

    if (outcome.status === 'rejected') {
      const error = errorText(outcome.reason, '未知错误')
      // A cancellation is recognised by its error text and leaves neither a record nor a failure
      // dialog. cancelConversion clears `run` itself.
      if (error.includes('取消')) return
      transcodeRecordUtil.addRecord({ ...fields, success: false, error })
      run.value = undefined
      void showModal({ title: `${verbs[mode]}失败`, content: error, showCancel: false })
    } else {
      // A run that reported no stats, such as a native one, is recorded with '0' for both.
      const { speed: avgSpeed = '0', bitrate: avgBitrate = '0' } = current.stats ?? {}
      const result = { duration: endTime - startTime, avgSpeed, avgBitrate, finalProgress: 100 }
      transcodeRecordUtil.addRecord({ ...fields, success: true, outputPath: outcome.value, result })
      run.value = { isRunning: false, progress: 100, seconds: result.duration / 1000, outputPath: outcome.value }
      // Not awaited, so the list of records is renewed below without waiting for the user to
      // answer the dialogs.
      if (!isDisposed) void announce(mode, outcome.value, formatClock(run.value.seconds))
    }
    records.value = transcodeRecordUtil.getRecords()
  }

  function cancelConversion() {
    // Asked before cancel(), since the text depends on whether ffmpeg was at work until now.
    showToast(ffmpeg.getRunningState() ? '已取消' : '已停止（智能压缩不支持取消）')
    ffmpeg.cancel()
    run.value = undefined
  }

  async function clearRecords() {
    if (!(await showModal({ title: '清空记录', content: '确定要清空所有转码记录吗？' }))) return
    transcodeRecordUtil.clearAllRecords()
    records.value = []
    showToast('已清空', { icon: 'success' })
  }

  return { run, remaining, records, startConversion, cancelConversion, saveOutput, clearRecords }
}
