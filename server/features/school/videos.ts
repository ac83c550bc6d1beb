import { eq, sql, type SQL } from 'drizzle-orm'
import { db } from '../../kernel/database'
import { deleteUpload } from '../../kernel/uploads'
import { examineeVideos, roomExaminees, testRooms } from './tables'

const videosOfExaminee = db
  .select()
  .from(examineeVideos)
  .where(eq(examineeVideos.examineeId, sql.placeholder('examineeId')))
  .orderBy(examineeVideos.take)
  .prepare()

export const videosOf = (examineeId: number) => videosOfExaminee.all({ examineeId })

/** Changes when another recording takes the place of one, or joins it. */
export const videoIdOf = (videos: ReturnType<typeof videosOf>) =>
  videos.map(({ recordingID, address }) => recordingID || address).join(' ')

/** Replaces the video that the take had. */
export function saveVideo(video: typeof examineeVideos.$inferInsert) {
  const former = videosOf(video.examineeId).find(({ take }) => take === video.take)
  if (former) deleteUpload(former.address)
  db.insert(examineeVideos)
    .values(video)
    .onConflictDoUpdate({ target: [examineeVideos.examineeId, examineeVideos.take], set: video })
    .run()
}

/** Deletes rows and files. The condition may name columns of examinees and rooms. */
export function deleteVideos(condition: SQL) {
  const videos = db
    .select({ examineeId: examineeVideos.examineeId, address: examineeVideos.address })
    .from(examineeVideos)
    .innerJoin(roomExaminees, eq(roomExaminees.id, examineeVideos.examineeId))
    .innerJoin(testRooms, eq(testRooms.id, roomExaminees.roomId))
    .where(condition)
    .all()
  for (const { examineeId, address } of videos) {
    db.delete(examineeVideos).where(eq(examineeVideos.examineeId, examineeId)).run()
    deleteUpload(address)
  }
}
