/*
 * Runs each record through both encoders, so that a row shows where they differ: in how they write
 * a blank, null and a list.
 */
import { expect, test } from 'vitest'
import { buildQueryString, objectToQueryString } from './queryText'

test.each([
  [{ q: '音 乐&a=1', size: 0 }, 'q=%E9%9F%B3+%E4%B9%90%26a%3D1&size=0', 'q=%E9%9F%B3%20%E4%B9%90%26a%3D1&size=0'],
  [{ a: null, b: undefined, c: '', d: false }, 'c=&d=false', 'a=null&c=&d=false'],
  [{ ids: [1, 2] }, 'ids=1%2C2', 'ids=%5B1%2C2%5D'],
  [{}, '', ''],
])('%j is "%s" as a form and "%s" in an address', (record, form, address) => {
  expect(objectToQueryString(record)).toBe(form)
  expect(buildQueryString(record)).toBe(address)
})
