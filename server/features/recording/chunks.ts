/*
 * Receives the chunks of an upload and keeps them, as rows plus stored files, until they are
 * merged or swept away. `storeChunk` checks the key, clears whatever the new chunk supersedes, and
 * then saves it.
 */
import { and, eq, ne, or, type SQL } from 'drizzle-orm'
import { MAX_VIDEO_BYTES } from '@contract/uploads'
import { DAY, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { refuse, type ReceivedFile } from '../../kernel/endpoint'
import { defineJob } from '../../kernel/jobs'
import { deleteUpload, keepFile } from '../../kernel/uploads'
import { uploadChunks } from './tables'
import { uploadKeyOf } from './uploadKeys'

export const chunksOf = (key: string) =>
  db.select().from(uploadChunks).where(eq(uploadChunks.key, key)).orderBy(uploadChunks.position).all()

/**
 * Without `which` all chunks of the key go. The deleted rows are returned because their addresses
 * are needed to delete the files.
 */
export function deleteChunks(key: string, which?: SQL) {
  const deleted = db
    .delete(uploadChunks)
    .where(and(eq(uploadChunks.key, key), which))
    .returning()
    .all()
  for (const { address } of deleted) deleteUpload(address)
}

const scheduleSweep = defineJob('abandonedChunks', deleteChunks)

/**
 * An unknown key has no owner and is refused just like somebody else's.
 */
export function ownUploadKey(key: string, userCode: string) {
  const found = uploadKeyOf(key)
  return found?.owner === userCode ? found : refuse('没有上传这个文件的权限', 202)
}

export const refuseIfClosed = (key: string) => uploadKeyOf(key)?.isClosed && refuse('文件已提交，不能再次上传', 202)

/** A repeated chunk replaces the earlier one; another total or recording begins the file anew. */
export function storeChunk(
  key: string,
  userCode: string,
  position: number,
  total: number,
  file?: ReceivedFile,
  recordingID = '',
) {
  ownUploadKey(key, userCode)
  refuseIfClosed(key)
  if (!file?.size) refuse('上传的文件是空的', 202)
  if (position >= total) refuse('分片序号不正确', 202)

  // With chunks 0 and 1 of 2 stored, a new chunk 1 of 2 replaces only chunk 1, while a chunk 0 of
  // 3 clears both.
  const isOtherFile = or(ne(uploadChunks.total, total), ne(uploadChunks.recordingID, recordingID))
  deleteChunks(key, or(eq(uploadChunks.position, position), isOtherFile))
  // Summed after the deletion, so a replaced chunk is not counted twice.
  if (chunksOf(key).reduce((sum, { size }) => sum + size, file.size) > MAX_VIDEO_BYTES) refuse('上传的内容太大', 202)
  db.insert(uploadChunks)
    .values({ key, position, total, recordingID, address: keepFile(file, userCode), size: file.size })
    .run()
  scheduleSweep(key, now() + DAY)
}
