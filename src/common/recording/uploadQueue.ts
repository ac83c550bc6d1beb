import { useOnline } from '@vueuse/core'
import { shallowReactive, watch } from 'vue'
import { localFile, releasePath, withLocalPath } from '@/shell/localFiles'
import type { RecordingFile, RecordingState } from '@/shell/recordingFiles'
import { askBeforeClosing } from '@/shell/recordingScreen'
import { getStorage } from '@/shell/storage'
import type { VideoQuality } from '@/shell/videoFiles'
import { errorText } from '@/utils/errorText'
import { mediaCompress } from '@/utils/mediaCompress'
import { followSession, hasSession } from '@/utils/session'
import { isSessionLost } from '@/utils/sessionEnd'
import type { TransferOptions } from '@/utils/transfers'

const FIRST_PAUSE = 5000
const LONGEST_PAUSE = 2 * 60_000
/** The browser has few connections for a server, and the app's other requests need one too. */
const UPLOADS_AT_ONCE = 3

export interface UploadFailure {
  error: unknown
  isInAlbum: boolean
  /** Why the server will not take this video as things are. */
  refusal: string
}

interface Upload {
  /** What was performed, such as "testStudent 12 take 1". The server needs one of its recordings. */
  key: string
  label: string
  /** The room or the exam. */
  place?: string
  /** Belongs to the job from now on. Unless its note says "toSend", the job waits for somebody's decision. */
  file: RecordingFile
  /** Of the compression; "high" by default. */
  quality?: VideoQuality | 'original'
  /** The server already had another video when this one was recorded. */
  isReplacement?: boolean
  /** The server takes no other video after this one. */
  isFinal?: boolean
  /** Waits for the earlier uploads that have this set. */
  inOrder?: boolean
  /** Resolves once the server has the video, and rejects otherwise. Missing for what belongs only in the album. */
  send?: (video: Blob, transfer: TransferOptions) => Promise<unknown>
  onCompleted?: () => void
  /** Called for the first failure of several, and for a refusal. A copy for the album has been tried. */
  onFailed?: (failure: UploadFailure) => void
}

/** A recording that is to be sent is in one of the last four states. */
type UploadState = Exclude<RecordingState, 'toSend'> | 'compressing' | 'waiting' | 'uploading' | 'failed'

const uploadStateTexts: Record<UploadState, string> = {
  held: '尚未上传，请选择处理方式',
  refused: '服务器未接收该视频',
  compressing: '压缩中',
  waiting: '等待上传',
  uploading: '上传中',
  failed: '上传失败，将自动重试',
}

export interface UploadJob extends Pick<Upload, 'key' | 'label' | 'place' | 'isReplacement' | 'isFinal'> {
  file: RecordingFile
  state: UploadState
  /** Why the server refused the video, if it did. */
  refusal: string
  /** From 0 to 100. */
  progress: number
  canSend: boolean
  /** Sends the video now, in place of the other recordings of the same performance. */
  retry: () => void
  /** Stops sending until somebody decides. */
  hold: () => void
  /** Ends the job once the album has the video. */
  moveToAlbum: () => Promise<boolean>
  /** Deletes the recording. */
  remove: () => void
}

interface Job extends UploadJob {
  /** Leaves the video on disk for its owner's next session. */
  suspend: () => void
}

const jobs = shallowReactive(new Map<string, Job>())

/** What this phone has and the server has not, oldest first. The jobs outlive every page, and their videos the app. */
export const uploadJobs: ReadonlyMap<string, Readonly<UploadJob>> = jobs

/** Whether the video is on its way right now. */
export const isSending = (job?: Pick<UploadJob, 'state'>) =>
  job !== undefined && ['compressing', 'waiting', 'uploading'].includes(job.state)

export const hasFailed = ({ state }: Pick<UploadJob, 'state'>) => state === 'failed' || state === 'refused'

/** Whether the upload goes on by itself. */
const isUnderWay = (job: Pick<UploadJob, 'state'>) => isSending(job) || job.state === 'failed'

export const uploadsFor = (key: string) => [...jobs.values()].filter((job) => job.key === key)

/** Of several recordings of one performance the one that is to be sent, or else the latest. */
export function uploadFor(key: string): Readonly<UploadJob> | undefined {
  const recordings = uploadsFor(key)
  return recordings.find(isUnderWay) ?? recordings.at(-1)
}

/** Stops whatever is to be sent for a performance: it is recorded anew. */
export const holdUploads = (key: string) => uploadsFor(key).forEach((job) => job.hold())

/** Resolves to whether the album took the file. If not, it is listed with the unsent ones. */
export async function moveToAlbum(file: RecordingFile) {
  const isSaved = await file.saveToAlbum()
  if (isSaved) await file.delete()
  else addUpload({ key: file.id, label: file.name, file })
  return isSaved
}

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

/** Windows share what is stored: another one may have changed the account. */
const isOwnerSignedIn = ({ owner }: RecordingFile) => getStorage('loginIput') === owner

/** Lists a recording, and compresses and uploads it in the background. Its file is deleted once the server has it. */
export function addUpload(upload: Upload) {
  const { key, label, place, isReplacement, file, quality = 'high', inOrder, send, onCompleted, onFailed } = upload
  // A recorder may hand over its last take after its user has left.
  if (!hasSession() || !isOwnerSignedIn(file)) return file.close()
  let controller = new AbortController()
  let video: Blob | undefined
  let failures = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  const others = () => uploadsFor(key).filter((other) => other !== job)

  async function prepare(signal: AbortSignal) {
    if (quality === 'original') return file.read()
    return compressInTurn(() => {
      signal.throwIfAborted()
      return compress(file, quality)
    })
  }

  async function run() {
    clearTimeout(timer)
    const { signal } = (controller = new AbortController())
    job.state = 'compressing'
    try {
      video ??= await prepare(signal)
      signal.throwIfAborted()
      job.state = 'waiting'
      await (inOrder ? sendInTurn : sendSideBySide)(() => transfer(signal))
    } catch (error) {
      return signal.aborted ? undefined : handleFailure(error, signal)
    }
    if (jobs.get(file.id) === job) complete()
  }

  async function transfer(signal: AbortSignal) {
    signal.throwIfAborted()
    if (!isOwnerSignedIn(file)) throw new Error('请重新登录录制时的账号')
    job.state = 'uploading'
    const onProgress: TransferOptions['onProgress'] = ({ progress }) => (job.progress = progress)
    await send!(video!, { signal, onProgress })
  }

  function complete() {
    leave()
    void file.delete()
    for (const other of others()) {
      other.isReplacement = true
      void other.file.updateNote({ isReplacement: true })
      if (other.file.note.startedAt < file.note.startedAt) void other.moveToAlbum()
    }
    onCompleted?.()
  }

  async function handleFailure(error: unknown, signal: AbortSignal) {
    const isInAlbum = !isSessionLost() && (await file.saveToAlbum())
    if (signal.aborted) return
    job.progress = 0
    if (isSessionLost()) {
      // It goes on once its owner has signed in again, here or in another window.
      job.state = 'waiting'
      timer = setTimeout(run, LONGEST_PAUSE)
      return
    }
    const refusal = refusalIn(error)
    if (refusal) settle('refused', refusal)
    else {
      job.state = 'failed'
      timer = setTimeout(run, Math.min(FIRST_PAUSE * 2 ** failures, LONGEST_PAUSE))
    }
    if (!failures++ || refusal) onFailed?.({ error, isInAlbum, refusal })
  }

  function stop() {
    clearTimeout(timer)
    controller.abort()
  }

  function leave() {
    stop()
    jobs.delete(file.id)
  }

  function settle(state: 'held' | 'refused', refusal = '') {
    void file.updateNote({ state, refusal })
    Object.assign(job, { state, refusal, progress: 0 })
  }

  function start() {
    for (const other of others()) other.hold()
    void run()
  }

  const { state } = file.note
  const job: Job = shallowReactive({
    key,
    label,
    place,
    isReplacement: isReplacement || file.note.isReplacement,
    isFinal: upload.isFinal,
    file,
    state: state === 'toSend' ? 'compressing' : state,
    refusal: file.note.refusal,
    progress: 0,
    canSend: send !== undefined,
    retry() {
      if (!send || isSending(job) || !jobs.has(file.id)) return
      failures = 0
      job.refusal = ''
      void file.updateNote({ state: 'toSend', refusal: '' })
      start()
    },
    hold() {
      if (!isUnderWay(job)) return
      stop()
      settle('held')
    },
    async moveToAlbum() {
      job.hold()
      const isSaved = await file.saveToAlbum()
      if (isSaved) job.remove()
      return isSaved
    },
    remove() {
      if (!jobs.has(file.id)) return
      leave()
      void file.delete()
    },
    suspend() {
      leave()
      file.close()
    },
  })
  jobs.set(file.id, job)
  if (state === 'toSend') start()
}

/** What the button reads that sends the video now; nothing while that is no use. */
export const sendTextOf = (job?: Pick<UploadJob, 'state'>) =>
  ({ held: '上传已录', failed: '重试' })[job?.state as string] ?? ''

export const stateTextOf = ({ refusal, state }: Pick<UploadJob, 'refusal' | 'state'>) =>
  refusal || uploadStateTexts[state]

/** The uploads that go on by themselves. */
export const runningUploads = () => [...jobs.values()].filter(isUnderWay)

/** Those that wait for somebody's decision, less those in whose place a newer recording is on its way. */
export const heldUploads = () =>
  [...jobs.values()].filter(
    ({ state, key }) => (state === 'held' || state === 'refused') && !uploadsFor(key).some(isUnderWay),
  )

watch(useOnline(), (isOnline) => {
  if (isOnline) for (const job of jobs.values()) if (job.state === 'failed') job.retry()
})
followSession({ ended: () => jobs.forEach((job) => job.suspend()) })
askBeforeClosing(() => runningUploads().some(({ file }) => isOwnerSignedIn(file) || file.isInMemory()))
