import { uploadAnswers, type AnswerUploadPath } from '@/interface/questions/practice'
import { getStorage, setStorage } from '@/shell/storage'
import { currentUser } from '@/utils/session'
import type { AnswerUpload } from '@contract/questions/practice'

/** Answers kept in storage until the server accepts them. */
interface QueuedUpload {
  /** The time it was queued, in milliseconds. */
  id: number
  userCode?: string
  url: AnswerUploadPath
  data: AnswerUpload
}

const KEY = 'waitingAnswers'
const WEEK = 7 * 24 * 60 * 60_000

const readQueue = () => getStorage<QueuedUpload[]>(KEY) ?? []

function dequeue(id: number) {
  const others = readQueue().filter((upload) => upload.id !== id)
  setStorage(KEY, others.length ? others : undefined)
}

const inFlight = new Map<number, ReturnType<typeof uploadAnswers>>()

async function send(upload: QueuedUpload, isQuiet: boolean) {
  const reply = await uploadAnswers(upload.url, upload.data, isQuiet)
  if (reply?.code === 200) dequeue(upload.id)
  return reply
}

function sendOnce(upload: QueuedUpload, isQuiet = false) {
  const sent = inFlight.get(upload.id) ?? send(upload, isQuiet).finally(() => inFlight.delete(upload.id))
  inFlight.set(upload.id, sent)
  return sent
}

/** Stores the answers before they are sent; returns the id to pass to `sendUpload`. */
export function queueUpload(url: AnswerUploadPath, data: AnswerUpload, userCode?: string) {
  const id = Date.now()
  setStorage(KEY, [...readQueue(), { id, userCode, url, data: { ...data, uploadKey: String(id) } }])
  return id
}

export const isQueued = (id: number) => readQueue().some((upload) => upload.id === id)

/** Resolves to undefined if the server has already accepted this upload. */
export async function sendUpload(id: number) {
  const upload = readQueue().find((one) => one.id === id)
  return upload && sendOnce(upload)
}

/** Retries the current user's uploads and returns whether there were any. Drops rejected ones older than a week. */
export async function sendQueuedUploads() {
  const own = readQueue().filter(({ userCode }) => userCode === currentUser()?.userCode)
  for (const upload of own) {
    if (!isQueued(upload.id)) continue
    const isOld = upload.id < Date.now() - WEEK
    await sendOnce(upload, true).catch(({ code }) => code === 201 && isOld && dequeue(upload.id))
  }
  return own.length > 0
}
