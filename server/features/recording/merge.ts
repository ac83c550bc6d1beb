import { createReadStream } from 'node:fs'
import { Readable } from 'node:stream'
import { eq, inArray } from 'drizzle-orm'
import { MAX_PICTURE_BYTES } from '@contract/uploads'
import { db, transaction } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { discardUnkept, keepFile, receiveFile, uploadAt, type ReceivedFile } from '../../kernel/uploads'
import { keepAsMp4, keepAsStream } from '../../media/video'
import { deleteWithParts } from '../uploads/unused'
import { chunksOf, deleteChunks, ownUploadKey, refuseIfClosed } from './chunks'
import { uploadChunks, uploadKeys, type MergedFile } from './tables'
import { mergedFileOf, type UploadKey } from './uploadKeys'

async function* contentOf(addresses: string[]) {
  for (const address of addresses)
    yield* createReadStream((uploadAt(address) ?? refuse('文件正在重新上传，请稍后再试', 202)).path)
}

async function keepMerged(file: ReceivedFile, { kind, owner }: UploadKey): Promise<MergedFile> {
  if (!file.type.startsWith(`${kind}/`)) refuse(kind === 'video' ? '上传的文件不是视频' : '上传的文件不是图片', 202)
  if (kind === 'image' && file.size > MAX_PICTURE_BYTES) refuse('图片不能超过30MB', 202)
  const mp4 = kind === 'video' ? await keepAsMp4(file.path, owner) : undefined
  const stream = mp4 && (await keepAsStream(file.path, owner))
  const address = mp4?.address ?? transaction(() => keepFile(file, owner))
  return { address, streamAddress: stream?.address ?? address, seconds: mp4?.seconds ?? 0, size: file.size }
}

const deleteMerged = (file?: MergedFile) => file && [file.address, file.streamAddress].forEach(deleteWithParts)

/** Deletes a key with its chunks and its merged file. */
export function deleteUploadKey(key: string) {
  deleteMerged(mergedFileOf(key))
  deleteChunks(key)
  db.delete(uploadKeys).where(eq(uploadKeys.key, key)).run()
}

async function merge(key: string, userCode: string, total: number) {
  const uploadKey = ownUploadKey(key, userCode)
  const chunks = chunksOf(key)
  if (!chunks.length && uploadKey.merged) return
  refuseIfClosed(key)
  if (chunks.length !== total || chunks[0]!.total !== total) refuse('文件不完整，请重新上传', 202)

  const addresses = chunks.map(({ address }) => address)
  const file = await receiveFile(Readable.from(contentOf(addresses), { objectMode: false }))
  const merged = await keepMerged(file, uploadKey).finally(() => discardUnkept([file]))
  try {
    transaction(() => {
      refuseIfClosed(key)
      deleteMerged(mergedFileOf(key))
      db.update(uploadKeys).set({ merged }).where(eq(uploadKeys.key, key)).run()
      // Chunks that arrived meanwhile belong to the next merge.
      deleteChunks(key, inArray(uploadChunks.address, addresses))
    })
  } catch (error) {
    transaction(() => deleteMerged(merged))
    throw error
  }
}

const running = new Map<string, Promise<void>>()

/** Joins the chunks into the key's file. Merges of one key run in turn, so that a repeated one finds its work done. */
export async function mergeChunks(key: string, userCode: string, total: number) {
  const run = () => merge(key, userCode, total)
  const turn = (running.get(key) ?? Promise.resolve()).then(run, run)
  running.set(key, turn)
  await turn.finally(() => running.get(key) === turn && running.delete(key))
}
