import type { Page } from '@playwright/test'
import { ask, expect, openAs, test, top } from '../app'
import { isBlank, leakedValues } from './checks'
import { openVisit, visits } from './routes'

const isRecord = (value: unknown): value is object =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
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

/** One page for each way of loading. `ALL_ROUTES=1` tries every page, where a failure need not be shown. */
const samples = [
  'pages/study/study',
  'page_question/pages/questionPopup/questionPopup',
  'page_question/pages/specialized/specialized',
  'page_question/pages/allCollect/allCollect',
]

for (const visit of visits.filter(({ route }) => process.env.ALL_ROUTES || samples.includes(route))) {
  for (const [name, damage] of Object.entries(damages)) {
    test(`${visit.title} survives ${name}`, async ({ page, backend }) => {
      await damageReplies(page, damage)
      await openVisit(page, backend, visit)
      expect({ isBlank: await isBlank(page), leaked: await leakedValues(page) }).toEqual({ isBlank: false, leaked: [] })
      if (samples.includes(visit.route))
        await expect(top(page).getByRole('button', { name: '重试' }).first()).toBeVisible()
    })
  }
}

test('an error while rendering ends in a failure whose retry brings the page back', async ({ page, backend }) => {
  const data = { list: [{ id: 1, creatTime: 20240101 }], totalRows: 1 }
  await backend.fault('/questionBankController/ListQuestionBank', { body: { code: 200, data } })
  await openAs(page, backend, '100101', '/#/page_tools/pages/solfeggio/solfeggio')
  await expect(top(page).getByRole('alert')).toContainText('页面暂时无法显示')
  await top(page).getByRole('button', { name: '重试' }).click()
  await expect(top(page).getByText(/共 [1-9]\d* 题/)).toBeVisible()
})

test('after a failed page of a list, scrolling on loads it', async ({ page, backend }) => {
  const path = '/questionInfoController/GetCollectionQuestionRecored'
  await openAs(page, backend, '101001', '/#/page_question/pages/collect/collect')
  const ids: number[] = await ask(page, '/questionInfoController/GetNoDoQuestionSort')
  for (const recordID of ids.slice(0, 25)) {
    await ask(page, '/questionInfoController/SetCollectionLevel', { recordID, collectionLevel: '1' })
  }
  await top(page).getByRole('button', { name: '所有收藏' }).click()
  const rows = top(page).locator('.cards').getByRole('button').filter({ hasNotText: '重试' })
  await expect(rows).toHaveCount(20)
  await backend.fault(path, { body: { code: 500 } })
  await rows.last().hover()
  await expect(top(page).getByRole('alert')).toBeVisible()
  expect(await backend.requests(path)).toHaveLength(2)

  await expect
    .poll(async () => {
      await page.mouse.wheel(0, 40)
      return rows.count()
    })
    .toBeGreaterThan(20)
})
