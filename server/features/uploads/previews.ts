import { existsSync, readdirSync } from 'node:fs'
import { rename, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { file, notFound } from '../../kernel/endpoint'
import { createQueues } from '../../kernel/queues'
import { defineReader, skipUnreadable } from '../../kernel/readers/pool'
import { derivedFolder } from '../../kernel/uploads'

const remux = defineReader<typeof import('./remux').default>(new URL('remux.ts', import.meta.url))

interface Video {
  id: string
  owner: string
  path: string
}

const previewsIn = (folder: string) =>
  existsSync(folder) ? readdirSync(folder).filter((name) => name.startsWith('preview')) : []

/** Makes the copy, in the first container that takes the video, and then deletes those of another length. */
async function makePreview({ id, owner, path }: Video, end: number) {
  const folder = derivedFolder(id)
  const unfinished = join(folder, 'unfinished')
  for (const format of ['mp4', 'webm'] as const) {
    const seconds = await remux(owner, { path, folder: unfinished, format, end }).catch(skipUnreadable)
    if (seconds === undefined) continue
    const former = previewsIn(folder)
    const name = `preview-${end}.${format}`
    await rename(join(unfinished, `video.${format}`), join(folder, name))
    for (const other of former) if (other !== name) await rm(join(folder, other), { force: true })
    return name
  }
  return notFound()
}

/** One at a time for each video. */
const inTurn = createQueues()

/** A copy of a video that holds nothing after `seconds`. It stays on disk, for the many ranges that players ask for. */
export async function firstSecondsOf(video: Video, seconds: number) {
  const folder = derivedFolder(video.id)
  const find = () => previewsIn(folder).find((name) => name.startsWith(`preview-${seconds}.`))
  const name = find() ?? (await inTurn(video.id, async () => find() ?? makePreview(video, seconds)))
  return file(`video/${name.split('.').at(-1)}`, { path: join(folder, name) })
}
