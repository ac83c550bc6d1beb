/*
 * Opens the pages of the school tests as three accounts. Some of these pages read what an earlier
 * page stored, so their visits fill the storage through `before`.
 */
import type { Page } from '@playwright/test'
import type { Visits } from '../routes'

const [admin, teacher] = ['100001', '100002']

/**
 * Makes a `before` step. The values are handed over as an argument, because the inner function
 * runs in the browser and can't see this scope. It runs ahead of the page's own scripts, at each
 * load.
 */
const storing = (values: object) => (_backend: unknown, page: Page) =>
  page.addInitScript((stored) => {
    for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, JSON.stringify(value))
  }, values)

const openedTest = storing({ kaochangid: 1, kaochangInfo: { ID: 1, professionOneID: 1, testTimeStatus: '1' } })
/**
 * Two examinees share a name, and the third name has a percent sign.
 */
const examinees = ['张三', '张三', '100%'].map((testStudentName) => ({ testStudentName, testStudentSex: '女' }))

export default {
  'pages/examination/examination': [{}, { user: teacher }],
  'pages/examination/examinationGo': { user: admin },
  'pages/examination/examinationGoList': [{}, { user: admin, before: openedTest }],
  'pages/examination/examinationList': { user: teacher, before: storing({ exaUrlKey: 1 }) },
  'pages/examination/viewStudentList': { user: admin, query: { data: JSON.stringify(examinees), repeat: '[]' } },
  'pages/home/schoolAdd/schoolAdd': { user: admin },
  'page_newExamination/pages/new': { user: admin },
} satisfies Visits
