/*
 * Checks which addresses webAddress accepts and which user parameters it adds to them, above all
 * where the token may go.
 */
import { expect, it } from 'vitest'
import { setStorage } from '@/shell/storage'
import { $baseURL } from '@/utils/request'
import { webAddress } from './webAddress'

const queryOf = (address: string) => {
  const page = webAddress(address)
  return page && Object.fromEntries(new URL(page).searchParams)
}

it('passes the token only to our own server', () => {
  setStorage('Authorization', 'secret')
  setStorage('userInfo', { userCode: '100101' })
  const now = expect.stringMatching(/^\d{13}$/)
  expect(queryOf(`${$baseURL}/solfeggio/index.html?status=a%26b&token=old`)).toEqual({
    status: 'a&b',
    token: 'secret',
    userCode: '100101',
    now,
  })
  expect(queryOf('https://example.org/?id=1')).toEqual({ id: '1', userCode: '100101', now })
  // $baseURL stands in the query here and before the @ below. The host is example.org both times,
  // so searching the text for $baseURL would not be enough.
  expect(queryOf(`https://example.org/?${$baseURL}/`)).not.toHaveProperty('token')
  expect(queryOf(`${$baseURL}@example.org/`)).not.toHaveProperty('token')
})

it.each(['javascript:alert(1)', 'data:text/html,<p>', 'file:///etc/passwd', '/pages/study/study', '', undefined])(
  'rejects %s',
  (address) => {
    expect(webAddress(address)).toBeUndefined()
  },
)
