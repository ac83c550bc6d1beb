/*
 * Tells a file's type from its content; an unrecognised or unreadable file counts as plain bytes.
 */
import { fileTypeFromFile } from 'file-type'

const UNKNOWN = { mime: 'application/octet-stream', ext: 'bin' }

export default async ({ path }: { path: string }) => (await fileTypeFromFile(path).catch(() => undefined)) ?? UNKNOWN
