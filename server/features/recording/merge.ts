/*
 * Turns the stored chunks of an upload key into its one merged file. Joining streams the chunks
 * into a new file outside the transaction; the transaction then checks the state again, swaps the
 * merged file and removes the used chunks. Calls for the same key are queued, so a repeated
 * request sees the result of the first.
 */
import { createReadStream } from 'node:fs'
import { Readable } from 'node:stream'
import { eq, inArray } from 'drizzle-orm'
import { MAX_PICTURE_BYTES } from '@contract/uploads'
import { db, transaction } from '../../kernel/database'
import { refuse, type ReceivedFile } from '../../kernel/endpoint'
import { createQueues } from '../../kernel/queues'
import { deleteUpload, discardUnkept, keepFile, receiveFile, uploadAt } from '../../kernel/uploads'
import { deleteWithParts } from '../uploads/unused'
import { convertVideo } from '../uploads/videos'
import { chunksOf, deleteChunks, ownUploadKey, refuseIfClosed } from './chunks'
import { uploadChunks, uploadKeys, type MergedFile } from './tables'
import { mergedFileOf, type UploadKey } from './uploadKeys'

const changedMeanwhile = () => refuse('文件正在重新上传，请稍后再试', 202)

/**
 * Opens each chunk only when the one before it has been read, so the whole video is never held in
 * memory here.
 */
async function* contentOf(addresses: string[]) {
  for (const address of addresses) yield* createReadStream((uploadAt(address) ?? changedMeanwhile()).path)
}

/** The chunks as one file, unless there is but one. */
const joined = async (owner: string, addresses: string[]) =>
  addresses.length > 1 ? [await receiveFile(owner, Readable.from(contentOf(addresses), { objectMode: false }))] : []

function checkKind(kind: UploadKey['kind'], { type, size }: Pick<ReceivedFile, 'type' | 'size'>) {
  if (!type.startsWith(`${kind}/`)) refuse(kind === 'video' ? '上传的文件不是视频' : '上传的文件不是图片', 202)
  if (kind === 'image' && size > MAX_PICTURE_BYTES) refuse('图片不能超过30MB', 202)
}

const deleteMerged = (file?: MergedFile) => file && [file.address, file.streamAddress ?? ''].forEach(deleteWithParts)

/** Deletes a key with its chunks and its merged file. */
export function deleteUploadKey(key: string) {
  deleteMerged(mergedFileOf(key))
  deleteChunks(key)
  db.delete(uploadKeys).where(eq(uploadKeys.key, key)).run()
}

async function merge(key: string, userCode: string, total: number) {
  const uploadKey = ownUploadKey(key, userCode)
  const chunks = chunksOf(key)
  // A repeated merge succeeds without doing anything. This comes before the check for a closed
  // key, so a retry still succeeds after closing.
  if (!chunks.length && uploadKey.merged) return
  refuseIfClosed(key)
  // Positions are unique per key and below the total, so with positions from 0, three chunks of 3
  // must be 0, 1 and 2. `storeChunk` clears chunks with another total, so the first one speaks for
  // all.
  if (chunks.length !== total || chunks[0]!.total !== total) refuse('文件不完整，请重新上传', 202)

  const addresses = chunks.map(({ address }) => address)
  const files = await joined(userCode, addresses)
  try {
    transaction(() => {
      // Joining takes time, and the key may have been closed since the first check.
      refuseIfClosed(key)
      // A single chunk becomes the merged file itself, without a copy.
      const address = files[0] ? keepFile(files[0], userCode) : addresses[0]!
      // That single chunk may have been replaced or swept by now; then its address leads nowhere
      // and the merge is refused.
      const { type, size } = uploadAt(address) ?? changedMeanwhile()
      checkKind(uploadKey.kind, { type, size })
      deleteMerged(mergedFileOf(key))
      const merged = { address, size, recordingID: chunks[0]!.recordingID }
      db.update(uploadKeys).set({ merged }).where(eq(uploadKeys.key, key)).run()
      if (uploadKey.kind === 'video') convertVideo(address, 'mp4', 'hls')
      // Chunks that arrived meanwhile belong to the next merge.
      const own = db.delete(uploadChunks).where(inArray(uploadChunks.address, addresses)).returning().all()
      // With a single chunk the row goes but its file must stay, as it is now the merged file.
      for (const chunk of own) if (chunk.address !== address) deleteUpload(chunk.address)
    })
  } finally {
    // Runs after success as well as failure; a joined file that the transaction did not keep is
    // removed here.
    await discardUnkept(files)
  }
}

const inTurn = createQueues()

/** Joins the chunks into the key's file. Merges of one key run in turn, so that a repeated one finds its work done. */
export const mergeChunks = (key: string, userCode: string, total: number) =>
  inTurn(key, () => merge(key, userCode, total))
