import type { KnowledgePointEntry } from '@/interface/questions/training'

export interface PointChannel {
  label: string
  id: string
  totalQuestions: number
}

export interface PointTile {
  name: string
  path: string
  /** The knowledge point that the tile itself stands for. */
  id?: string
  totalQuestions: number
  totalRecords: number
  /** The knowledge points below it. */
  channels: PointChannel[]
}

const levelsOf = ({ KnowledgePointName = '' }: KnowledgePointEntry) => KnowledgePointName.split('-')
const whole = (value: unknown) => Math.trunc(Number(value)) || 0
const bySerialNumber = (a: KnowledgePointEntry, b: KnowledgePointEntry) => whole(a.SerialNumber) - whole(b.SerialNumber)

interface Place {
  /** The tile's name. */
  tile: string
  /** The name on the tile's list; without it the entry is the tile's own. */
  channel?: string
}

/** Gathers knowledge points in tiles, both in the order of their serial numbers. */
function gather(entries: KnowledgePointEntry[], placeOf: (entry: KnowledgePointEntry) => Place) {
  const tiles = new Map<string, PointTile>()
  for (const entry of entries.toSorted(bySerialNumber)) {
    const { tile: name, channel } = placeOf(entry)
    const tile = tiles.get(name) ?? { name, path: entry.path, totalQuestions: 0, totalRecords: 0, channels: [] }
    tiles.set(name, tile)
    const id = String(entry.KnowledgePointID)
    tile.totalQuestions += whole(entry.totalQuestions)
    tile.totalRecords += whole(entry.totalRecords)
    if (channel) tile.channels.push({ label: channel, id, totalQuestions: whole(entry.totalQuestions) })
    else tile.id = id
  }
  return [...tiles.values()]
}

/** Scales and tunes: the deepest levels are chosen from the tile of the level above. */
export const scaleTiles = (entries: KnowledgePointEntry[]) =>
  gather(entries, (entry) => {
    const { part4, part5 } = entry
    const [, , third = ''] = levelsOf(entry)
    return part5 ? { tile: part4 ?? third, channel: part5 } : { tile: third, channel: part4 || third }
  })

/** Past papers: a tile for each second level. */
export const paperTiles = (entries: KnowledgePointEntry[]) =>
  gather(entries, (entry) => {
    const [first = '', second = first, third] = levelsOf(entry)
    return { tile: second, channel: third }
  })

/** Singing practice: every knowledge point has a tile of its own. */
export const singingTiles = (entries: KnowledgePointEntry[]) =>
  entries.toSorted(bySerialNumber).flatMap((entry) => {
    const [first = '', name = first] = levelsOf(entry)
    return gather([entry], () => ({ tile: name, channel: name }))
  })
