/*
 * Feeds readAnswer the same answer cut into pieces of different sizes.
 */
import { expect, it, vi } from 'vitest'
import { readAnswer } from './answerStream'

async function* inPieces(text: string, size: number) {
  const bytes = new TextEncoder().encode(text)
  for (let at = 0; at < bytes.length; at += size) yield bytes.slice(at, at + size)
}

const lines = [
  '{"message":{"content":"五线谱🎼"}}',
  '{"message":{}}',
  'not JSON',
  '',
  'null',
  '{"response":"有五条线"}',
].join('\n')

// Pieces of up to 3 bytes can't hold the 4-byte 🎼 whole. Only "not JSON" logs an error; the blank
// line and null are passed over.
it.each([1, 2, 3, 7, 1000])('reads an answer that comes %d bytes at a time', async (size) => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  const texts = []
  for await (const text of readAnswer(inPieces(lines, size))) texts.push(text)
  expect(texts).toEqual(['五线谱🎼', '有五条线'])
  expect(console.error).toHaveBeenCalledTimes(1)
})
