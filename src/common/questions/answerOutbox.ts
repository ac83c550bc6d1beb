import { uploadAnswers, type AnswerUpload, type AnswerUploadPath } from '@/interface/questions/practice'
import { getStorage, setStorage } from '@/shell/storage'
import { currentUser } from '@/utils/session'

/** Answers that the server hasn't taken yet; they wait in storage until it has. */
interface WaitingUpload {
  /** When it was put down. */
  id: number
  userCode?: string
  url: AnswerUploadPath
  data: AnswerUpload
}

const KEY = 'waitingAnswers'
const WEEK = 7 * 24 * 60 * 60_000

const waiting = () => getStorage<WaitingUpload[]>(KEY) ?? []

function forget(id: number) {
  const others = waiting().filter((upload) => upload.id !== id)
  setStorage(KEY, others.length ? others : undefined)
}

const running = new Map<number, ReturnType<typeof uploadAnswers>>()

async function send(upload: WaitingUpload, isQuiet: boolean) {
  const reply = await uploadAnswers(upload.url, upload.data, isQuiet)
  if (reply?.code === 200) forget(upload.id)
  return reply
}

function sendOnce(upload: WaitingUpload, isQuiet = false) {
  const sent = running.get(upload.id) ?? send(upload, isQuiet).finally(() => running.delete(upload.id))
  running.set(upload.id, sent)
  return sent
}

/** Puts answers down safely before they are sent; yields the number that sends them. */
export function keepAnswers(url: AnswerUploadPath, data: AnswerUpload, userCode?: string) {
  const id = Date.now()
  setStorage(KEY, [...waiting(), { id, userCode, url, data: { ...data, uploadKey: String(id) } }])
  return id
}

export const isWaiting = (id: number) => waiting().some((upload) => upload.id === id)

/** Sends what was kept under a number; nothing when it has arrived before. */
export async function sendAnswers(id: number) {
  const upload = waiting().find((one) => one.id === id)
  return upload && sendOnce(upload)
}

/** Sends what couldn't be sent before; yields whether there was anything. What is refused for a week is given up. */
export async function sendWaitingAnswers() {
  const own = waiting().filter(({ userCode }) => userCode === currentUser()?.userCode)
  for (const upload of own) {
    if (!isWaiting(upload.id)) continue
    const isOld = upload.id < Date.now() - WEEK
    await sendOnce(upload, true).catch(({ code }) => code === 201 && isOld && forget(upload.id))
  }
  return own.length > 0
}
