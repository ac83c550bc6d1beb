/*
 * Sends a typed batch of requests, where each item's `type` picks the sender and its `url` decides
 * which fields and reply the compiler expects.
 */
import type { FieldsOf, PathOf, ReplyOf } from '@contract/api'
import { $get, $post, $submitForm } from './request'

/**
 * A union with one member per path, so `data` is checked against its own `url`.
 */
type ItemsOf<Type, Verb extends 'GET' | 'POST'> = {
  [Path in PathOf<Verb>]: { type: Type; url: Path; data?: FieldsOf<`${Verb} ${Path}`> }
}[PathOf<Verb>]

type Item = ItemsOf<'get', 'GET'> | ItemsOf<'post' | 'form', 'POST'>

/**
 * Mapping over the tuple keeps each reply at its request's position.
 */
type Replies<Items extends Item[]> = {
  [Index in keyof Items]:
    ReplyOf<`${Items[Index]['type'] extends 'get' ? 'GET' : 'POST'} ${Items[Index]['url']}`> | undefined
}

const senders = { get: $get, post: $post, form: $submitForm } as Record<
  Item['type'],
  (url: never, data: never) => unknown
>

/** Sends all requests at once. Resolves to their replies in order, or rejects with the first failure. */
export const $concurrent = <const Items extends Item[]>(items: Items) =>
  Promise.all(items.map(({ type, url, data = {} }) => senders[type](url as never, data as never))) as Promise<
    Replies<Items>
  >
