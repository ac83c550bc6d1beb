import { localFile, localPath } from '@/shell/localFiles'
import { sliceStore } from '@/shell/sliceStore'
import type { ChatStore } from './chatStore'
import type { ChatMessage } from './messages'

/** An upload ends with the app, so a picture or video and its cover wait on disk until the server has them. */
const PREFIX = 'chat_'
const fields = ['mediaUrl', 'mediaThumb'] as const

const nameOf = ({ tempMessageId }: ChatMessage, field: (typeof fields)[number]) => `${PREFIX}${tempMessageId}_${field}`

export async function keepMedia(message: ChatMessage) {
  for (const field of fields) {
    const path = message[field]
    if (path?.startsWith('blob:')) await sliceStore.write(nameOf(message, field), await localFile(path))
  }
}

export const removeMedia = (message: ChatMessage) =>
  Promise.all(fields.map((field) => sliceStore.remove(nameOf(message, field))))

/** Gives the messages of a former run new paths to their files, and removes files that no message needs any more. */
export async function restoreMedia(store: ChatStore) {
  const names = (await sliceStore.names()).filter((name) => name.startsWith(PREFIX))
  const needed = new Set<string>()
  for (const message of store.waitingForUpload()) {
    const [file, cover] = await Promise.all(fields.map((field) => sliceStore.read(nameOf(message, field))))
    if (file) store.update(message, { mediaUrl: localPath(file), mediaThumb: cover ? localPath(cover) : '' })
    for (const field of fields) needed.add(nameOf(message, field))
  }
  await Promise.all(names.filter((name) => !needed.has(name)).map(sliceStore.remove))
}
