import { spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { cpSync, existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { join } from 'node:path'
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

/** Only as root, and only where there is apt. */
function installWithApt(packages) {
  const environment = { env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } }
  return (
    process.getuid?.() === 0 &&
    run('apt-get', ['--version'], { stdio: 'ignore' }) &&
    run('apt-get', ['update', '-q'], environment) &&
    run('apt-get', ['install', '-y', '-q', '--no-install-recommends', ...packages], environment)
  )
}

/** SQLite is compiled where no binary can be fetched: with this Node's own headers, which then can't be fetched either. */
function runNpm(...parameters) {
  const nodeFolder = join(process.execPath, '../..')
  const headers = existsSync(`${nodeFolder}/include/node/node.h`) && { npm_config_nodedir: nodeFolder }
  const attempt = () =>
    run('npm', [...parameters, '--loglevel=error'], { env: { JOBS: 'max', ...headers, ...process.env } })
  const hasCompiler = () => ['g++', 'make', 'python3'].every((tool) => run(tool, ['--version'], { stdio: 'ignore' }))
  if (!attempt() && (hasCompiler() || !installWithApt(['g++', 'make', 'python3']) || !attempt())) process.exit(1)
}

const canOpenDatabase = () =>
  run(process.execPath, ['-e', "require('better-sqlite3')()"], { stdio: 'ignore', shell: false })

/** Installs the packages when they are missing or older than the lockfile, and SQLite anew for another Node. */
export function installPackages() {
  if (changedAt('node_modules/.package-lock.json') < changedAt('package-lock.json')) {
    console.log('正在安装依赖，第一次需要几分钟…')
    runNpm('ci', '--include=dev', '--no-audit', '--no-fund')
  }
  if (!canOpenDatabase()) runNpm('rebuild', 'better-sqlite3', '--ignore-scripts=false')
}

/** A hash of every file and setting that the app is built from. */
function sourcesHash() {
  const folders = ['src', 'contract', 'scripts']
  const files = [
    ...readdirSync(root).filter((name) => /^\.env|\.(ts|json)$/.test(name)),
    ...folders.flatMap((folder) =>
      readdirSync(join(root, folder), { recursive: true }).map((name) => join(folder, name)),
    ),
  ]
  const settings = Object.entries(process.env).filter(([name]) => name.startsWith('VITE_') || name === 'NODE_ENV')
  const hash = createHash('sha256').update(JSON.stringify(settings.sort()))
  for (const file of files.filter((name) => !/\.(d|test)\.ts$/.test(name)).sort()) {
    if (statSync(join(root, file)).isFile()) hash.update(file).update(readFileSync(join(root, file)))
  }
  return hash.digest('hex')
}

const stamp = join(root, 'dist/.sources')
const isBuiltFrom = (hash) => existsSync(stamp) && readFileSync(stamp, 'utf8') === hash

/** Builds the app if it changed, then does the work, with no other build meanwhile. A crash frees the lock too. */
function withCurrentBuild(work = () => {}) {
  const Database = createRequire(import.meta.url)('better-sqlite3')
  const lock = new Database(join(root, 'node_modules/.build-lock'), { timeout: 600_000 })
  lock.exec('pragma journal_mode = memory; begin exclusive')
  const hash = sourcesHash()
  if (!isBuiltFrom(hash)) {
    runOrExit('npx', ['vite', 'build', '--logLevel', 'warn'])
    writeFileSync(stamp, hash)
  }
  work()
  lock.close()
}

/** Builds the app unless dist/ was built from the same sources. Any other build removes the stamp. */
export function buildIfChanged() {
  if (!isBuiltFrom(sourcesHash())) withCurrentBuild()
}

/** For whoever needs the files for long: the next build empties dist/. */
export const copyCurrentBuild = (folder) =>
  withCurrentBuild(() => cpSync(join(root, 'dist'), folder, { recursive: true }))

export const soundFont = '/usr/share/sounds/sf2/FluidR3_GM.sf2'

/** Installs FluidSynth and its General MIDI font with apt when run as root; yields whether they are there. */
export const installSynthesiser = () =>
  (existsSync(soundFont) && run('fluidsynth', ['--version'], { stdio: 'ignore' })) ||
  installWithApt(['fluidsynth', 'fluid-soundfont-gm'])

const hasFont = (pattern) => spawnSync('fc-list', [pattern, 'family'], { encoding: 'utf8' }).stdout?.trim()

/** Installs Chromium and Chinese and emoji fonts with apt when run as root; falls back to Playwright's browser. */
export function installBrowser() {
  const wanted = [
    !findBrowser() && 'chromium-headless-shell',
    !hasFont(':lang=zh') && 'fonts-noto-cjk',
    !hasFont(':color=true') && 'fonts-noto-color-emoji',
  ].filter(Boolean)
  if (wanted.length && !installWithApt(wanted) && !findBrowser())
    runOrExit('npx', ['playwright', 'install', 'chromium'])
}
