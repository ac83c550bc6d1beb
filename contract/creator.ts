import { data, endpoint } from './endpoint'

export default {
  /** The state of the user's application as a creator: -100 none, -1 refused, 0 under review, 1 accepted. */
  'POST /mangerTool/isUserCertified': endpoint({}, data<number>()),
}
