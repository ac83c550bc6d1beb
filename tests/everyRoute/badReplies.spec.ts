/*
 * Reloads pages while their replies are damaged and collects what goes wrong on screen. Each
 * generated test first opens its page normally to learn whether it asks the server for anything,
 * then loads it once per damage, and last with replies that never come. `replies` is the shared
 * state: the test swaps its damage and reads back the paths requested. The tests at the end cover
 * single failures and the recovery from them.
 */
import type { Page } from '@playwright/test'
import { ask, expect, openAs, test, top } from '../app'
import { injectedMarkup, isBlank, leakedValues, sidewaysOverflow } from './checks'
import { interceptReplies, oddContents, refusals, wrongShapes, type Damage } from './damages'
import { quietPages } from './quietPages'
import { addressOf, openVisit, visits, watchLoading } from './routes'

test.use({ reducedMotion: 'reduce', actionTimeout: 10_000 })

/** One page for each way of loading; these must also offer a retry. `ALL_ROUTES=1` tries every damage on every page. */
const samples = [
  'pages/study/study',
  'page_question/pages/questionPopup/questionPopup',
  'page_question/pages/specialized/specialized',
  'page_question/pages/allCollect/allCollect',
]

/** On any page the session polls the notices, brings the list of blocked people and asks for the profile once. */
function asksForItself(paths: string[]) {
  const asked = paths.filter((path) => path !== '/queryAllMsgCount' && path !== '/user/updateBlockedUsers')
  // A lone profile request belongs to the session and gives false; a second one, or any other
  // path, means that the page itself asked.
  return asked.length > 1 || asked.some((path) => !path.endsWith('/getUserSocialInfo'))
}

const damages = process.env.ALL_ROUTES ? { ...refusals, ...wrongShapes, ...oddContents } : wrongShapes

/**
 * Returns a list of descriptions, so an empty array means that nothing was found and a failing
 * test names each fault.
 */
async function faultsOnScreen(page: Page, damageName: string) {
  // Figures of sixteen digits may be cut off.
  const overflow = damageName !== 'huge numbers' && (await sidewaysOverflow(page))
  return [
    ...((await isBlank(page)) ? ['blank'] : []),
    ...(overflow ? [`${overflow} px too wide`] : []),
    ...(await leakedValues(page)),
    ...(await injectedMarkup(page)),
  ]
}

for (const visit of visits.filter(({ route }) => process.env.ALL_ROUTES || samples.includes(route))) {
  test(`${visit.title} survives bad replies`, async ({ page, backend }) => {
    test.slow()
    // Runs before the scripts of the page on each load, so nothing cached from an earlier reply
    // can hide the damage. The comparison restricts it to the top window, as init scripts also run
    // in frames.
    await page.addInitScript(() => window === parent && localStorage.clear())
    const replies = await interceptReplies(page)
    const untilLoaded = watchLoading(page)
    await openVisit(page, backend, visit)
    // Has to come after the visit, which fills `replies.paths`.
    test.skip(!asksForItself(replies.paths), 'The page asks the server nothing')

    const uncaught: string[] = []
    // Attached after the undamaged visit, so the errors collected belong to the damaged loads.
    page.on('pageerror', (error) => uncaught.push(String(error.stack)))
    // Changes the object that the interception holds, before navigating. The name in the query
    // forces a real reload; an address that differed only in its hash would keep the document.
    async function reloadWith(name: string, damage: Damage) {
      Object.assign(replies, { paths: [], damage })
      await page.goto(`/?with=${encodeURIComponent(name)}${addressOf(visit)}`)
    }

    for (const [name, damage] of Object.entries(damages)) {
      await reloadWith(name, damage)
      // The second callback handles only a load that never ends; an error inside `faultsOnScreen`
      // still fails the test.
      const faults = await untilLoaded().then(
        () => faultsOnScreen(page, name),
        () => ['never stops loading'],
      )
      // `splice(0)` empties the list as it reads it, so errors are charged to the damage that
      // caused them. The soft assertion lets the remaining damages run.
      expect.soft([...faults, ...uncaught.splice(0)], name).toEqual([])
      if (samples.includes(visit.route) && !(name in oddContents))
        await expect.soft(top(page).getByRole('button', { name: '重试' }).first(), name).toBeVisible()
    }

    if (quietPages.includes(visit.route)) return
    // The promise never settles, so the page has to keep showing some sign of loading.
    await reloadWith('no reply', () => new Promise(() => {}))
    await expect.poll(() => replies.paths).not.toEqual([])
    await page.waitForLoadState('networkidle')
    await expect(page.locator('.skeleton, [aria-busy=true], [role=progressbar], .animate-spin').first()).toBeAttached()
  })
}

test('an error while rendering ends in a failure whose retry brings the page back', async ({ page, backend }) => {
  // The reply has the right outline, but its numeric `creatTime` breaks the rendering. The retry
  // then gets the real list.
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
  // 25 entries exceed the 20 rows of the first page, so a second page is left to load.
  for (const recordID of ids.slice(0, 25)) {
    await ask(page, '/questionInfoController/SetCollectionLevel', { recordID, collectionLevel: '1' })
  }
  await top(page).getByRole('button', { name: '所有收藏' }).click()
  // The retry button sits among the cards and would otherwise be counted as a row.
  const rows = top(page).locator('.cards').getByRole('button').filter({ hasNotText: '重试' })
  await expect(rows).toHaveCount(20)
  // Set after the first 20 rows are there, so it hits the second page.
  await backend.fault(path, { body: { code: 500 } })
  await rows.last().hover()
  await expect(top(page).getByRole('alert')).toBeVisible()
  // The first page and the failed second one: the list has not repeated the request by itself.
  expect(await backend.requests(path)).toHaveLength(2)

  await expect
    .poll(async () => {
      // Scrolls anew on each poll, since the scrolling itself must trigger the load.
      await page.mouse.wheel(0, 40)
      return rows.count()
    })
    .toBeGreaterThan(20)
})

test('a reply with another post than the one that was opened offers a retry', async ({ page, backend }) => {
  // The id differs from the 1 in the address below; the retry then receives the real post.
  const data = { PublishEntityList: [{ id: 7_000_000, content: '另一篇' }], TotalRows: 1 }
  await backend.fault('/Publish/ListPublish', { body: { code: 200, data } })
  await openAs(page, backend, '100101', '/#/pages/explore/detail?id=1')
  await top(page).getByRole('button', { name: '重试' }).click()
  await expect(top(page).getByRole('tab', { name: /^评论/ })).toBeVisible()
})
