import { data, endpoint, publicFile } from '../endpoint'
import { oneOf, optionalText, text } from '../fields'

export default {
  /** Stands in for the desktop client: shows a new code, or with `uuid` what became of one. */
  'GET /desktopLogin': publicFile({ uuid: optionalText() }),
  /** `status` 1 scanned, 2 confirmed. */
  'POST /user/updateLoginUdid': endpoint({ uuid: text(), status: oneOf('1', '2') }, data()),
}
