/*
 * Sends a preflight and a login from each origin to a test server, and expects the headers that
 * admit an origin on both replies or on neither.
 */
import { expect, test, vi } from 'vitest'

// Hoisted above the imports, because the origins are read once, when their module loads. The space
// and the final slash must be stripped for both to match.
vi.hoisted(() => (process.env.APP_ORIGINS = 'https://app.school.example, http://localhost:5174/'))

test.each([
  ['https://app.school.example', true],
  ['http://localhost:5174', true],
  ['https://school.example', false],
])('an app at %s may use this server: %s', async (origin, isAdmitted) => {
  const { testServer } = await import('./testServer')
  const { app } = await testServer()
  const asked = { origin, 'access-control-request-method': 'POST', 'access-control-request-headers': 'authorization' }
  const preflight = await app.inject({ method: 'OPTIONS', url: '/user/loginPwd', headers: asked })
  const reply = await app.inject({ method: 'POST', url: '/user/loginPwd', headers: { origin }, payload: {} })
  const admitted = isAdmitted
    ? { 'access-control-allow-origin': origin, 'access-control-allow-credentials': 'true' }
    : expect.not.objectContaining({ 'access-control-allow-origin': expect.anything() })
  // A preflight that the hook does not answer goes on to routing, and ends in 404.
  expect([preflight.statusCode, preflight.headers['access-control-allow-headers']]).toEqual(
    isAdmitted ? [204, 'authorization'] : [404, undefined],
  )
  for (const { headers } of [preflight, reply])
    expect(headers).toEqual(isAdmitted ? expect.objectContaining(admitted) : admitted)
})
