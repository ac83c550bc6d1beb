import type { RecordingFile } from '@/shell/recordingFiles'

/** Resolves to whether the album took the file. If not, it stays on disk for the next start. */
export async function moveToAlbum(file: RecordingFile) {
  const isSaved = await file.saveToAlbum()
  if (isSaved) await file.delete()
  else file.close()
  return isSaved
}
