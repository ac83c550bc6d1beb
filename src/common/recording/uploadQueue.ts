import { useOnline } from '@vueuse/core'
import { shallowReactive, watch } from 'vue'
import { localFile, releasePath, withLocalPath } from '@/shell/localFiles'
import type { RecordingFile } from '@/shell/recordingFiles'
import { askBeforeClosing } from '@/shell/recordingScreen'
import type { VideoQuality } from '@/shell/videoFiles'
import { errorText } from '@/utils/errorText'
import { mediaCompress } from '@/utils/mediaCompress'
import { followSession } from '@/utils/session'
import { isSessionLost } from '@/utils/sessionEnd'
import type { TransferOptions } from '@/utils/transfers'
import { moveToAlbum } from './album'

const FIRST_PAUSE = 5000
const LONGEST_PAUSE = 2 * 60_000
/** The browser has few connections for a server, and the app's other requests need one too. */
const UPLOADS_AT_ONCE = 3

export interface UploadFailure {
  error: unknown
  isInAlbum: boolean
  /** As in the job. */
  refusal: string
}

interface Upload {
  /**
   * Whose video it is, such as "testStudent 12 take 1". A key has one job. A newer video that is ready replaces it, and
   * so does a finished one if the job is held; any other goes to the album.
   */
  key: string
  /** Shown in task lists. */
  label: string
  /** Belongs to the job from now on. Until its note says that it is ready, the job waits for `retry`. */
  file: RecordingFile
  /** Of the compression; "high" by default. */
  quality?: VideoQuality | 'original'
  /** Waits for the earlier uploads that have this set. */
  inOrder?: boolean
  /** Resolves once the server has the video, and rejects otherwise. */
  send: (video: Blob, transfer: TransferOptions) => Promise<unknown>
  onCompleted?: () => void
  /** Called for the first failure of several, and for a refusal. A copy for the album has been tried. */
  onFailed?: (failure: UploadFailure) => void
}

export interface UploadJob {
  key: string
  label: string
  /** A held job waits for somebody's decision, a failed one tries again by itself unless it was refused. */
  state: 'held' | 'compressing' | 'waiting' | 'uploading' | 'failed'
  /** From 0 to 100. */
  progress: number
  /** Why the server will not take this video, however often it is sent. */
  refusal: string
  /** Sends a held or failed job's video now. */
  retry: () => void
  /** Keeps a failed job from trying again by itself. */
  hold: () => void
  /** Resolves to whether the album has a copy. The job goes on. */
  saveToAlbum: () => Promise<boolean>
  /** Ends the job; its video goes to the album. */
  cancel: () => void
}

interface Job extends UploadJob {
  /** Leaves the video on disk for its owner's next session. */
  suspend: () => void
}

const jobs = shallowReactive(new Map<string, Job>())

/** The unfinished uploads by key, oldest first. They outlive every page, and their videos also the app. */
export const uploadJobs: ReadonlyMap<string, Readonly<UploadJob>> = jobs

/** Runs so many tasks at a time. */
function createQueue(places: number) {
  const waiting: (() => void)[] = []
  let free = places
  return async <Result>(task: () => Promise<Result>) => {
    if (free) free -= 1
    else await new Promise<void>((start) => waiting.push(start))
    try {
      return await task()
    } finally {
      const startNext = waiting.shift()
      if (startNext) startNext()
      else free += 1
    }
  }
}

/** Several compressions at once would take the encoder from the next recording. */
const compressInTurn = createQueue(1)
const sendInTurn = createQueue(1)
const sendSideBySide = createQueue(UPLOADS_AT_ONCE)

async function compress(file: RecordingFile, quality: VideoQuality) {
  return withLocalPath(await file.read(), async (path) => {
    const result = await mediaCompress.compressVideo(path, { quality })
    return localFile(result).finally(() => releasePath(result))
  })
}

/** The server's answer to the video itself; trouble with the network, the server or the session passes. */
function refusalIn(error: unknown) {
  const { code, statusCode } = Object(error) as { code?: number; statusCode?: number }
  const answer = Number(code ?? statusCode)
  const isFinal =
    [201, 202, 203].includes(answer) || (answer >= 400 && answer < 500 && ![401, 408, 429].includes(answer))
  return isFinal ? errorText(error, '服务器拒绝了该视频') : ''
}

/** Compresses and uploads a recording in the background. Its file is deleted once the server has it. */
export function addUpload({ key, label, file, quality = 'high', inOrder, send, onCompleted, onFailed }: Upload) {
  const controller = new AbortController()
  const { signal } = controller
  let video: Blob | undefined
  let failures = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  async function transfer() {
    signal.throwIfAborted()
    job.state = 'uploading'
    const onProgress: TransferOptions['onProgress'] = ({ progress }) => (job.progress = progress)
    await send(video!, { signal, onProgress })
  }

  async function run() {
    clearTimeout(timer)
    Object.assign(job, { state: 'compressing', refusal: '' })
    try {
      video ??= await (quality === 'original' ? file.read() : compressInTurn(() => compress(file, quality)))
      job.state = 'waiting'
      await (inOrder ? sendInTurn : sendSideBySide)(transfer)
    } catch (error) {
      return handleFailure(error)
    }
    if (signal.aborted) return
    jobs.delete(key)
    void file.delete()
    onCompleted?.()
  }

  async function handleFailure(error: unknown) {
    const isInAlbum = !signal.aborted && !isSessionLost() && (await file.saveToAlbum())
    if (signal.aborted) return
    job.progress = 0
    // It goes on once its owner has signed in again.
    if (isSessionLost()) return void (job.state = 'waiting')
    Object.assign(job, { state: 'failed', refusal: refusalIn(error) })
    if (job.refusal) void file.updateNote({ isReady: false })
    else timer = setTimeout(run, Math.min(FIRST_PAUSE * 2 ** failures, LONGEST_PAUSE))
    if (!failures++ || job.refusal) onFailed?.({ error, isInAlbum, refusal: job.refusal })
  }

  function leave() {
    clearTimeout(timer)
    controller.abort()
    jobs.delete(key)
  }

  const job: Job = shallowReactive({
    key,
    label,
    state: file.note.isReady ? 'compressing' : 'held',
    progress: 0,
    refusal: '',
    retry() {
      if (signal.aborted || (job.state !== 'failed' && job.state !== 'held')) return
      failures = 0
      void file.updateNote({ isReady: true })
      void run()
    },
    hold() {
      if (job.state !== 'failed') return
      clearTimeout(timer)
      job.state = 'held'
      void file.updateNote({ isReady: false })
    },
    saveToAlbum: file.saveToAlbum,
    cancel() {
      if (jobs.get(key) !== job) return
      leave()
      void moveToAlbum(file)
    },
    suspend() {
      leave()
      file.close()
    },
  })
  const former = jobs.get(key)
  // A held one waits for the next take, which may be finished by now.
  const isNextTake = former?.state === 'held' && file.note.seconds > 0
  if (former && !file.note.isReady && !isNextTake) return void moveToAlbum(file)
  former?.cancel()
  jobs.set(key, job)
  if (job.state !== 'held') void run()
}

/** What the button reads that sends the video now; nothing while that is no use. */
export function sendTextOf(job?: Pick<UploadJob, 'state' | 'refusal'>) {
  if (job?.state === 'held') return '上传已录'
  return job?.state === 'failed' && !job.refusal ? '重试' : ''
}

/** Whether the video is on its way right now. */
export const isSending = (job?: Pick<UploadJob, 'state'>) =>
  job !== undefined && job.state !== 'held' && job.state !== 'failed'

const isUnderWay = ({ state, refusal }: UploadJob) => state !== 'held' && !refusal

/** The uploads that go on by themselves. */
export const runningUploads = () => [...jobs.values()].filter(isUnderWay)

watch(useOnline(), (isOnline) => {
  if (isOnline) for (const job of jobs.values()) if (isUnderWay(job)) job.retry()
})
followSession({ ended: () => jobs.forEach((job) => job.suspend()) })
askBeforeClosing(() => runningUploads().length > 0)
