/*
 * Declares the update check at launch, which answers without a session, with one release entry for
 * each phone system.
 */
import { body, endpoint, type Envelope } from './endpoint'

export interface ReleaseEntry {
  edition_number: number | string
  edition_name?: string
  package_type?: number | string
  edition_silence?: number | string
  describe?: string
}

export interface PublishedRelease {
  edition_issue?: number | string
  edition_url?: string
  edition_url_ios?: string
}

/**
 * `ios` and `android` stand beside `data`, hence `body` instead of `data` below.
 */
export interface UpdateDescriptor extends Envelope<PublishedRelease> {
  ios: ReleaseEntry
  android: ReleaseEntry
}

export default {
  'GET /appStatic/updateVersionTips.json': endpoint({}, body<UpdateDescriptor>(), { open: true }),
}
