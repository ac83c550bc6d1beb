import { shallowReactive } from 'vue'
import { localFile, releasePath, withLocalPath } from '@/shell/localFiles'
import type { RecordingFile } from '@/shell/recordingFiles'
import { askBeforeClosing } from '@/shell/recordingScreen'
import type { VideoQuality } from '@/shell/videoFiles'
import { mediaCompress } from '@/utils/mediaCompress'
import { followSession } from '@/utils/session'
import type { TransferOptions } from '@/utils/transfers'
import { moveToAlbum } from './album'

interface Upload {
  /** Whose video it is, such as "testStudent 12 take 1". A key has one job: a newer one replaces it. */
  key: string
  /** Shown in task lists. */
  label: string
  /** Belongs to the job from now on. */
  file: RecordingFile
  /** Of the compression; "high" by default. */
  quality?: VideoQuality | 'original'
  /** Waits for the earlier uploads that have this set. */
  inOrder?: boolean
  /** Resolves once the server has the video, and rejects otherwise. */
  send: (video: Blob, transfer: TransferOptions) => Promise<unknown>
  onCompleted?: () => void
  /** The job stays, as failed. A copy for the album has been tried. */
  onFailed?: (failure: { error: unknown; isInAlbum: boolean }) => void
}

export interface UploadJob {
  key: string
  label: string
  state: 'compressing' | 'waiting' | 'uploading' | 'failed'
  /** From 0 to 100. */
  progress: number
  /** Sends a failed job's video again. */
  retry: () => void
  /** Resolves to whether the album has a copy. The job goes on. */
  saveToAlbum: () => Promise<boolean>
  /** Ends the job; its video goes to the album. */
  cancel: () => void
}

const jobs = shallowReactive(new Map<string, UploadJob>())

/** The unfinished uploads by key, oldest first. They outlive every page. */
export const uploadJobs: ReadonlyMap<string, Readonly<UploadJob>> = jobs

/** Runs one task at a time. */
function createQueue() {
  let last: Promise<unknown> = Promise.resolve()
  return <Result>(task: () => Promise<Result>) => {
    const turn = last.then(task)
    last = turn.then(ignore, ignore)
    return turn
  }
}
const ignore = () => undefined

/** Several compressions at once would take the encoder from the next recording. */
const compressInTurn = createQueue()
const sendInTurn = createQueue()

async function compress(file: RecordingFile, quality: VideoQuality) {
  return withLocalPath(await file.read(), async (path) => {
    const result = await mediaCompress.compressVideo(path, { quality })
    return localFile(result).finally(() => releasePath(result))
  })
}

/** Compresses and uploads a recording in the background. Its file is deleted once the server has it. */
export function addUpload({ key, label, file, quality = 'high', inOrder, send, onCompleted, onFailed }: Upload) {
  const controller = new AbortController()
  const { signal } = controller
  let video: Blob | undefined

  async function transfer() {
    signal.throwIfAborted()
    job.state = 'uploading'
    await send(video!, { signal, onProgress: ({ progress }) => (job.progress = progress) })
  }

  async function run() {
    try {
      job.state = 'compressing'
      video ??= await (quality === 'original' ? file.read() : compressInTurn(() => compress(file, quality)))
      job.state = 'waiting'
      await (inOrder ? sendInTurn(transfer) : transfer())
    } catch (error) {
      const isInAlbum = !signal.aborted && (await file.saveToAlbum())
      if (signal.aborted) return
      Object.assign(job, { state: 'failed', progress: 0 })
      return onFailed?.({ error, isInAlbum })
    }
    if (signal.aborted) return
    jobs.delete(key)
    void file.delete()
    onCompleted?.()
  }

  const job: UploadJob = shallowReactive({
    key,
    label,
    state: 'compressing',
    progress: 0,
    retry: () => void (job.state === 'failed' && !signal.aborted && run()),
    saveToAlbum: file.saveToAlbum,
    cancel() {
      if (jobs.get(key) !== job) return
      controller.abort()
      jobs.delete(key)
      void moveToAlbum(file)
    },
  })
  jobs.get(key)?.cancel()
  jobs.set(key, job)
  void run()
}

followSession({ ended: () => jobs.forEach((job) => job.cancel()) })
askBeforeClosing(() => jobs.size > 0)
