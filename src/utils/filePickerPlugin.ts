/*
 * Opens the phone's file picker and turns its reply into one result shape, a file or a failure
 * text. The module is looked up once at load, and without it a selection resolves to a failure.
 * Otherwise the options pass through `getConfig`, and the reply through `processResult` and
 * `buildFileResult`, which checks path and type.
 */
import { platform } from '@/shell/device'
import { requireFileModule, type PickedEntry, type PickerConfig, type PickerReply } from '@/shell/fileModule'

export interface PickedFile {
  filePath: string
  fileName: string
  /** In bytes; 0 when unknown, which on Android it always is. */
  size: number
}

export type FilePickResult = { success: true; file: PickedFile } | { success: false; message: string }

const plugin = requireFileModule()
if (!plugin) console.error('文件选择插件未安装')

/**
 * `||` rather than `??`, so that an empty message also gets the default text.
 */
const failure = (message?: string): FilePickResult => ({ success: false, message: message || '选择失败' })

/**
 * Without a slash `lastIndexOf` gives -1, so the slice starts at 0 and keeps the whole text.
 */
const getFileName = (path: string) => path.slice(path.lastIndexOf('/') + 1)

export const isSupportedFile = (name: string) => /\.(pdf|epub|txt)$/i.test(name)

function buildFileResult({ path, name, size = 0 }: PickedEntry): FilePickResult {
  if (!path) return failure('无效文件')
  if (!isSupportedFile(getFileName(path))) return failure('不支持的文件类型')
  return { success: true, file: { filePath: path, fileName: name || getFileName(path), size } }
}

/**
 * On iOS `files` wins over `paths`. On Android a non-empty `path` only counts as a sign of
 * success, while the file is taken from `absolutePath`; if that is absent, `buildFileResult`
 * reports an invalid file.
 */
export function processResult(reply: PickerReply, system: string) {
  const { success, files, paths, code, path, absolutePath, message } = reply
  if (system === 'ios') return success ? buildFileResult(files?.[0] ?? { path: paths?.[0] }) : failure(message)
  if (system === 'android') return code === 0 && path ? buildFileResult({ path: absolutePath }) : failure(message)
  return failure('未知平台')
}

/**
 * The platform's fields are spread last, so a caller can change the title but not these.
 */
const getConfig = (options: Partial<PickerConfig>): PickerConfig => ({
  title: '选择文件',
  ...options,
  ...(platform === 'ios'
    ? { allowedTypes: ['com.adobe.pdf', 'public.text', 'org.idpf.epub-container'] }
    : { copyToApp: true, mimeType: '*/*' }),
})

/** Picks book files through the phone's file module, whose replies differ by platform. */
export const filePickerPlugin = {
  isAvailable: () => plugin !== undefined,

  selectSingleFile: async (options: Partial<PickerConfig> = {}) =>
    plugin ? processResult(await plugin.openFilePicker(getConfig(options)), platform) : failure('插件不可用'),

  deleteTempFile(path: string) {
    if (platform === 'ios') plugin?.deleteTempFile({ filePath: path })
    else plugin?.deleteFileJSON({ path: `file://${path}` })
  },
}
