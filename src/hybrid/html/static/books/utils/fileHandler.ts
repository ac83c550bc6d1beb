/*
 * Recognises, reads and describes the files a user picks as books. `handleFileUpload` finds the
 * format, reads the file as a data URL and returns an entry marked as not from the server; the
 * other functions answer single questions about type, size, preview or content. The table of
 * formats feeds the upload, the icons and the MIME checks, so a new format belongs there.
 */
import { readAsDataUrl, withLocalPath } from '@/shell/localFiles'
import { isSupportedFile } from '@/utils/filePickerPlugin'

const bookFormats = [
  { type: 'pdf', mime: 'application/pdf', icon: '📄' },
  { type: 'epub', mime: 'application/epub+zip', icon: '📚' },
  { type: 'txt', mime: 'text/plain', icon: '📝' },
] as const

const bookMimes: string[] = bookFormats.map(({ mime }) => mime)
const wordMimes = ['application/msword', 'application/vnd.openxmlformats-officedocument.wordprocessingml.document']
const sizeUnits = ['Bytes', 'KB', 'MB', 'GB']

/**
 * Replaces whatever went wrong by one message, which `handleFileUpload` logs and puts into its own
 * error.
 */
const failRead = () => Promise.reject(new Error('文件读取失败'))

export const readFileAsDataURL = (file: Blob) => withLocalPath(file, readAsDataUrl).catch(failRead)

export const readFileAsArrayBuffer = (file: Blob) => file.arrayBuffer().catch(failRead)

/**
 * 'a.tar.GZ' gives 'gz'; a name without a dot, or ending in one, gives an empty string.
 */
export const getFileExtension = (name: string) => /\.([^.]*)$/.exec(name)?.[1]!.toLowerCase() ?? ''

/** A PDF is known by its MIME type alone, the other formats also by their name. */
export async function handleFileUpload(file?: File) {
  if (!file) throw new Error('请选择有效的文件')
  const format = bookFormats.find(
    ({ type, mime }) => file.type === mime || (type !== 'pdf' && getFileExtension(file.name) === type),
  )
  if (!format) throw new Error('不支持的文件类型，请上传PDF、EPUB或TXT文件')
  const path = await readFileAsDataURL(file).catch((error: Error) => {
    console.error('处理上传文件失败:', error)
    throw new Error(`处理文件失败: ${error.message}`)
  })
  const now = Date.now()
  return {
    id: String(now),
    name: file.name,
    path,
    type: format.type,
    lastModified: now,
    fileObject: file,
    isServerFile: false,
    serverData: null,
  }
}

export function getFileIconAndClass(type: string) {
  const format = bookFormats.find((format) => format.type === type.toLowerCase())
  return format ? { icon: format.icon, typeClass: `file-type-${format.type}` } : { icon: '📄', typeClass: '' }
}

/**
 * Either sign is enough: a known MIME type or a supported name.
 */
export const validateFileType = (name: string, mime: string) => bookMimes.includes(mime) || isSupportedFile(name)

export function formatFileSize(bytes: number) {
  // Ten binary digits make one unit: 1536 has a logarithm of about 10.58, so it is unit 1 and is
  // written as 1.5 KB. Sizes below 1 are raised to 1 to keep the logarithm from going negative,
  // and sizes past the last unit stay in GB.
  const unit = Math.min(Math.floor(Math.log2(Math.max(bytes, 1)) / 10), sizeUnits.length - 1)
  return `${Number((bytes / 1024 ** unit).toFixed(2))} ${sizeUnits[unit]}`
}

export const isImageFile = (mime: string) => mime.startsWith('image/')

export const isDocumentFile = (mime: string) => [...bookMimes, ...wordMimes].includes(mime)

/**
 * The address keeps the file's data alive until it is passed to `revokeFileUrl`.
 */
export async function generatePreviewUrl(file: Blob) {
  if (!isImageFile(file.type)) throw new Error('不支持此文件类型的预览')
  return URL.createObjectURL(file)
}

export function revokeFileUrl(address: string) {
  if (address.startsWith('blob:')) URL.revokeObjectURL(address)
}

export async function validateFileIntegrity(file: Blob) {
  try {
    // Four bytes are enough for the PDF signature, so a large file is not read whole. Other types
    // just have to be non-empty.
    const start = new TextDecoder().decode(await readFileAsArrayBuffer(file.slice(0, 4)))
    return file.type === 'application/pdf' ? start === '%PDF' : file.size > 0
  } catch (error) {
    console.error('文件完整性验证失败:', error)
    return false
  }
}
