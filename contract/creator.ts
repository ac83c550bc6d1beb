import { data, endpoint } from './endpoint'

export default {
  /** The state of the user's application as a creator: -100, -1 or 0 until it is accepted, then 1. */
  'POST /mangerTool/isUserCertified': endpoint({}, data<number>()),
}
