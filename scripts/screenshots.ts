/** Takes the README's picture: six screens of the built app on the demo data. */
import type { Page } from '@playwright/test'
import { button, openAs, top } from '../tests/app'
import { withApp } from './bench/support/app'
import { buildIfChanged, installBrowser, root } from './setup.mjs'

/**
 * `route` is what follows "#/" in the address; `prepare` brings the opened page to the state to be
 * pictured.
 */
interface Screen {
  caption: string
  user: string
  route: string
  prepare?: (page: Page) => Promise<unknown>
}

const [STUDENT, TEACHER] = ['100101', '101001']
/** For entrances and charts to come to rest. */
const SETTLING_TIME = 2500

const screens: Screen[] = [
  { caption: 'Courses and tools', user: STUDENT, route: 'pages/recommend/recommend' },
  { caption: 'Practice', user: TEACHER, route: 'pages/study/study' },
  {
    caption: 'Exams on video',
    user: STUDENT,
    route: 'page_question/pages/examDetails/examDetails?examId=2094&studentUserCode=100101',
    prepare: (page) => page.getByText('内容及评价').click(),
  },
  {
    caption: 'Duels',
    user: STUDENT,
    route: 'page_geme/pages/page_geme',
    // The picture should show a running duel, so this waits up to a minute for the counter of the
    // first of ten questions.
    async prepare(page) {
      await button(page, '开始挑战').click()
      await page.getByText('1/10').waitFor({ timeout: 60_000 })
    },
  },
  { caption: 'Posts', user: STUDENT, route: 'pages/explore/explore' },
  { caption: 'For creators', user: TEACHER, route: 'pages/teacherChechIn/teacherChechIn' },
]

/**
 * Every second figure sits 48px lower. `max-content` lets the row grow wider than the phone's
 * screen instead of squeezing the pictures.
 */
const style = `
  main { padding: 64px 56px 44px; width: max-content; display: flex; gap: 36px;
    background: linear-gradient(110deg, #fdeceb, #f4f1ff 55%, #e8f0ff) }
  figure { margin: 0; text-align: center; font: 600 32px 'Noto Sans CJK SC', system-ui; color: #20242e }
  figure:nth-of-type(even) { margin-top: 48px }
  img { display: block; margin-bottom: 28px; border: 8px solid #20242e; border-radius: 40px;
    box-shadow: 0 16px 40px #20242e2e }`

// The browser and the build must be ready before withApp opens phones on the app.
installBrowser()
buildIfChanged()
await withApp(async ({ backend, openPhone }) => {
  const figures = []
  // Screens are taken one after another, each on a phone of its own and signed in as its own user,
  // so the figures keep the order of `screens`.
  for (const { caption, user, route, prepare } of screens) {
    const { page } = await openPhone()
    await openAs(page, backend, user, `/#/${route}`)
    await top(page).waitFor()
    await prepare?.(page)
    // Passes at once if nothing is marked busy. The fixed wait comes after it, since entrances and
    // charts may start only when the data is there.
    await top(page).locator('[aria-busy=true]').first().waitFor({ state: 'hidden' })
    await page.waitForTimeout(SETTLING_TIME)
    const picture = (await page.screenshot()).toString('base64')
    // The pictures are embedded as data URLs, so the final page needs no files or server.
    figures.push(`<figure><img src="data:image/png;base64,${picture}">${caption}</figure>`)
    await page.close()
  }

  const { page } = await openPhone()
  await page.setContent(`<!doctype html><style>${style}</style><main>${figures.join('')}</main>`)
  // Capturing the element rather than the page takes in the whole row, beyond the phone's
  // viewport.
  await page.locator('main').screenshot({ path: `${root}/docs/screens.jpg`, quality: 82 })
})
