/*
 * Seed data for accounts at two schools. The entries cover different cases: membership in one
 * school, in both or in none, and an account with a `wechat` value and an empty phone number.
 */
import type { AccountSeed } from '../kernel/accounts'

/**
 * Spread into each membership, so that `isSchoolAdmin` is set for each account and school without
 * changing the shared object.
 */
const conservatory = { schoolID: '1', schoolName: '江城音乐附中' }
const academy = { schoolID: '2', schoolName: '南岸艺术学校' }

/** Everybody's password is `art12345`. Any other phone number registers by SMS code. */
export const seedPassword = 'art12345'

/**
 * Keep each `userCode` distinct, since study books are looked up by it. One account can hold
 * different `isSchoolAdmin` values, here '2' at one school and '5' at the other.
 */
export const seedAccounts: AccountSeed[] = [
  {
    userCode: '100101',
    phoneNumber: '13800000101',
    nickname: '晓棠',
    identity: '101',
    schoolList: [{ ...conservatory, isSchoolAdmin: '101' }],
  },
  {
    userCode: '101001',
    phoneNumber: '13800001001',
    nickname: '林老师',
    identity: '1001',
    isVip: '1',
    schoolList: [
      { ...conservatory, isSchoolAdmin: '2' },
      { ...academy, isSchoolAdmin: '5' },
    ],
  },
  {
    userCode: '100001',
    phoneNumber: '13800000001',
    nickname: '周校长',
    identity: '1',
    schoolList: [{ ...conservatory, isSchoolAdmin: '1' }],
  },
  {
    userCode: '100002',
    phoneNumber: '13800000002',
    nickname: '陈老师',
    identity: '2',
    schoolList: [{ ...conservatory, isSchoolAdmin: '2' }],
  },
  { userCode: '100000', phoneNumber: '13800000000', nickname: '无校生', identity: '101', schoolList: [] },
  {
    userCode: '100103',
    phoneNumber: '',
    nickname: '微信用户',
    identity: '101',
    wechat: 'wx-new',
    schoolList: [{ ...conservatory, isSchoolAdmin: '101' }],
  },
]
