/**
 * Holds the fixed people of the seeds and tests: accounts to sign in with, and further students
 * and teachers generated from lists of names. Tests refer to the exported codes, so a changed code
 * changes whom they act for.
 */
export const publishedPassword = 'art12345'

/**
 * An empty SEED_PASSWORD counts as unset, because of the || operator.
 */
export const seedPassword = process.env.SEED_PASSWORD || publishedPassword

export const STUDENT = '100101'
export const TEACHER = '101001'
export const PRINCIPAL = '100001'
export const SCHOOL_TEACHER = '100002'
export const SECOND_SCHOOL_TEACHER = '100003'

/** The accounts to sign in with. Any other phone number registers by SMS code. */
export const demoAccounts = [
  { userCode: STUDENT, phoneNumber: '13800000101', nickname: '晓棠', identity: '101' },
  { userCode: TEACHER, phoneNumber: '13800001001', nickname: '林老师', identity: '1001', isVip: '1' },
  { userCode: PRINCIPAL, phoneNumber: '13800000001', nickname: '周校长', identity: '1' },
  { userCode: SCHOOL_TEACHER, phoneNumber: '13800000002', nickname: '陈老师', identity: '2' },
  { userCode: SECOND_SCHOOL_TEACHER, phoneNumber: '13800000003', nickname: '吴老师', identity: '2' },
  { userCode: '100000', phoneNumber: '13800000000', nickname: '无校生', identity: '101' },
  { userCode: '100103', phoneNumber: '', nickname: '微信用户', identity: '101', wechat: 'wx-new' },
]

/**
 * Codes follow the place in the list: with 100201 as the first, the second name gets 100202 and
 * the phone number 13700100202. A name inserted in the middle shifts the codes of those after it.
 */
const people = (firstCode: number, identity: string, nicknames: string[]) =>
  nicknames.map((nickname, place) => ({
    userCode: String(firstCode + place),
    phoneNumber: `13700${firstCode + place}`,
    nickname,
    identity,
  }))

/** The people whom the demo accounts meet in the seeds: authors, fans, opponents, fellow examinees. */
export const otherStudents = people(100201, '101', [
  '苏念',
  '阿澈',
  '顾小满',
  '江一帆',
  '唐果果',
  '陆星野',
  '温以宁',
  '何知夏',
])
export const otherTeachers = people(101002, '1001', ['沈清和', '许墨白', '叶蓁蓁', '方鹤鸣', '宋雨桐', '程远山'])
