import { readJson } from '@/shell/network'
import { setStorage } from '@/shell/storage'

function decodeOnceMore(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return ''
  }
}

/** The JSON record in a query's value, if it has the `required` fields. Some senders encode it a second time. */
export function recordInAddress<Fields>(value: string | null | undefined, ...required: (keyof Fields)[]) {
  if (!value) return undefined
  const record = Object(readJson(value.startsWith('%') ? decodeOnceMore(value) : value)) as Fields
  return required.every((field) => record[field]) ? record : undefined
}

export interface HandedRoom {
  testRoomID: number | string
  subjectID?: number | string
}

/** The room that the host has put into the query of the web build's address. */
export function readHandedRoom(search: string) {
  const room = recordInAddress<HandedRoom>(new URLSearchParams(search).get('info'), 'testRoomID')
  setStorage('query', room)
  return room
}
