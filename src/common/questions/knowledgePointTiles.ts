import type { KnowledgePointEntry } from '@contract/questions/training'

export interface PointChannel {
  label: string
  id: string
  totalQuestions: number
}

export interface PointTile {
  name: string
  path: string
  /** Set when the tile itself is a knowledge point. */
  id?: string
  totalQuestions: number
  totalRecords: number
  /** Its child knowledge points. */
  channels: PointChannel[]
}

const levelsOf = ({ KnowledgePointName = '' }: KnowledgePointEntry) => KnowledgePointName.split('-')
const toInteger = (value: unknown) => Math.trunc(Number(value)) || 0
const bySerialNumber = (a: KnowledgePointEntry, b: KnowledgePointEntry) =>
  toInteger(a.SerialNumber) - toInteger(b.SerialNumber)

interface TileNames {
  /** The tile's name. */
  tile: string
  /** The label in the tile's list; omitted when the entry is the tile itself. */
  channel?: string
}

/** Groups knowledge points into tiles, both sorted by serial number. */
function groupIntoTiles(entries: KnowledgePointEntry[], namesOf: (entry: KnowledgePointEntry) => TileNames) {
  const tiles = new Map<string, PointTile>()
  for (const entry of entries.toSorted(bySerialNumber)) {
    const { tile: name, channel } = namesOf(entry)
    const tile = tiles.get(name) ?? { name, path: entry.path, totalQuestions: 0, totalRecords: 0, channels: [] }
    tiles.set(name, tile)
    const id = String(entry.KnowledgePointID)
    tile.totalQuestions += toInteger(entry.totalQuestions)
    tile.totalRecords += toInteger(entry.totalRecords)
    if (channel) tile.channels.push({ label: channel, id, totalQuestions: toInteger(entry.totalQuestions) })
    else tile.id = id
  }
  return [...tiles.values()]
}

/** Scales and tunes: the deepest level is listed under a tile for its parent level. */
export const scaleTiles = (entries: KnowledgePointEntry[]) =>
  groupIntoTiles(entries, (entry) => {
    const { part4, part5 } = entry
    const [, , third = ''] = levelsOf(entry)
    return part5 ? { tile: part4 ?? third, channel: part5 } : { tile: third, channel: part4 || third }
  })

/** Past papers: a tile for each second level. */
export const paperTiles = (entries: KnowledgePointEntry[]) =>
  groupIntoTiles(entries, (entry) => {
    const [first = '', second = first, third] = levelsOf(entry)
    return { tile: second, channel: third }
  })

/** Singing practice: every knowledge point has a tile of its own. */
export const singingTiles = (entries: KnowledgePointEntry[]) =>
  entries.toSorted(bySerialNumber).flatMap((entry) => {
    const [first = '', name = first] = levelsOf(entry)
    return groupIntoTiles([entry], () => ({ tile: name, channel: name }))
  })
