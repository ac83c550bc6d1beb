/*
 * Checks the FFmpeg wrapper and the transcoding history without running a real conversion. The
 * wrapper gets a fake module that only notes its commands, and the tests then play the module's
 * part by calling the noted callbacks with progress lines and results.
 */
import { expect, test, vi } from 'vitest'
import { setStorage } from '@/shell/storage'
import { createFfmpeg, ffmpeg } from './ffmpegUtil'
import { transcodeRecordUtil as history } from './transcodeRecordUtil'

/**
 * A command stays running until the test calls its `onResult`, so a late or failing result can be
 * given at will.
 */
function withModule() {
  const runs: { command: string; onLine: (line: string) => void; onResult: (result: unknown) => void }[] = []
  const wrapper = createFfmpeg({ FFmpeg: ({ command }, onLine, onResult) => runs.push({ command, onLine, onResult }) })
  return { wrapper, runs }
}

test('without the native module a request is checked, then refused', async () => {
  await expect(ffmpeg.remuxVideo(' ')).rejects.toThrow('无效的视频路径')
  await expect(ffmpeg.convertVideo('/a.mp4')).rejects.toThrow('FFmpeg插件未加载')
  expect(ffmpeg.getRunningState()).toBe(false)
})

test('one command runs at a time, and the result of a cancelled one is ignored', async () => {
  const { wrapper, runs } = withModule()
  const first = wrapper.remuxVideo('/a.mp4')
  await expect(wrapper.remuxVideo('/b.mp4')).rejects.toThrow('已有任务正在运行')
  wrapper.cancel()
  await expect(first).rejects.toThrow('用户取消操作')

  const onProgress = vi.fn()
  const second = wrapper.convertVideo('/my films/a.mp4', { resolution: 'original', duration: 60, onProgress })
  expect(runs[1]!.command).toMatch(/^-y -i "\/my films\/a.mp4" -c:v h264_videotoolbox .*output_original_\d+.mp4"$/)
  // The cancelled run reports success while the second one is running; that must not settle the
  // second promise.
  runs[0]!.onResult({ returnCode: 0 })
  // 90.5 of 60 seconds would be more than the whole, so progress stops at 99. The bitrate of 812.6
  // is rounded to 813.
  runs[1]!.onLine('time=00:01:30.5 bitrate= 812.6kbits/s speed=2.5x')
  expect(onProgress).toHaveBeenCalledWith(99, { speed: '2.5', bitrate: 813 })
  runs[1]!.onResult({ code: 1 })
  await expect(second).rejects.toThrow('FFmpeg执行失败: 1')
})

test('the history keeps the newest hundred, and averages the runs that succeeded', () => {
  // Text in place of the array must not break the first `addRecord`.
  setStorage('transcodeRecords', 'damaged')
  // These are 101 runs, so run 0 drops out. Only 98, 99 and 100 succeed: 3 of 100, with an average
  // time of 99.
  for (let run = 0; run <= 100; run++) {
    const result = { duration: run, avgSpeed: '2', avgBitrate: '0', finalProgress: 100 }
    const times = { startTime: 0, endTime: run }
    history.addRecord({
      ...times,
      inputPath: '',
      mode: 'convert',
      config: { mode: 'convert' },
      success: run > 97,
      result,
    })
  }
  expect(history.getRecords().at(-1)!.endTime).toBe(1)
  expect(history.getStatistics()).toMatchObject({
    total: 100,
    successRate: '3.0',
    encoderStats: { unknown: { count: 3, avgTime: 99, avgSpeed: '2.00' } },
  })
})
