import { spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { findBrowser } from './browser.mjs'

export const root = fileURLToPath(new URL('..', import.meta.url))

export function run(command, parameters, options = {}) {
  const { status } = spawnSync(command, parameters, {
    cwd: root,
    stdio: 'inherit',
    shell: process.platform === 'win32',
    ...options,
  })
  return status === 0
}

export function runOrExit(command, parameters, options) {
  if (!run(command, parameters, options)) process.exit(1)
}

const changedAt = (path) => (existsSync(`${root}/${path}`) ? statSync(`${root}/${path}`).mtimeMs : 0)

/** Installs the packages when they are missing or older than the lockfile. */
export function installPackages() {
  if (changedAt('node_modules/.package-lock.json') >= changedAt('package-lock.json')) return
  runOrExit('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'])
}

const hasChineseFont = () => spawnSync('fc-list', [':lang=zh', 'family'], { encoding: 'utf8' }).stdout?.trim()

/** Installs Chromium and a Chinese font with apt when run as root; falls back to Playwright's browser. */
export function installBrowser() {
  const wanted = [...(findBrowser() ? [] : ['chromium']), ...(hasChineseFont() ? [] : ['fonts-noto-cjk'])]
  if (!wanted.length) return
  const mayInstall = process.getuid?.() === 0 && run('apt-get', ['--version'], { stdio: 'ignore' })
  const environment = { env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } }
  const isInstalled =
    mayInstall &&
    run('apt-get', ['update', '-q'], environment) &&
    run('apt-get', ['install', '-y', '-q', '--no-install-recommends', ...wanted], environment)
  if (!isInstalled && !findBrowser()) runOrExit('npx', ['playwright', 'install', 'chromium'])
}
