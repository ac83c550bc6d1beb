/*
 * Checks which caught values show their own text: a plain `Error` or bare object with a string
 * message does, while another name, an object as message or null gives the fallback.
 */
import { expect, test } from 'vitest'
import { NetworkFailure } from '@/shell/network'
import { errorText } from './errorText'

test.each([
  [new Error('验证码错误'), '验证码错误'],
  [{ code: 201, message: '请稍后再试' }, '请稍后再试'],
  [new TypeError("Cannot read properties of null (reading 'list')"), '失败'],
  [new DOMException('Permission denied', 'NotAllowedError'), '失败'],
  [new NetworkFailure('request:fail', -1), '失败'],
  [Object.assign(new Error(), { message: { detail: 1 } }), '失败'],
  [null, '失败'],
])('%s is shown as %s', (error, text) => {
  expect(errorText(error, '失败')).toBe(text)
})
