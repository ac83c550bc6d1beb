/*
 * Posts a quiet request for the message count and returns its result unprocessed.
 */
import { sendRequest } from '@/utils/request'

export const queryAllMsgCount = () => sendRequest({ url: '/queryAllMsgCount', method: 'POST', isQuiet: true })
