import { apiBase } from '@/shell/device'
import { withoutUploadHost } from '@/utils/format'

const FILE_BASE: string = import.meta.env.VITE_ACTIVITY_FILE_BASE ?? apiBase

/** The address of a path on the activity file host; empty without a path. */
export const formatImageUrl = (path: string | undefined) => (path ? `${FILE_BASE}${path}` : '')

const PICTURES = /(<img\b[^>]*?\ssrc=")([^"]+)/gi

/** The markup as it is stored: the author's app alone knows the server by its own address. */
export const withPicturePaths = (markup: string) =>
  markup.replace(PICTURES, (_tag, start: string, address: string) => start + withoutUploadHost(address))

/** Stored markup as this phone can show it. */
export const withPictureAddresses = (markup: string) =>
  withPicturePaths(markup).replace(PICTURES, (tag, start: string, address: string) =>
    /^\/(?!\/)/.test(address) ? start + formatImageUrl(address) : tag,
  )
