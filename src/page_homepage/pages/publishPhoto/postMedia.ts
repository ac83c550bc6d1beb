/*
 * Holds the media of a post as refs, together with the actions that pick, replace and remove them.
 * The query decides once whether the post is a video or pictures, and a video path wins over any
 * pictures. When the page is mounted, the paths from the query are checked: unreadable files are
 * dropped, and a video without a cover gets a frame of its own or a picture the user picks.
 */
import { onMounted, ref } from 'vue'
import { pickVideo } from '@/common/posts/pickVideo'
import type { PageQuery } from '@/routeQueries'
import { showActionSheet, showToast } from '@/shell/feedback'
import { localFile } from '@/shell/localFiles'
import { pickFiles, pickPicture } from '@/shell/media'
import { getVideoFrames } from '@/shell/videoFiles'

export const MAX_PHOTOS = 9

/**
 * Splitting an empty string gives one empty entry, so the filter is what makes the list empty.
 */
const pathsIn = (joined = '') => joined.split(',').filter(Boolean)

/** The pictures, or the video and its cover, that the page was opened with or that the user has added. */
export function usePostMedia(query: PageQuery<'page_homepage/pages/publishPhoto/publishPhoto'>) {
  const selectedVideo = ref(query.videoPath || pathsIn(query.videoPaths)[0] || '')
  // Read once and not reactive, so the post stays a video post even after `checkVideo` has emptied
  // the path.
  const isVideo = selectedVideo.value !== ''
  const videoCover = ref(query.coverImage ?? '')
  const selectedPhotos = ref(isVideo ? [] : pathsIn(query.photoPath || query.photoPaths).slice(0, MAX_PHOTOS))

  async function addPhotos(camera = false) {
    // Asked twice, before the picker opens and after it closes, because the list may have changed
    // meanwhile. With 7 pictures there is room for 2, so a third file is cut off.
    const room = () => MAX_PHOTOS - selectedPhotos.value.length
    const files = await pickFiles({ accept: 'image/*', count: camera ? 1 : room(), camera })
    selectedPhotos.value.push(...files.slice(0, room()).map((file) => file.path))
  }

  async function selectFrom(add: (camera: boolean) => Promise<unknown>) {
    const source = await showActionSheet(['拍摄', '从相册选择'])
    // Compared with undefined because the camera is choice 0, which a plain truth test would take
    // for no choice.
    if (source !== undefined) await add(source === 0)
  }

  const selectPhoto = () => selectFrom(addPhotos)

  function removePhoto(index: number) {
    if (selectedPhotos.value.length > 1) selectedPhotos.value.splice(index, 1)
    else showToast('至少保留一张照片')
  }

  async function chooseCoverImage() {
    const path = await pickPicture()
    if (path) videoCover.value = path
  }

  async function initVideoThumbnail(video: string) {
    // A video whose frames can't be read counts as one without a thumbnail, so the user is asked
    // for a cover instead.
    const [thumbnail] = await getVideoFrames(video, [0.1]).catch(() => [])
    if (thumbnail) videoCover.value ||= thumbnail
    else await chooseCoverImage()
  }

  const selectVideo = () =>
    selectFrom(async (camera) => {
      const path = await pickVideo(camera)
      if (!path) return
      selectedVideo.value = path
      await initVideoThumbnail(path)
    })

  /** Local files don't survive a reload of the app, though their paths in the address do. */
  async function isLost(path: string) {
    const isReadable = await localFile(path).then(
      () => true,
      () => false,
    )
    if (!isReadable) showToast('文件已失效，请重新选择')
    return !isReadable
  }

  async function checkVideo(path: string) {
    if (await isLost(path)) selectedVideo.value = videoCover.value = ''
    else if (!videoCover.value) await initVideoThumbnail(path)
  }

  async function checkPhoto(path: string) {
    // Removes by path and not by index, because the checks run side by side and each removal
    // shifts the rest. Unlike `removePhoto`, this may empty the list.
    if (await isLost(path)) selectedPhotos.value = selectedPhotos.value.filter((photo) => photo !== path)
  }

  onMounted(() => {
    if (isVideo) void checkVideo(selectedVideo.value)
    // A check replaces the array only after waiting, so this loop still visits each picture.
    selectedPhotos.value.forEach(checkPhoto)
  })

  return {
    isVideo,
    selectedVideo,
    videoCover,
    selectedPhotos,
    addPhotos,
    selectPhoto,
    selectVideo,
    removePhoto,
    chooseCoverImage,
  }
}
