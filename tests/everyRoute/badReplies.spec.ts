import type { Page } from '@playwright/test'
import { expect, test } from '../app'
import { isBlank, leakedValues } from './checks'
import { openVisit, visits } from './routes'

const isRecord = (value: unknown): value is object => typeof value === 'object' && value !== null && !Array.isArray(value)
const mapFields = (record: object, change: (value: unknown) => unknown) =>
  Object.fromEntries(Object.entries(record).map(([name, value]) => [name, change(value)]))

function nullFields(data: unknown): unknown {
  if (Array.isArray(data)) return data.map(nullFields)
  return isRecord(data) ? mapFields(data, () => null) : null
}

const damages: Record<string, (data: unknown) => unknown> = {
  'null data': () => null,
  'null fields': nullFields,
  'a list for a record': (data) => (Array.isArray(data) ? {} : []),
}

const damageReplies = (page: Page, damage: (data: unknown) => unknown) =>
  page.route(
    ({ pathname }) => !/\.\w+$|^\/$/.test(pathname),
    async (route) => {
      const response = await route.fetch()
      const body = await response.json().catch(() => undefined)
      await route.fulfill(body?.code === 200 ? { response, json: { ...body, data: damage(body.data) } } : { response })
    },
  )

test.use({ reducedMotion: 'reduce', actionTimeout: 10_000, serviceWorkers: 'block' })
test.afterEach(({ page }) => page.unrouteAll({ behavior: 'ignoreErrors' }))

for (const visit of visits) {
  for (const [name, damage] of Object.entries(damages)) {
    test(`${visit.title} survives ${name}`, async ({ page, backend }) => {
      await damageReplies(page, damage)
      await openVisit(page, backend, visit)
      console.log('@@', visit.title, name, await page.locator('[data-failed]').count(), (await page.locator('body').innerText()).replace(/\s+/g, ' ').slice(0, 170))
      expect({ isBlank: await isBlank(page), leaked: await leakedValues(page) }).toEqual({ isBlank: false, leaked: [] })
    })
  }
}
