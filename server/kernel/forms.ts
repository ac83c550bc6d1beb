import type { FastifyRequest } from 'fastify'
import { Refusal, refuse, tooLarge, type ReceivedFile } from './endpoint'
import { receiveFile } from './uploads'

const MAX_PARTS = 64
/** Of all text fields together, which are held in memory. */
const MAX_TEXT_BYTES = 1024 * 1024

/**
 * Yields a multipart form's fields. Its files are added to `files` one by one, so that a failure can clean them up;
 * without `files` they are skipped.
 */
export async function readForm(request: FastifyRequest, maxBytes: number, sender: string, files?: ReceivedFile[]) {
  const { raw, headers } = request
  if (Number(headers['content-length']) > maxBytes) tooLarge()

  const fields = new Map<string, unknown>()
  let [bytes, textBytes] = [0, 0]
  // A body need not announce its length. An error on the request makes the parser give up its open file.
  function countBytes(chunk: Buffer) {
    bytes += chunk.length
    if (bytes > maxBytes) raw.off('data', countBytes).emit('error', new RangeError('too large'))
  }

  try {
    const parts = request.parts({ limits: { fileSize: maxBytes, parts: MAX_PARTS, fieldSize: MAX_TEXT_BYTES + 1 } })
    raw.on('data', countBytes)
    for await (const part of parts) {
      if (part.type === 'field') {
        textBytes += Buffer.byteLength(JSON.stringify(part.value))
        fields.set(part.fieldname, textBytes > MAX_TEXT_BYTES ? tooLarge() : part.value)
      } else if (files) files.push(await receiveFile(sender, part.file, part.filename, part.fieldname))
      else part.file.resume()
    }
  } catch (error) {
    if (error instanceof Refusal) throw error
    const { code, syscall } = error as NodeJS.ErrnoException
    if (syscall !== undefined && code !== 'ECONNRESET') throw error
    if (bytes > maxBytes || textBytes > MAX_TEXT_BYTES) tooLarge()
    refuse('请求内容无法读取', 400)
  } finally {
    // A browser reads no answer before it has sent everything.
    raw.off('data', countBytes).unpipe().resume()
  }
  return Object.fromEntries(fields)
}
