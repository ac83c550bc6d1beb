/*
 * Takes three users through one shared store in turn, where each sign-in relies on the files that
 * the earlier ones left behind.
 */
import { expect, test } from 'vitest'
import { localFile, localPath } from '@/shell/localFiles'
import { sliceStore } from '@/shell/sliceStore'
import { keepMedia, removeMedia, restoreMedia } from './mediaFiles'
import type { ChatMessage } from './messages'

/**
 * The file holds its sender's code, so the text read back tells whose picture was restored.
 */
const messageOf = (fromUserCode: string) =>
  ({
    fromUserCode,
    tempMessageId: `temp_${fromUserCode}`,
    mediaUrl: localPath(new Blob([fromUserCode])),
  }) as ChatMessage

/** Signs a user in whose unsent messages these are, and resolves to what their pictures hold. */
async function signIn(userCode: string, waiting: ChatMessage[]) {
  const paths: string[] = []
  // Called only for messages whose file was found, so a missing picture shortens the result.
  const update = (_: object, { mediaUrl }: Partial<ChatMessage>) => void paths.push(mediaUrl!)
  await restoreMedia(userCode, { waitingForUpload: () => waiting, update })
  return Promise.all(paths.map(async (path) => (await localFile(path)).text()))
}

test('unsent pictures outlive the session of another user, and go when their own messages are gone', async () => {
  const message = messageOf('1')
  await keepMedia(message)
  // A name without an owner, which restoring must find and move to the owned name.
  await sliceStore.write('chat_temp_3_mediaUrl', new Blob(['from an older version']))
  expect(await signIn('2', [])).toEqual([])
  expect(await signIn('1', [message])).toEqual(['1'])
  expect(await signIn('3', [messageOf('3')])).toEqual(['from an older version'])
  // With nothing waiting any more, user 1's file is removed.
  expect(await signIn('1', [])).toEqual([])
  await removeMedia(messageOf('3'))
  // Names with the older prefix are left out, because they go only once the new copy is reported
  // as on disk.
  expect((await sliceStore.names()).filter((name) => !name.startsWith('chat_'))).toEqual([])
})
