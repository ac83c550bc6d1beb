/**
 * Describes the certification forms as plain data: a title, the names of the steps and the rows in
 * the order of the array. Small helpers build the rows, and shared constants keep repeated steps,
 * career rows and placeholders the same across the forms.
 */
interface Row {
  kind: 'input' | 'select' | 'label'
  label: string
  placeholder?: string
}

export interface CertifyLayout {
  title: string
  steps: string[]
  rows: Row[]
}

const ACCOUNT = '请输入您的账号/手机号'
const twoSteps = ['个人信息', '待审核（1~2天）']
const threeSteps = ['个人信息', '工作信息', '待审核（1~2天）']

const input = (label: string, placeholder = '请输入'): Row => ({ kind: 'input', label, placeholder })
const select = (label: string): Row => ({ kind: 'select', label })
const birth: Row = { kind: 'label', label: '出生年月' }
const career = ['工作职称', '专业方向', '从业年限']

/**
 * career.map(select) works because select takes one argument. input also takes a placeholder, and
 * map would pass the index for it, hence the arrow function around it. satisfies checks each
 * layout yet keeps the exact form names as keys.
 */
export const forms = {
  student: {
    title: '专业考试类型',
    steps: twoSteps,
    rows: [
      input('真实姓名'),
      birth,
      input('工作单位'),
      input('工作职位'),
      ...career.map(select),
      input('手机号码', ACCOUNT),
    ],
  },
  teacher: {
    title: '教师信息认证',
    steps: threeSteps,
    rows: [
      input('真实姓名', ACCOUNT),
      birth,
      input('工作职位', ACCOUNT),
      ...career.map(select),
      input('教师资格', '教师资格'),
    ],
  },
  expert: {
    title: '专家信息认证',
    steps: threeSteps,
    rows: [
      input('真实姓名', ACCOUNT),
      ...['工作单位', '', ...career, '手机号码', '手机验证', '教师资格'].map((label) => input(label)),
    ],
  },
  school: {
    title: '我要考试',
    steps: twoSteps,
    rows: [input('单位名称', ACCOUNT), input('办学性质', ACCOUNT), select('办学地址'), select('办学年限')],
  },
} satisfies Record<string, CertifyLayout>
