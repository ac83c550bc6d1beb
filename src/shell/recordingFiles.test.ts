/*
 * Writes recordings through the slice store, closes them and opens them again, as a later start
 * would. Closing has to come first, since a file whose lock is still held is passed over. Deleting
 * resolves before the slices are erased, hence the polling.
 */
import { expect, test } from 'vitest'
import { createRecordingFile, openAbandonedFiles } from './recordingFiles'
import { sliceStore } from './sliceStore'

const openFormer = () => openAbandonedFiles('1')

async function record(slices: string[]) {
  const file = await createRecordingFile('1', 'a.mp4')
  for (const slice of slices) await file.append(new Blob([slice]))
  await file.updateNote({ state: 'toSend', seconds: slices.length })
  file.close()
}

/** What is left of a slice whose write found no room. */
async function empty(...places: number[]) {
  // The id has a random part, so a slice is found by its number at the end.
  const names = await sliceStore.names()
  for (const place of places)
    await sliceStore.write(
      names.find((name) => name.endsWith(`~${place}`))!,
      new Blob(),
    )
}

test('after the storage ran out, what fitted can be read, is sent only when somebody says so, and can be removed', async () => {
  await record(['one ', 'two ', 'three ', 'four'])
  // Slices 0 and 1 lie before the gap, so the noted 4 seconds become 2 and "toSend" becomes
  // "held".
  await empty(2, 3)
  const [file] = await openFormer()
  expect(await (await file!.read()).text()).toBe('one two ')
  expect(file!.note).toMatchObject({ state: 'held', seconds: 2 })
  await file!.delete()
  await expect.poll(() => sliceStore.names()).toEqual([])
})

test('a recording that broke off in its first moment leaves nothing', async () => {
  await record(['one'])
  await empty(0)
  expect(await openFormer()).toEqual([])
  expect(await sliceStore.names()).toEqual([])
})

test('a recording that broke off has the length that was recorded, though its slices are longer than a second', async () => {
  const file = await createRecordingFile('1', 'a.mp4')
  const { startedAt } = file.note
  // The last slice is dated 25 × 1200 ms = 30 s after the start; that is between 25 and 75, so it
  // counts instead of the number of slices.
  for (let place = 1; place <= 25; place++)
    await file.append(new File(['slice'], '', { lastModified: startedAt + place * 1200 }))
  file.close()
  const [former] = await openFormer()
  expect(former!.note.seconds).toBe(30)
  await former!.delete()
})

test('a note of an older version keeps saying whether its recording is to be sent', async () => {
  for (const isReady of [true, false]) {
    await record(['one'])
    const name = (await sliceStore.names()).find((each) => each.endsWith('~note'))!
    // No `state` here: it is derived from `isReady`, while the 9 seconds stay because no slice is
    // lost.
    await sliceStore.write(name, new Blob([JSON.stringify({ startedAt: 5, seconds: 9, isReady, isInAlbum: true })]))
    const [file] = await openFormer()
    expect(file!.note).toMatchObject({ state: isReady ? 'toSend' : 'held', seconds: 9, isInAlbum: true })
    await file!.delete()
    await expect.poll(() => sliceStore.names()).toEqual([])
  }
})
