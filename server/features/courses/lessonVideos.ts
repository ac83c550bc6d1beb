import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto'
import { eq } from 'drizzle-orm'
import { HOUR, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { file, notFound } from '../../kernel/endpoint'
import { uploadAt } from '../../kernel/uploads'
import { lessonVideos } from '../../media/seedVideos'
import { firstSecondsOf } from '../../media/video'
import { accessTo, findCourse } from './access'
import { lessons } from './tables'

interface Ticket {
  id: number
  viewer: string
  expires: number
}

const LIFETIME = 12 * HOUR
const CACHED_PREVIEWS = 8

/** Addresses end with the process; the course page then asks for new ones. */
const secret = randomBytes(32)
const sign = ({ id, viewer, expires }: Ticket) =>
  createHmac('sha256', secret).update(`${id}:${viewer}:${expires}`).digest('base64url')

function isValid(ticket: Ticket, signature: string) {
  const [expected, given] = [Buffer.from(sign(ticket)), Buffer.from(signature)]
  return expected.length === given.length && timingSafeEqual(expected, given) && ticket.expires > now()
}

export function lessonAddress(id: number, viewer: string) {
  const expires = now() + LIFETIME
  return `/lessonVideo/${id}?viewer=${viewer}&expires=${expires}&signature=${sign({ id, viewer, expires })}`
}

function fileOf(video: string) {
  const seeded = lessonVideos.find(({ address }) => address === video)
  return seeded ? { type: 'video/mp4', path: seeded.path } : uploadAt(video)
}

/** A player asks for one video in many ranges, so the latest previews are kept. */
const previews = new Map<string, ReturnType<typeof firstSecondsOf>>()

function previewOf(path: string, seconds: number) {
  const key = `${seconds}:${path}`
  const preview = previews.get(key) ?? firstSecondsOf(path, seconds)
  previews.delete(key)
  previews.set(key, preview)
  if (previews.size > CACHED_PREVIEWS) previews.delete(previews.keys().next().value!)
  return preview
}

/** As much of a lesson as the ticket's viewer may watch at this moment. */
export async function serveLesson({ signature, ...ticket }: Ticket & { signature: string }) {
  if (!isValid(ticket, signature)) notFound()
  const { id, viewer } = ticket
  const { courseId } = db.select().from(lessons).where(eq(lessons.id, id)).get() ?? notFound()
  const course = findCourse(courseId, viewer) ?? notFound()
  const { video, limit } = accessTo(course, viewer).lessons.find((lesson) => lesson.id === id) ?? notFound()
  const { type, path } = (limit > 0 && fileOf(video)) || notFound()
  if (!type.startsWith('video/')) notFound()
  if (limit === Infinity) return file(type, { path })
  const preview = (await previewOf(path, limit)) ?? notFound()
  return file(preview.type, preview.content)
}
