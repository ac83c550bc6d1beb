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

export function must(command, parameters, options) {
  if (!run(command, parameters, options)) process.exit(1)
}

const changedAt = (path) => (existsSync(`${root}/${path}`) ? statSync(`${root}/${path}`).mtimeMs : 0)

/** Installs the packages when they are missing or older than the list of them. */
export function installPackages() {
  if (changedAt('node_modules/.package-lock.json') >= changedAt('package-lock.json')) return
  must('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'])
}

const hasChineseFont = () => spawnSync('fc-list', [':lang=zh', 'family'], { encoding: 'utf8' }).stdout?.trim()

/** A browser and a Chinese font, from the system's package manager where it may, else the test tool's own browser. */
export function installBrowser() {
  const wanted = [...(findBrowser() ? [] : ['chromium']), ...(hasChineseFont() ? [] : ['fonts-noto-cjk'])]
  if (!wanted.length) return
  const mayInstall = process.getuid?.() === 0 && run('apt-get', ['--version'], { stdio: 'ignore' })
  const environment = { env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } }
  const isInstalled =
    mayInstall &&
    run('apt-get', ['update', '-q'], environment) &&
    run('apt-get', ['install', '-y', '-q', '--no-install-recommends', ...wanted], environment)
  if (!isInstalled && !findBrowser()) must('npx', ['playwright', 'install', 'chromium'])
}
