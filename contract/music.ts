/*
 * Declares the requests for music history and for the dictionary's pictures and sounds. History
 * events come as JSON, either as a bare array or with a page count, so a reader has to tell the
 * two shapes apart. Files are open to anybody and share two endpoint objects, by name alone or by
 * clef and name.
 */
import { data, endpoint, publicFile } from './endpoint'
import { optionalText, pageNumber, pageSize, text } from './fields'

export interface MusicHistoryEvent {
  Id: string | number
  Year: string | number
  Title: string
  Description: string
  ImageUrl: string | null
  /** A full text exists. */
  HasText: boolean
}

/** The events with the number of pages, or the bare list where it is the only page. */
export type HistoryData = MusicHistoryEvent[] | { data: MusicHistoryEvent[]; totalPages: number }

const filter = { mainCategory: optionalText(), subCategory: optionalText(), sortOrder: optionalText() }
const named = publicFile({ name: text() })
const inClef = publicFile({ clef: text(), name: text() })

export const musicHistory = {
  'GET /GetMusicHistory': endpoint({ ...filter, page: pageNumber, pageSize: pageSize() }, data<HistoryData>()),
  'GET /GetRandomMusicHistory': endpoint(filter, data<HistoryData>()),
  'GET /GetMusicHistoryText': endpoint({ musicHistoryId: text() }, data<{ TextFilePath: string }[]>()),
  'GET /static/musicHistory/text/:name': named,
  'GET /static/musicHistory/picture/:name': named,
}

export const dictionaryPictures = {
  'GET /static/musicDictionary/chords/staff/:clef/:name': inClef,
  'GET /static/musicDictionary/musicians/:name': named,
  'GET /static/musicDictionary/:name': named,
}

/**
 * `moonlight.mp3` also fits the `:name` pattern below it; keep it first for a router that takes
 * the first match.
 */
export const dictionarySounds = {
  'GET /static/musicDictionary/audio/chords/:clef/:name': inClef,
  'GET /static/musicDictionary/audio/moonlight.mp3': publicFile({}),
  'GET /static/musicDictionary/audio/:name': named,
}

export default { ...musicHistory, ...dictionaryPictures, ...dictionarySounds }
