/*
 * Checks the texts of a user's home and of recommended teachers, above all which value steps in
 * when another is missing or unreadable.
 */
import { expect, test } from 'vitest'
import type { OtherUserSocialInfo } from '@contract/profile'
import { formatAddress, formatTeacherTitle, shareSummaryOf, toProfileView } from './profileView'

const viewOf = (fields: object) => toProfileView({ auserCode: '1', ...fields } as OtherUserSocialInfo)
const fields = JSON.stringify(['美声', '民歌', '合唱'].map((value) => ({ subcategory: { value } })))

// An empty list is still a list and gives an empty title; only unreadable content falls back to
// the profession.
test.each([
  [fields, '美声、民歌、合唱'],
  ['[]', ''],
  ['{broken', '教师'],
  ['', '教师'],
])('the title for the creative content %s is "%s"', (creativeContent, title) => {
  expect(viewOf({ creativeContent, professionOneName: '教师' }).title).toBe(title)
})

// Here the profession comes first, and of three creative fields only two are shown.
test.each([
  [{ professionOneName: '教师', creativeContent: fields }, '教师'],
  [{ creativeContent: fields, ProfessionalTypeName: '声乐' }, '美声、民歌'],
  [{ ProfessionalTypeName: '声乐' }, '声乐'],
  [{}, '未设置职业信息'],
])('the recommended teacher %o is titled %s', (teacher, title) => expect(formatTeacherTitle(teacher)).toBe(title))

// The repeated 北京市 is dropped once and its district kept; elsewhere the district goes.
test.each([
  ['', '未设置地址'],
  ['上海', '上海'],
  ['北京市-北京市-朝阳区', '北京市 朝阳区'],
  ['广西壮族自治区-南宁市-青秀区', '广西壮族 南宁'],
])('the address "%s" shows as %s', (address, shown) => expect(formatAddress(address)).toBe(shown))

test('a home without an introduction is shared with an invitation', () => {
  expect(shareSummaryOf(viewOf({ isSchoolAdminValue: '101' }))).toBe('开启你的艺术冒险之旅')
})
