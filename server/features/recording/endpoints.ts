/*
 * Two pairs of routes, one to send a chunk and one to merge, lead to the same functions. They
 * differ in the field that carries the upload key, `saveFilePath` or `filePath`, and only the
 * first pair passes a recording ID; chunks from the other are stored with an empty one.
 */
import contract from '@contract/recording'
import { implement, ok } from '../../kernel/endpoint'
import { storeChunk } from './chunks'
import { mergeChunks } from './merge'

export default implement(contract, {
  'POST /PostSharDingTempFileHttp1': ({ fields, files: [file], user }) => {
    const { saveFilePath, chunkIndex, totalChunks, recordingID } = fields
    storeChunk(saveFilePath, user.userCode, chunkIndex, totalChunks, file, recordingID)
    return ok()
  },
  'POST /MergeChunks1': async ({ fields, user }) => {
    await mergeChunks(fields.saveFilePath, user.userCode, fields.totalChunks)
    return ok()
  },
  'POST /PostSharDingTempFileHttp': ({ fields, files: [file], user }) => {
    storeChunk(fields.filePath, user.userCode, fields.chunkIndex, fields.totalChunks, file)
    return ok()
  },
  'POST /MergeChunks': async ({ fields, user }) => {
    await mergeChunks(fields.filePath, user.userCode, fields.totalChunks)
    return ok()
  },
})
