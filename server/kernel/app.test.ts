/*
 * Checks over the static route that a sound file can be had whole or by byte range.
 */
import { expect, test } from 'vitest'
import { testServer } from './testServer'

test('a sound comes whole or in the piece asked for', async () => {
  const { app } = await testServer()
  const ask = (range?: string) =>
    app.inject({ url: '/static/question/standardAudio.mp3', headers: range ? { range } : {} })
  const whole = await ask()
  const size = whole.rawPayload.length
  expect(whole.statusCode).toBe(200)

  // Both ends of a range are included, so this asks for 100 bytes, while the end of subarray is
  // exclusive.
  const piece = await ask('bytes=100-199')
  expect([piece.statusCode, piece.headers['content-range']]).toEqual([206, `bytes 100-199/${size}`])
  expect(piece.rawPayload.equals(whole.rawPayload.subarray(100, 200))).toBe(true)
  expect((await ask(`bytes=${size - 10}-`)).rawPayload).toHaveLength(10)
  // The last byte is at size - 1, so this range starts past the end.
  expect((await ask(`bytes=${size}-`)).statusCode).toBe(416)
})
