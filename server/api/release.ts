/*
 * Answers the app's version check with one shared release record, in which Android and iOS have
 * the same entry.
 */
import { open, type Endpoints } from '../kernel/endpoint'
import { shared } from '../kernel/state'

const entry = { edition_number: 100, edition_name: '1.0.0', package_type: 0, edition_silence: 0, describe: '' }

const release = shared('release', () => ({
  code: 200,
  data: { edition_issue: 1, edition_url: '', edition_url_ios: '' },
  android: entry,
  ios: entry,
}))

export default {
  'GET /appStatic/updateVersionTips.json': open(() => release.current),
} satisfies Endpoints
