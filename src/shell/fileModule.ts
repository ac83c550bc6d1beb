import { platform } from './device'
import { localFile, localPath, namedPath, releasePath } from './localFiles'
import { pickFiles } from './media'
import { native } from './native'

export const PICK_CANCELLED = '用户取消了文件选择'

export interface PickerConfig {
  title: string
  /** iOS: the system's type identifiers. */
  allowedTypes?: string[]
  /** Android. */
  mimeType?: string
  copyToApp?: boolean
}

export interface PickedEntry {
  path?: string
  name?: string
  size?: number
}

/** iOS answers with `success` and `files` or `paths`, Android with `code`, `path` and `absolutePath`. */
export interface PickerReply {
  message?: string
  success?: boolean
  files?: PickedEntry[]
  paths?: string[]
  code?: number
  path?: string
  absolutePath?: string
}

const extensionsOfTypes: Record<string, string> = {
  'com.adobe.pdf': '.pdf',
  'public.text': '.txt',
  'org.idpf.epub-container': '.epub',
}

/** The phone's file module, played by a file input. */
const fileModule = {
  async openFilePicker({ allowedTypes, mimeType = '' }: PickerConfig): Promise<PickerReply> {
    const [file] = await pickFiles({ accept: allowedTypes?.map((type) => extensionsOfTypes[type]).join() ?? mimeType })
    if (!file) return { message: PICK_CANCELLED, ...(platform === 'ios' ? { success: false } : { code: 1 }) }
    const { name, size } = file
    const path = namedPath(await localFile(file.path), name)
    releasePath(file.path)
    return platform === 'ios'
      ? { success: true, files: [{ path, name, size }], paths: [path] }
      : { code: 0, path, absolutePath: path }
  },
  deleteTempFile: ({ filePath }: { filePath: string }) => releasePath(filePath),
  deleteFileJSON: ({ path }: { path: string }) => releasePath(path.replace(/^file:\/\//, '')),

  sayHi: async (text: string) => ({ re: `插件已收到：${text}` }),
  /** Despite its name it cuts a clip. */
  async getVideoFrame(path: string, start: number, end: number) {
    const { convertVideo } = await import('./videoFiles')
    return { path: localPath(await convertVideo(path, { trim: { start, end } })) }
  },
  async extractVideoFrame(path: string, time: number) {
    const { getVideoFrames } = await import('./videoFiles')
    return { imagePath: (await getVideoFrames(path, [time]))[0]! }
  },
}

/** Undefined on a phone that lacks the module. */
export const requireFileModule = () => (native.hasFileModule() ? fileModule : undefined)
