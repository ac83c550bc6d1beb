/*
 * Issues signed addresses for lesson videos and serves the video behind them. `lessonAddress`
 * signs the lesson, the viewer and the time of expiry; `serveLesson` checks that signature and
 * then works out afresh what the viewer may watch. An address therefore says who is asking, not
 * how much they get. Whatever fails on the way ends in the same `notFound`.
 */
import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto'
import { basename } from 'node:path'
import { eq } from 'drizzle-orm'
import { HOUR, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { file, notFound } from '../../kernel/endpoint'
import { uploadAt } from '../../kernel/uploads'
import { lessonVideos } from '../../media/seedVideos'
import { firstSecondsOf } from '../uploads/previews'
import { accessTo, findCourse } from './access'
import { lessons } from './tables'

interface Ticket {
  id: number
  viewer: string
  expires: number
}

const LIFETIME = 12 * HOUR

/** Addresses end with the process; the course page then asks for new ones. */
const secret = randomBytes(32)
const sign = ({ id, viewer, expires }: Ticket) =>
  createHmac('sha256', secret).update(`${id}:${viewer}:${expires}`).digest('base64url')

/**
 * The lengths are compared first because `timingSafeEqual` throws on buffers of different length.
 * A ticket is no longer valid at the very moment it expires.
 */
function isValid(ticket: Ticket, signature: string) {
  const [expected, given] = [Buffer.from(sign(ticket)), Buffer.from(signature)]
  return expected.length === given.length && timingSafeEqual(expected, given) && ticket.expires > now()
}

export function lessonAddress(id: number, viewer: string) {
  const expires = now() + LIFETIME
  return `/lessonVideo/${id}?viewer=${viewer}&expires=${expires}&signature=${sign({ id, viewer, expires })}`
}

/**
 * Seeded videos are looked up in their own list and have no owner; other addresses are looked up
 * among the uploads.
 */
function fileOf(video: string) {
  const seeded = lessonVideos.find(({ address }) => address === video)
  return seeded ? { id: basename(seeded.path), owner: '', type: 'video/mp4', path: seeded.path } : uploadAt(video)
}

/** As much of a lesson as the ticket's viewer may watch at this moment. */
export async function serveLesson({ signature, ...ticket }: Ticket & { signature: string }) {
  if (!isValid(ticket, signature)) notFound()
  const { id, viewer } = ticket
  const { courseId } = db.select().from(lessons).where(eq(lessons.id, id)).get() ?? notFound()
  const course = findCourse(courseId, viewer) ?? notFound()
  // Access as of now, so a payment made after the address was issued already counts.
  const { video, limit } = accessTo(course, viewer).lessons.find((lesson) => lesson.id === id) ?? notFound()
  const source = (limit > 0 && fileOf(video)) || notFound()
  if (!source.type.startsWith('video/')) notFound()
  // Infinity stands for the whole lesson. A limit of 5 gives the first 5 seconds.
  return limit === Infinity ? file(source.type, { path: source.path }) : firstSecondsOf(source, limit)
}
