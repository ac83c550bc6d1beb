import { data, endpoint } from './endpoint'
import { filledText, integer, optionalText } from './fields'
import { MAX_VIDEO_BYTES } from './uploads'

const MAX_CHUNKS = 1000

/** Issued by the back end for one file of one user; never a path on its disk. */
const uploadKey = filledText(200, '缺少文件路径')
const totalChunks = integer(1, MAX_CHUNKS)
const chunk = { chunkIndex: integer(0, MAX_CHUNKS - 1), totalChunks }
const withFile = { upload: true, maxBytes: MAX_VIDEO_BYTES } as const

/** A file arrives as chunks, followed by a merge. Exam videos use the paths that end with "1", courses the others. */
export default {
  'POST /PostSharDingTempFileHttp1': endpoint(
    { patyType: optionalText(), saveFilePath: uploadKey, recordingID: optionalText(), ...chunk },
    data(),
    withFile,
  ),
  'POST /MergeChunks1': endpoint({ patyType: optionalText(), saveFilePath: uploadKey, totalChunks }, data()),
  'POST /PostSharDingTempFileHttp': endpoint(
    { filePath: uploadKey, ...chunk, chunkSize: optionalText(), assembleID: optionalText() },
    data(),
    withFile,
  ),
  'POST /MergeChunks': endpoint({ filePath: uploadKey, totalChunks }, data()),
}
