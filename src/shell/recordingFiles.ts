import { until } from '@vueuse/core'
import { isAppShown } from './launch'
import { withLocalPath } from './localFiles'
import { native } from './native'
import { isOwnedBy, ownedName, sliceStore, type WriteOutcome } from './sliceStore'

/** The browser reads a file for the album some time after it was handed over, and never says when. */
const ALBUM_COPY_TIME = 10 * 60_000
/** In place of a slice's number: the file is no longer needed. It holds the time from which it may go. */
const DELETED = 'deleted'
/** In place of a slice's number: the recording's note. */
const NOTE = 'note'
const SLICE_NAME = /^(.+)~(\d+|deleted|note)$/

/**
 * Where a recording on disk stands. Only a decision of whoever made it, or an exam that takes every recording, makes it
 * "toSend".
 */
export type RecordingState = 'held' | 'toSend' | 'refused'

/** Lies beside a recording from its first slice, so that it can go on after the app was closed. */
export interface RecordingNote {
  startedAt: number
  /** What was recorded; nothing for a video that belongs only in the album. */
  subject?: unknown
  /** The length, rounded up; 0 until the recording has ended. */
  seconds: number
  state: RecordingState
  /** Why the server refused it. */
  refusal: string
  /** The server may have it, though its answer never came. */
  wasSent: boolean
  /** Since it was recorded, the server has received another video of the same performance. */
  isReplacement: boolean
  isInAlbum: boolean
}

const newNote = (startedAt: number, subject?: unknown): RecordingNote => ({
  startedAt,
  subject,
  seconds: 0,
  state: 'held',
  refusal: '',
  wasSent: false,
  isReplacement: false,
  isInAlbum: false,
})

/** A recording on disk. While it is open, no other tab and no recovery touches it. */
export interface RecordingFile {
  /** Stays the same when the file is opened again. */
  id: string
  /** A user code. */
  owner: string
  name: string
  note: Readonly<RecordingNote>
  updateNote: (changes: Partial<RecordingNote>) => Promise<unknown>
  append: (slice: Blob) => Promise<WriteOutcome>
  /** Whether a part of it found no room on disk, and would end with this page. */
  isInMemory: () => boolean
  /** The whole video, backed by the disk. */
  read: () => Promise<Blob>
  /** Resolves to whether the album has it. It gets one copy, and another one only `again`. */
  saveToAlbum: (again?: boolean) => Promise<boolean>
  /** Only for what the server or the album has, or what the user has thrown away. */
  delete: () => Promise<void>
  /** Leaves it on disk, to be found at the next start. */
  close: () => void
}

const lockName = (id: string) => `recording ${id}`

/** By this page, and not by another one. */
const openHere = new Set<string>()

/** Resolves to how to unlock, or to nothing if the file is open already. A crash unlocks it too. */
const lock = (id: string) =>
  new Promise<(() => void) | undefined>((resolve) => {
    const goOnWithout = () => resolve(() => undefined)
    if (!navigator.locks) return goOnWithout()
    async function holdOpen() {
      openHere.add(id)
      await new Promise<void>((unlock) => resolve(unlock))
      openHere.delete(id)
    }
    navigator.locks
      .request(lockName(id), { ifAvailable: true }, (isFree) => (isFree ? holdOpen() : resolve(undefined)))
      .catch(goOnWithout)
  })

/** Resolves as soon as another page lets go of one of these files. Asleep, this one would keep it from the others. */
function firstRelease(ids: string[]) {
  const wait = new AbortController()
  void until(isAppShown)
    .toBe(false)
    .then(() => wait.abort())
  return Promise.any(ids.map((id) => navigator.locks.request(lockName(id), { signal: wait.signal }, () => undefined)))
}

/** The number of slices of each recording on disk. */
async function sliceCounts() {
  const counts = new Map<string, number>()
  for (const name of await sliceStore.names()) {
    const [, id, place] = SLICE_NAME.exec(name) ?? []
    if (id) counts.set(id, Math.max(counts.get(id) ?? 0, Number(place) + 1 || 0))
  }
  return counts
}

async function erase(id: string, count: number) {
  for (let place = 0; place < count; place++) await sliceStore.remove(`${id}~${place}`)
  await sliceStore.remove(`${id}~${NOTE}`)
  await sliceStore.remove(`${id}~${DELETED}`)
}

async function readNote(id: string): Promise<RecordingNote> {
  const text = await (await sliceStore.read(`${id}~${NOTE}`))?.text()
  try {
    // Older versions wrote only whether it was to be sent.
    const { isReady = false, ...note } = JSON.parse(text ?? '{}')
    return { ...newNote(0), state: isReady ? 'toSend' : 'held', wasSent: isReady, ...note }
  } catch {
    return newNote(0)
  }
}

const readSlices = (id: string, count: number) =>
  Promise.all(Array.from({ length: count }, (_, place) => sliceStore.read(`${id}~${place}`)))

/** When the disk was full, or the app closed during a write, only the slices before the first gap can be played. */
async function readIntactSlices(id: string, count: number) {
  const slices = await readSlices(id, count)
  return slices.slice(0, [...slices, undefined].indexOf(undefined))
}

/**
 * How long it took until the last slice was on disk, or as many seconds as there are slices where no file tells. A slice
 * lasts one or two: another length comes from a missing note or a clock that was set.
 */
function secondsOf(slices: (Blob | undefined)[], startedAt: number) {
  const { lastModified } = Object(slices.at(-1)) as Partial<File>
  const seconds = Math.ceil((Number(lastModified) - startedAt) / 1000)
  return seconds > slices.length && seconds < 3 * slices.length ? seconds : slices.length
}

/** `places` is how many slices have a file, if more than `count` have content. */
function openFile(id: string, count: number, note: RecordingNote, close: () => void, places = count): RecordingFile {
  const [owner, shortId, name] = id.split('~') as [string, string, string]
  let written: Promise<unknown> = Promise.resolve()
  let albumCopy = Promise.resolve(false)
  let erasableAt = 0

  function write(place: number | string, content: Blob) {
    const turn = written.then(() => sliceStore.write(`${id}~${place}`, content))
    written = turn
    return turn
  }

  const writeNote = () => write(NOTE, new Blob([JSON.stringify(note)]))

  /** Nothing lies on disk before the first slice. */
  async function updateNote(changes: Partial<RecordingNote>) {
    Object.assign(note, changes)
    if (count) await writeNote()
  }

  async function read() {
    await written
    const slices = await readSlices(id, count)
    // A video with a hole must not pass for the whole.
    if (!slices.every((slice) => slice !== undefined)) throw new Error('录制文件读取失败')
    return new Blob(slices, { type: `video/${name.split('.').at(-1)}` })
  }

  async function copyToAlbum() {
    await withLocalPath(await read(), (path) => native.saveToAlbum(path, name), ALBUM_COPY_TIME)
    erasableAt = Date.now() + ALBUM_COPY_TIME
    void updateNote({ isInAlbum: true })
    return true
  }

  const markAsDeleted = () => sliceStore.write(`${id}~${DELETED}`, new Blob([String(erasableAt)]))

  return {
    id: shortId,
    owner,
    name,
    note,
    updateNote,
    isInMemory: () => sliceStore.isInMemory(id),
    read,
    close,
    append(slice) {
      if (!count) void writeNote()
      return write(count++, slice)
    },
    saveToAlbum: (again = false) =>
      (albumCopy = albumCopy.then(() => (note.isInAlbum && !again) || copyToAlbum().catch(() => false))),
    async delete() {
      await Promise.all([written, albumCopy])
      if ((await markAsDeleted()) !== 'onDisk') {
        // On a full disk the note makes room.
        await sliceStore.remove(`${id}~${NOTE}`)
        await markAsDeleted()
      }
      close()
      setTimeout(() => void erase(id, Math.max(count, places)), Math.max(0, erasableAt - Date.now()))
    },
  }
}

/** `name` is the one it gets in the album, with its extension. */
export async function createRecordingFile(owner: string, name: string, subject?: unknown) {
  void navigator.storage?.persist?.().catch(() => false)
  const id = ownedName(owner, Math.random().toString(36).slice(2), name.replace(/[~\\/:*?"<>|]/g, '_'))
  return openFile(id, 0, newNote(Date.now(), subject), (await lock(id))!)
}

/** Of what was lost on the way to the disk nobody has decided anything: only whole recordings are sent unasked. */
async function openFormerFile(id: string, count: number, close: () => void) {
  const [note, slices] = [await readNote(id), await readIntactSlices(id, count)]
  if (slices.length < count) Object.assign(note, { seconds: 0, state: note.state === 'toSend' ? 'held' : note.state })
  note.seconds ||= secondsOf(slices, note.startedAt)
  return openFile(id, slices.length, note, close, count)
}

/** Opens a file if it is a recording of `owner`, and erases a deleted one. */
async function openOrErase(owner: string, id: string, count: number, unlock: () => void) {
  const erasableAt = await (await sliceStore.read(`${id}~${DELETED}`))?.text()
  const isOwn = !erasableAt && isOwnedBy(owner, id)
  // The app closed during the very first slice.
  const isEmpty = isOwn && count < 2 && !(await sliceStore.read(`${id}~0`))
  if (isOwn && !isEmpty) return openFormerFile(id, count, unlock)
  if (isEmpty || (erasableAt && Number(erasableAt) <= Date.now())) void erase(id, count).then(unlock)
  else unlock()
}

/**
 * Opens the recordings of `owner` that nobody has open, and erases everybody's deleted ones on the way. `onRelease` is
 * called once another page lets go of one of the others, if this one is still in view.
 */
export async function openAbandonedFiles(owner: string, onRelease?: () => void) {
  const unlocks = new Map<string, () => void>()
  async function lockIfFree(id: string) {
    const unlock = await lock(id)
    if (unlock) unlocks.set(id, unlock)
  }
  const ids = [...(await sliceCounts()).keys()]
  await Promise.all(ids.map(lockIfFree))
  const openElsewhere = ids.filter((id) => !unlocks.has(id) && !openHere.has(id) && isOwnedBy(owner, id))
  firstRelease(openElsewhere).then(onRelease, () => undefined)
  if (!unlocks.size) return []
  // Counted under the locks: another tab may have written or erased slices until now.
  const counts = await sliceCounts()
  const opened = [...unlocks].map(([id, unlock]) => openOrErase(owner, id, counts.get(id) ?? 0, unlock))
  const files = (await Promise.all(opened)).filter((file) => file !== undefined)
  return files.sort((one, other) => one.note.startedAt - other.note.startedAt)
}
