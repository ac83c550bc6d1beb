/*
 * Logs in ten times so that the reply of /test/requests outgrows the 1024 characters demanded
 * below, then fetches the start page, its entry script and that reply with brotli as the accepted
 * encoding.
 */
import { expect, test } from './app'

test('the files of the app and large replies travel compressed', async ({ request, backend }) => {
  for (let count = 0; count < 10; count += 1)
    await backend.post('/user/loginPwd', { userCode: '100101', password: 'art12345' })
  const html = await (await request.get('/')).text()
  const entry = html.match(/type="module".*? src="(.+?)"/)![1]!
  for (const path of ['/', entry, '/test/requests?path=/user/loginPwd']) {
    const reply = await request.get(path, { headers: { 'accept-encoding': 'br' } })
    expect(reply.headers()['content-encoding'], path).toBe('br')
    expect((await reply.text()).length, path).toBeGreaterThan(1024)
  }
})
