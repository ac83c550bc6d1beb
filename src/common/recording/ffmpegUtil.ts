/**
 * Builds FFmpeg commands that remux or convert a video to MP4 and runs them on the native module
 * given to `createFfmpeg`. Both operations go through `run`, which turns the module's callbacks
 * into a promise for the output path. The shared `currentTask` admits one command at a time: it is
 * set before the module is called and cleared by the result or by `cancel`. Meanwhile, each output
 * line goes to the log callback and is searched for progress.
 */
export interface ConvertSettings {
  /** The output's height. */
  resolution: number | 'original'
  /**
   * "hardware" encodes to the target `bitrate`; any other value selects libx264, which uses
   * `preset` and `crf` instead.
   */
  encoder: string
  bitrate: string
  preset: string
  crf: number
}

export interface TranscodeStats {
  speed: string
  /**
   * In kbit/s, rounded; '0' if the line names none.
   */
  bitrate: number | '0'
}

interface RunOptions {
  /** Of the input, in seconds; without it there is no progress. */
  duration?: number
  onProgress?: (percent: number, stats?: TranscodeStats) => void
  onLog?: (line: string) => void
}

interface NativeModule {
  FFmpeg: (task: { command: string }, onLine: (line: string) => void, onResult: (result: unknown) => void) => void
  cancel?: () => void
}

export const defaultSettings: ConvertSettings = {
  resolution: 720,
  encoder: 'hardware',
  bitrate: '4M',
  preset: 'fast',
  crf: 23,
}

const CANCELLED = '用户取消操作'
/**
 * Copies both streams without encoding them again. It is split at spaces later, so no argument in
 * it may contain one.
 */
const REMUX = '-c:v copy -c:a copy -movflags +faststart+frag_keyframe+empty_moov -fflags +genpts -threads 0 -f mp4'

/**
 * The command is a single string, so an argument with spaces, quotes or backslashes must be quoted
 * to stay whole: /a b.mp4 becomes "/a b.mp4".
 */
const asArgument = (value: string | number) => (/[\s"'\\]/.test(String(value)) ? JSON.stringify(value) : String(value))

function convertArguments({ resolution, encoder, bitrate, preset, crf }: ConvertSettings) {
  // A width of -2 keeps the aspect ratio and rounds to an even number, as H.264 encoders commonly
  // need: 1920x1080 at 720 becomes 1280x720.
  const scale = resolution === 'original' ? [] : ['-vf', `scale=-2:${resolution}`]
  const video =
    encoder === 'hardware'
      ? ['h264_videotoolbox', '-b:v', bitrate]
      : ['libx264', '-preset', preset, '-crf', crf, '-tune', 'zerolatency']
  return [...scale, '-c:v', ...video, '-c:a', 'aac', '-b:a', '128k', '-movflags', '+faststart']
}

function reportProgress(line: string, { duration, onProgress }: RunOptions) {
  const time = /time=(\d\d):(\d\d):(\d\d)/.exec(line)
  if (!time || !duration) return
  // Folds hours, minutes and seconds together: 01:02:03 gives 1, then 62, then 3723. Fractions of
  // a second are not matched.
  const seconds = time.slice(1).reduce((sum, part) => sum * 60 + Number(part), 0)
  const speed = /speed=\s*([\d.]+)x/.exec(line)?.[1]
  const bitrate = /bitrate=\s*([\d.]+)kbits\/s/.exec(line)?.[1]
  const stats: TranscodeStats = { speed: speed ?? '0', bitrate: bitrate ? Math.round(Number(bitrate)) : '0' }
  // Capped at 99 because only the module's result tells that the task has finished; 45 of 60
  // seconds gives 75.
  onProgress?.(Math.min((seconds / duration) * 100, 99), speed || bitrate ? stats : undefined)
}

/** 0 for success. Modules report their result in several shapes. */
function codeOf(result: unknown) {
  if (!result) return 'unknown'
  if (typeof result === 'string') return /success|completed|finished/.test(result) ? 0 : result
  // `Object` allows primitives to be destructured too: `true` has none of these fields, so
  // `success` defaults to true and the code is 0.
  const { returnCode, code, success = true, error, message } = Object(result) as Record<string, unknown>
  // An explicit code takes precedence over `success`; { success: false, error: 'x' } gives 'x'.
  return returnCode ?? code ?? (success === true ? 0 : error || message || 'unknown')
}

/** Runs one command at a time on a native FFmpeg module; each resolves to its output's path. */
export function createFfmpeg(crop?: NativeModule) {
  let currentTask: { reject: (error: Error) => void } | undefined

  // Errors thrown inside the promise's executor reject it, so callers get failed checks the same
  // way as failed commands.
  const run = (input: string, options: RunOptions, outputName: string, settings: (string | number)[]) =>
    new Promise<string>((resolve, reject) => {
      if (typeof input !== 'string' || !input.trim()) throw new Error('无效的视频路径')
      // The output goes into the input's folder. The time in its name keeps runs apart, which
      // matters because `-y` overwrites without asking.
      const output = `${input.slice(0, Math.max(0, input.lastIndexOf('/')))}/${outputName}_${Date.now()}.mp4`
      const command = ['-y', '-i', input, ...settings, output].map(asArgument).join(' ')
      if (!crop) throw new Error('FFmpeg插件未加载')
      if (currentTask) throw new Error('已有任务正在运行')
      const task = (currentTask = { reject })

      function handleLine(line: string) {
        options.onLog?.(line)
        reportProgress(line, options)
      }
      crop.FFmpeg({ command }, handleLine, (result) => {
        // A cancelled task may still report a result. Comparing the task object keeps that from
        // clearing or settling a task started since.
        if (currentTask !== task) return
        currentTask = undefined
        const code = codeOf(result)
        if (code === 0) resolve(output)
        else reject(new Error(code === 255 || String(code).includes('cancel') ? CANCELLED : `FFmpeg执行失败: ${code}`))
      })
    })

  return {
    remuxVideo: (input: string, options: RunOptions = {}) => run(input, options, 'remux', REMUX.split(' ')),
    convertVideo(input: string, options: Partial<ConvertSettings> & RunOptions = {}) {
      const settings = { ...defaultSettings, ...options }
      return run(input, options, `output_${resolutionName(settings.resolution)}`, convertArguments(settings))
    },
    cancel() {
      const task = currentTask
      if (!task) return
      // Cleared before the module is told to stop, so a result that it reports during the call is
      // already ignored.
      currentTask = undefined
      crop?.cancel?.()
      task.reject(new Error(CANCELLED))
    },
    getRunningState: () => currentTask !== undefined,
  }
}

export const resolutionName = (resolution: number | 'original') =>
  resolution === 'original' ? resolution : `${resolution}p`

/** The native module is switched off: every valid request rejects with "FFmpeg插件未加载". */
export const ffmpeg = createFfmpeg()
