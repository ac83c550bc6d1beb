/*
 * Runs the browser tests on a phone-sized touch screen with a fixed language and time zone, so
 * that dates and texts don't depend on the machine.
 */
import { defineConfig } from '@playwright/test'
import { findBrowser } from './scripts/browser.mjs'

/**
 * The fake media flags supply a camera and microphone and grant access without a prompt.
 * `E2E_WORKERS` replaces the default of 60% of the CPU cores.
 */
export default defineConfig({
  testDir: 'tests',
  globalSetup: './tests/globalSetup.ts',
  fullyParallel: true,
  workers: process.env.E2E_WORKERS ? Number(process.env.E2E_WORKERS) : '60%',
  timeout: 90_000,
  expect: { timeout: 20_000 },
  reporter: [['list']],
  use: {
    viewport: { width: 390, height: 844 },
    actionTimeout: 30_000,
    hasTouch: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    serviceWorkers: 'block',
    screenshot: 'only-on-failure',
    launchOptions: {
      executablePath: findBrowser(),
      args: [
        '--autoplay-policy=no-user-gesture-required',
        '--use-fake-device-for-media-stream',
        '--use-fake-ui-for-media-stream',
      ],
    },
  },
})
