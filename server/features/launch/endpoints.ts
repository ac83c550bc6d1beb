/*
 * Answers the app's update check with a release descriptor held in memory. The handler reads the
 * variable on each request, so a value set by a test shows at once and lasts until a reset
 * restores the default.
 */
import contract, { type UpdateDescriptor } from '@contract/launch'
import { implement } from '../../kernel/endpoint'
import { onReset } from '../../kernel/reset'
import { defineTestSetter } from '../../kernel/testControls'

const entry = { edition_number: 100, edition_name: '1.0.0', package_type: 0, edition_silence: 0, describe: '' }

const published: UpdateDescriptor = {
  code: 200,
  data: { edition_issue: 1, edition_url: '', edition_url_ios: '' },
  android: entry,
  ios: entry,
}

let release = published
onReset(() => (release = published))
defineTestSetter('release', (_userCode, value: UpdateDescriptor) => (release = value))

export default implement(contract, { 'GET /appStatic/updateVersionTips.json': () => release })
