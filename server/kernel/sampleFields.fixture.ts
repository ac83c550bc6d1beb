/*
 * Builds request fields that a valibot schema accepts, and measures how long a JSON body it can
 * admit. For each entry, `sample` gathers guesses and takes the first that `v.is` accepts;
 * `ownValues` calls it back for nested objects and arrays, so the two recurse together.
 * `longestBody` walks the same schema properties separately.
 */
import * as v from 'valibot'
import { localTime } from './clock'

type Schema = v.GenericSchema & {
  entries?: Record<string, Schema>
  item?: Schema
  wrapped?: Schema
  pipe?: Schema[]
  options?: unknown[]
  literal?: unknown
  requirement?: unknown
}

/** What a field probably means, by its name. */
const valuesByKey = (userCode: string): [RegExp, string][] => [
  [/user_?code|user_?id/i, userCode],
  [/phone(Number)?$/i, '13900001234'],
  [/email$/i, 'someone@school.example'],
  [/password/i, 'abcd1234'],
  [/code$/i, '123456'],
  [/(time|date)$/i, localTime()],
  [/size|limit|count/i, '10'],
  [/name|title|content|text|keyword|remark/i, '音乐'],
]

const FALLBACKS = ['1', 1, true, '10', '100', '2025', '[]', '{}', localTime(), '', [], {}]

/** The values that a schema itself suggests. */
function ownValues(schema: Schema, sample: (inner: Schema, key?: string) => unknown): unknown[] {
  const { entries, item, wrapped, pipe = [], options = [], literal, requirement } = schema
  if (entries) return [Object.fromEntries(Object.entries(entries).map(([key, entry]) => [key, sample(entry, key)]))]
  if (item) return [[sample(item)]]
  const inner = [...(wrapped ? [wrapped] : []), ...pipe, ...options]
  return [
    ...inner.flatMap((one) => (typeof one === 'object' ? ownValues(one as Schema, sample) : [one])),
    ...[literal, requirement].filter((value) => ['string', 'number'].includes(typeof value)),
  ]
}

/** Fields that a schema accepts and that name `userCode`, with `preferred` in every place that takes it. */
export function sampleFields(fields: v.GenericSchema, userCode: string, preferred?: unknown) {
  const known = valuesByKey(userCode)
  function sample(schema: Schema, key: string): unknown {
    // An array item has no key of its own and takes its array's, so the items of `userIds` still
    // get `userCode`.
    const own = ownValues(schema, (inner, innerKey = key) => sample(inner, innerKey))
    // Built objects and arrays come first, so that `preferred` lands inside them instead of
    // replacing them.
    const guesses = [
      ...own.filter((value) => typeof value === 'object'),
      preferred,
      ...known.filter(([pattern]) => pattern.test(key)).map(([, value]) => value),
      FALLBACKS[0],
      ...own,
      ...FALLBACKS,
    ]
    // Without the first test, an absent `preferred` would win in optional fields.
    return guesses.find((guess) => guess !== undefined && v.is(schema, guess))
  }
  const entries = Object.entries((fields as Schema).entries ?? {})
  return Object.fromEntries(entries.map(([key, schema]) => [key, sample(schema, key) ?? '1']))
}

const LONGEST_CODE = 64

/** How many characters of JSON the schema accepts at most. */
export function longestBody(schema: v.GenericSchema): number {
  const { type, entries, item, wrapped, pipe, options } = schema as Schema
  // A piped schema also carries the properties of its first schema, so this comes before the
  // checks below: a string limited to 20 would otherwise count as Infinity instead of 22.
  if (pipe) {
    const limit = pipe.find((action) => action.type === 'max_length')?.requirement as number | undefined
    const { item: pipedItem } = pipe[0]!
    if (pipedItem) return limit! * (longestBody(pipedItem) + 1)
    const isPattern = pipe.some((action) => ['regex', 'picklist', 'iso_date', 'iso_timestamp'].includes(action.type))
    if (isPattern) return LONGEST_CODE
    if (limit) return limit + 2
    // A value must pass each schema of the pipe, so the tightest one bounds it.
    return Math.min(...pipe.filter(({ kind }) => kind === 'schema').map(longestBody))
  }
  // Two braces, and per key two quotes, a colon and a comma: `code` with at most 6 characters
  // gives 2 + 4 + 4 + 8 = 18.
  if (entries)
    return Object.entries(entries).reduce((sum, [key, entry]) => sum + key.length + 4 + longestBody(entry), 2)
  if (wrapped) return longestBody(wrapped)
  if (type === 'union') return Math.max(...(options as Schema[]).map(longestBody))
  if (item || type === 'string') return Infinity
  return LONGEST_CODE
}
