import { localFile, localPath } from '@/shell/localFiles'
import { isOwnedBy, ownedName, sliceStore } from '@/shell/sliceStore'
import type { ChatStore } from './chatStore'
import type { ChatMessage } from './messages'

/** An upload ends with the app, so a picture or video and its cover wait on disk until the server has them. */
const KIND = 'chat'
const fields = ['mediaUrl', 'mediaThumb'] as const
type Field = (typeof fields)[number]

const nameOf = ({ fromUserCode, tempMessageId }: ChatMessage, field: Field) =>
  ownedName(fromUserCode, KIND, `${tempMessageId}_${field}`)

export async function keepMedia(message: ChatMessage) {
  for (const field of fields) {
    const path = message[field]
    if (path?.startsWith('blob:')) await sliceStore.write(nameOf(message, field), await localFile(path))
  }
}

export const removeMedia = (message: ChatMessage) =>
  Promise.all(fields.map((field) => sliceStore.remove(nameOf(message, field))))

/** Older versions named no owner. */
async function readMedia(message: ChatMessage, field: Field) {
  const formerName = `chat_${message.tempMessageId}_${field}`
  const former = await sliceStore.read(formerName)
  if (former && (await sliceStore.write(nameOf(message, field), former)) === 'onDisk')
    await sliceStore.remove(formerName)
  return former ?? sliceStore.read(nameOf(message, field))
}

/** Gives the user's messages of a former run new paths to their files, and removes files that none needs any more. */
export async function restoreMedia(userCode: string, store: Pick<ChatStore, 'waitingForUpload' | 'update'>) {
  const names = (await sliceStore.names()).filter((name) => isOwnedBy(ownedName(userCode, KIND), name))
  const needed = new Set<string>()
  for (const message of store.waitingForUpload()) {
    const [file, cover] = await Promise.all(fields.map((field) => readMedia(message, field)))
    if (file) store.update(message, { mediaUrl: localPath(file), mediaThumb: cover ? localPath(cover) : '' })
    for (const field of fields) needed.add(nameOf(message, field))
  }
  await Promise.all(names.filter((name) => !needed.has(name)).map(sliceStore.remove))
}
