import { randomUUID } from 'node:crypto'
import * as v from 'valibot'
import { MAX_MESSAGE_LENGTH } from '@contract/chat'
import { text } from '@contract/fields'
import { parse } from '../../kernel/endpoint'
import { uploadAt } from '../../kernel/uploads'

/** What a message may say about its picture, video, card or notice. */
const detailNames = [
  ...['width', 'height', 'orientation', 'duration', 'size'],
  ...['userCode', 'nickname', 'userName', 'avatar', 'icon', 'introduce', 'description'],
  ...['title', 'level', 'timestamp'],
]
const detail = v.nullish(v.union([v.pipe(v.string(), v.maxLength(1000)), v.number()]))
const details = v.optional(v.object(v.entriesFromList(detailNames, detail)))
const address = v.optional(text(1000))

/** Other fields are not stored: each message is kept for good and sent to every phone of both. */
const payloadSchema = v.pipe(
  text(32_000),
  v.parseJson(),
  v.object({
    tempMessageId: v.optional(text(), () => randomUUID()),
    content: v.optional(text(MAX_MESSAGE_LENGTH, `消息最多${MAX_MESSAGE_LENGTH}字`), ''),
    messageType: v.optional(text(), 'text'),
    mediaUrl: address,
    mediaThumb: address,
    mediaMeta: details,
    noticeData: details,
    cardData: details,
    extData: details,
  }),
)

/** The receiver may know this server under another host than the sender does. */
const withoutOwnHost = (url: string) => (URL.canParse(url) && uploadAt(url) ? url.slice(url.indexOf('/uploads/')) : url)

export function readPayload(json: unknown) {
  const payload = parse(payloadSchema, json)
  for (const field of ['mediaUrl', 'mediaThumb'] as const)
    if (payload[field]) payload[field] = withoutOwnHost(payload[field])
  return payload
}
