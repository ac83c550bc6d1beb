/*
 * Lets tables of simple handlers run as routes of the kernel. An `Endpoints` table maps a route
 * name to a function of a `Call`, and `routesOf` wraps each entry in a `Route` with a loose input
 * schema. The rest are helpers for such handlers: replies, paging and values kept in memory per
 * user.
 */
import * as v from 'valibot'
import type { Account } from '../../kernel/accounts'
import type { Route } from '../../kernel/endpoint'
import { onReset } from '../../kernel/reset'

export { file, notFound as missing, refuse } from '../../kernel/endpoint'
export type Fields = Record<string, unknown>
export type Reply = { code: number; message: string; data?: unknown }
export interface Call {
  fields: Fields
  query: Record<string, string>
  params: Record<string, string>
  user: Account
}
type Handle = ((call: Call) => unknown) & { open?: true }
export type Endpoints = Record<string, Handle>
/**
 * Marks the function that is passed in, not a copy, so a handler shared by several entries is open
 * in each of them.
 */
export const open = (handle: Handle): Handle => Object.assign(handle, { open: true as const })
export const ok = (data?: unknown): Reply => ({ code: 200, message: '操作成功', data })
export const text = (value: unknown) => (value === undefined || value === null ? '' : String(value))
export const page = <T>(list: T[], fields: Fields) => {
  // Missing, zero or non-numeric input falls back to size 10 and page 1, and negative numbers are
  // raised to 1. Page 3 of size 10 starts at index 20; a page past the end is empty.
  const size = Math.max(1, Number(fields.size) || 10)
  const start = (Math.max(1, Number(fields.page) || 1) - 1) * size
  return list.slice(start, start + size)
}
export function perUser<T>(_name: string, initial: (userCode: string) => T) {
  // Values are created on first use and dropped on reset, so call `of` anew each time instead of
  // holding on to its result.
  const values = new Map<string, T>()
  onReset(() => values.clear())
  return { of: (userCode: string) => values.get(userCode) ?? values.set(userCode, initial(userCode)).get(userCode)! }
}
export const routesOf = (table: Endpoints) =>
  Object.entries(table).map(([name, handle]): Route => ({
    name,
    declared: { fields: v.looseObject({}), reply: undefined, open: handle.open },
    // `fields`, `query` and `params` are one and the same object here, so a change through one
    // name shows in the others.
    handle: ({ fields, user }) => handle({ fields, query: fields, params: fields, user } as Call),
  }))
