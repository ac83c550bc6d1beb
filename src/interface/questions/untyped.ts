/*
 * Offers the request helpers with looser types: callers name the response type themselves,
 * unchecked. The casts leave the functions as they are at run time.
 */
import * as typed from '@/utils/request'

type Send = <Data>(options: { url: string; [option: string]: unknown }, loading?: boolean) => typed.Reply<Data>

export { $baseURL, dataOf, type ResponseEnvelope } from '@/utils/request'
export const $cheeseApi = typed.$cheeseApi as unknown as Send
export const sendRequest = typed.sendRequest as unknown as Send
export const $get = typed.$get as unknown as <Data>(url: string, data: object) => typed.Reply<Data>
