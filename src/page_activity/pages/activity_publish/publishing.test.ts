/*
 * Checks the publishing form's refusals and its conversion for sending, then the cutting of an
 * article out of its page. The form tests share one form opened at a fixed moment and override
 * single fields of it. The first message that isn't empty counts as the refusal.
 */
import { expect, it } from 'vitest'
import { articleIn, isArticleAddress, SAMPLE_ADDRESS } from './article'
import { emptyForm, problemsOf, submissionOf, type ActivityForm } from './form'

/**
 * Month 11 is December. From here one more day ends in 2031 and ten minutes less fall on the day
 * before. The form's format drops the 30 seconds, so the default enrollment end already lies in
 * the past.
 */
const opened = new Date(2030, 11, 31, 0, 3, 30).getTime()
const form = emptyForm(opened)

it.each<[Partial<ActivityForm>, string | undefined]>([
  [{}, undefined],
  [{ title: '', coverImg: '' }, '请输入活动标题'],
  [{ coverImg: '' }, '请上传封面图'],
  [{ endTime: form.startTime }, '结束时间必须晚于开始时间'],
  [{ enrollmentEndTime: form.enrollmentEndTime }, '报名截止时间已过，请重新选择'],
  [{ maxEnrollment: '约30' }, '活动人数请填写数字'],
  [{ maxEnrollment: '30人' }, undefined],
])('says of the changes %o: %s', (changes, message) => {
  const texts = { title: ' ', location: '厅', maxEnrollment: '0', organizer: '团', description: '介', content: '详' }
  // An enrollment end at 00:04 is thirty seconds after the opening and just passes.
  const filled = { ...form, ...texts, coverImg: '/a.png', enrollmentEndTime: '2030-12-31 00:04' }
  expect(Object.values(problemsOf({ ...filled, ...changes }, opened)).find(Boolean)).toBe(message)
})

it('reads the typed numbers, and sends a check-in only when it is switched on', () => {
  // The '0' gives way to the fallback of 10 minutes, the empty text to 0 and '米' to 500.
  const typed = { ...form, maxEnrollment: '30人', checkInBeforeStart: '0', checkInAfterStart: '', checkInRadius: '米' }
  expect(submissionOf(typed, false)).toMatchObject({
    categoryId: null,
    maxEnrollment: 30,
    endTime: '2031-01-01 00:03',
    checkInStartTime: '2030-12-30 23:53',
    checkInEndTime: '2030-12-31 00:03',
    checkInRadius: 500,
  })
  const keys = Object.keys(submissionOf({ ...typed, requireCheckIn: false }, false))
  expect(keys.filter((key) => /^checkIn|status/.test(key))).toEqual([])
})

it('cuts an article from its page and keeps three text styles', () => {
  // The paragraph has none of the three kept styles and loses its whole attribute. The other
  // element's styles come out in the order of keptStyle's names, not in the order written here.
  const body =
    '<p style="font-size: 9px"><i style="background-color: red; color: blue; text-align: center"><img data-src="a">'
  expect(articleIn(`头<div id="img-content">${body}<div id="js_tags_preview_toast">尾`)).toBe(
    '<div id="img-content"><p><i style="text-align:center;color:red;"><img src="a">',
  )
  expect(articleIn('<p>别的页面</p>')).toBe('')
  // The article address in the query doesn't count, as only the hosts are compared.
  expect(isArticleAddress(`https://elsewhere.example/?${SAMPLE_ADDRESS}`)).toBe(false)
})
