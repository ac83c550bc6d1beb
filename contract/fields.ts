import * as v from 'valibot'

const textOrNumber = v.union([v.string(), v.number()])

/** Text of at most `max` characters; a number becomes its text. */
export const text = (max = 64, tooLong?: string) => v.pipe(textOrNumber, v.transform(String), v.maxLength(max, tooLong))

/** Text that must hold more than blanks; it arrives trimmed. */
export const filledText = (max: number, missing?: string) => v.pipe(text(max), v.trim(), v.nonEmpty(missing))

/** Missing or null becomes the empty text. */
export const optionalText = (max = 64, tooLong?: string) => v.nullish(text(max, tooLong), '')

/** Base64 text without a prefix. The app scales pictures down to 1920 pixels, which takes less. */
export const base64Picture = optionalText(2 * 1024 ** 2, '图片过大，请重新选择')

/** A number, also when it comes as text. */
export const decimal = (min = 0, max = Number.MAX_SAFE_INTEGER) =>
  v.pipe(filledText(32), v.transform(Number), v.number(), v.minValue(min), v.maxValue(max))

export const integer = (min = 0, max = Number.MAX_SAFE_INTEGER) => v.pipe(decimal(min, max), v.integer())

const emptyText = v.pipe(
  v.literal(''),
  v.transform(() => undefined),
)

/** Missing, null and the empty text all become `undefined`. */
export const optional = <Schema extends v.GenericSchema>(schema: Schema) =>
  v.nullish(v.union([emptyText, schema]), '' as const)

/** One of a few codes, as text, also when it comes as a number. */
export const oneOf = <const Code extends string>(...codes: Code[]) => v.pipe(text(), v.picklist(codes))

export const list = <Item extends v.GenericSchema>(item: Item, max: number) => v.pipe(v.array(item), v.maxLength(max))

/** Counts from 1. */
export const pageNumber = v.nullish(integer(1, 100_000), 1)

export const pageSize = (standard = 10, max = 100) => v.nullish(integer(1, max), standard)

export const paging = { page: pageNumber, size: pageSize() }

/** An amount in yuan with at most two decimals; it arrives as whole cents. */
export const cents = (malformed: string) =>
  v.pipe(
    text(32),
    v.regex(/^\d{1,9}(\.\d{1,2})?$/, malformed),
    v.transform((yuan) => Math.round(Number(yuan) * 100)),
  )
