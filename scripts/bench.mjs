import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { gzipSync } from 'node:zlib'
import { findBrowser } from './browser.mjs'
import { installBrowser, installPackages, runOrExit, root } from './setup.mjs'

installPackages()
installBrowser()
runOrExit('npx', ['vite', 'build', '--logLevel', 'warn'])
const { chromium } = await import('@playwright/test')

const server = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], {
  cwd: root,
  env: { ...process.env, PORT: '0', TEST_CONTROLS: '1' },
  stdio: ['ignore', 'pipe', 'inherit'],
})
const [firstOutput] = await once(server.stdout, 'data')
const url = String(firstOutput).match(/http:\S+:\d+/)[0]
/** JIT-compiled code would count as heap growth, so the optimising compilers are turned off. */
const noJitFlags = '--js-flags=--no-opt --no-maglev --no-sparkplug'
const browser = await chromium.launch({ executablePath: findBrowser(), args: [noJitFlags] })

const report = (name, value) => console.log(`${name.padEnd(44)}${value}`)
const median = (values) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)]

async function openPhone(stored) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  const page = await context.newPage()
  await page.addInitScript(
    (values) => {
      for (const [key, value] of Object.entries(values)) localStorage.setItem(key, JSON.stringify(value))
    },
    { first_flag: true, ...stored },
  )
  return page
}

async function measureFirstScreen() {
  const page = await openPhone()
  const files = []
  page.on('response', (response) => files.push(response))
  await page.goto(url)
  await page.getByPlaceholder('请输入手机号码').waitFor()
  const loaded = [...files]
  let script = 0
  let all = 0
  for (const response of loaded) {
    const body = await response.body().catch(() => Buffer.alloc(0))
    const size = gzipSync(body).length
    all += size
    if (response.url().endsWith('.js')) script += size
  }
  report('first screen, compressed script', `${(script / 1024).toFixed(1)} KB`)
  report('first screen, compressed in all', `${(all / 1024).toFixed(1)} KB`)
  await page.context().close()
}

async function signIn() {
  const reply = await fetch(`${url}/user/loginPwd`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ userCode: '100101', password: 'art12345' }),
  })
  const { token, data } = await reply.json()
  return { Authorization: token, token, loginIput: data.userCode, userInfo: data, selectSchool: data.schoolList[0] }
}

const pages = ['page_homepage/pages/about/about', 'page_homepage/pages/setting/setting', 'page_tools/pages/chord/chord']

async function measurePages() {
  const page = await openPhone(await signIn())
  await page.goto(url)
  await page.locator('[data-page="pages/recommend/recommend"]').waitFor()
  const browserSession = await page.context().newCDPSession(page)
  const times = []

  const heap = async () => {
    await browserSession.send('HeapProfiler.collectGarbage')
    return (await browserSession.send('Runtime.getHeapUsage')).usedSize
  }
  const rounds = (count) =>
    page.evaluate(
      async ([routes, total]) => {
        const until = async (test) => {
          while (!test()) await new Promise(requestAnimationFrame)
        }
        const took = []
        for (let done = 0; done < total; done += 1) {
          const route = routes[done % routes.length]
          const start = performance.now()
          location.hash = `#/${route}`
          await until(() => document.querySelector(`[data-page="${route}"] .page-body > :not([aria-busy])`))
          took.push(performance.now() - start)
          history.back()
          await until(() => !document.querySelector(`[data-page="${route}"]`))
        }
        return took
      },
      [pages, count],
    )

  times.push(...(await rounds(20)))
  const early = await heap()
  times.push(...(await rounds(180)))
  const late = await heap()
  report('opening a page, median', `${median(times).toFixed(1)} ms`)
  report('heap after 20 rounds of open and back', `${(early / 2 ** 20).toFixed(2)} MB`)
  report('heap after 200 rounds', `${(late / 2 ** 20).toFixed(2)} MB (${((late / early - 1) * 100).toFixed(1)} %)`)
}

await measureFirstScreen()
await measurePages()
await browser.close()
server.kill()
runOrExit('npx', ['tsx', 'scripts/bench-music.ts'])
