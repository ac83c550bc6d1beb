/*
 * Validates a name and an ID number against ordered rules, and masks an ID number for display.
 */
import { isIdentityNumber } from '@/utils/contact'

type Rule = [isRight: (text: string) => boolean, problem: string]

/**
 * The order decides the message: an empty name also breaks the later rules on script and length,
 * but is reported as missing because that rule comes first.
 */
const rules: Record<'name' | 'idCardNub', Rule[]> = {
  name: [
    [(name) => name !== '', '请填写姓名'],
    [(name) => /^[\p{Script=Han}·]+$/u.test(name), '姓名必须为中文'],
    [(name) => name.length >= 2, '不低于2个字符'],
    [(name) => name.length <= 16, '姓名文字过长'],
  ],
  idCardNub: [
    [(number) => number !== '', '身份证不能为空'],
    [isIdentityNumber, '身份证号码格式不正确'],
  ],
}

/** The field's first validation error, if any. */
export const validateField = (field: keyof typeof rules, text: string) =>
  rules[field].find(([isRight]) => !isRight(text))?.[1]

/** The first six and last four characters. */
export const maskIdentityNumber = (number: string) => number.replace(/^(.{6})\d+(.{4})$/, '$1********$2')
