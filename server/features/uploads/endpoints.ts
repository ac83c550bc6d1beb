import contract from '@contract/uploads'
import { implement, ok, refuse } from '../../kernel/endpoint'
import { keepFile } from '../../kernel/uploads'

const MAX_PICTURE_BYTES = 30 * 1024 ** 2

export default implement(contract, {
  'POST /UploadFile': ({ fields, files: [file], user }) => {
    const isVideo = String(fields.isVideo) === 'true'
    if (!file?.type.startsWith(isVideo ? 'video/' : 'image/'))
      refuse(isVideo ? '请选择视频文件' : '请选择图片文件', 202)
    if (!isVideo && file.size > MAX_PICTURE_BYTES) refuse('图片不能超过30MB', 202)
    return ok(keepFile(file, user.userCode, fields.size))
  },
})
