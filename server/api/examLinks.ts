import { ok, type Endpoints } from '../kernel/endpoint'
import { perUser } from '../kernel/state'

/** A user's part in the exams that shared links open: 1 examinee, 2 judge. */
const examRole = perUser('certifiedType', () => 1)

export default {
  'POST /artExaminationController/GetCertifiedType': ({ user }) => ok(examRole.of(user.userCode)),
} satisfies Endpoints
