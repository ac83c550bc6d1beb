import { ref } from 'vue'
import type { PageQuery } from '@/routeQueries'
import { showActionSheet, showToast } from '@/shell/feedback'
import { localFile } from '@/shell/localFiles'
import { pickFiles, pickPicture } from '@/shell/media'
import { getVideoFrames } from '@/shell/videoFiles'

export const MAX_PHOTOS = 9

const pathsIn = (joined = '') => joined.split(',').filter(Boolean)

/** The pictures, or the video and its cover, that the page was opened with or that the user has added. */
export function usePostMedia(query: PageQuery<'page_homepage/pages/publishPhoto/publishPhoto'>) {
  const selectedVideo = query.videoPath || pathsIn(query.videoPaths)[0]
  const videoCover = ref(query.coverImage ?? '')
  const selectedPhotos = ref(selectedVideo ? [] : pathsIn(query.photoPath || query.photoPaths).slice(0, MAX_PHOTOS))

  async function addPhotos(camera = false) {
    const room = () => MAX_PHOTOS - selectedPhotos.value.length
    const files = await pickFiles({ accept: 'image/*', count: camera ? 1 : room(), camera })
    selectedPhotos.value.push(...files.slice(0, room()).map((file) => file.path))
  }

  async function selectPhoto() {
    const source = await showActionSheet(['拍摄', '从相册选择'])
    if (source !== undefined) await addPhotos(source === 0)
  }

  function removePhoto(index: number) {
    if (selectedPhotos.value.length > 1) selectedPhotos.value.splice(index, 1)
    else showToast('至少保留一张照片')
  }

  async function chooseCoverImage() {
    const path = await pickPicture()
    if (path) videoCover.value = path
  }

  async function initVideoThumbnail(video: string) {
    const [thumbnail] = await getVideoFrames(video, [0.1]).catch(() => [])
    if (thumbnail) videoCover.value ||= thumbnail
    else await chooseCoverImage()
  }

  /** Local files don't survive a reload of the app, though their paths in the address do. */
  function dropIfLost(path: string) {
    localFile(path).catch(() => {
      selectedPhotos.value = selectedPhotos.value.filter((photo) => photo !== path)
      if (path === selectedVideo) videoCover.value = ''
      showToast('文件已失效，请重新选择')
    })
  }

  if (selectedVideo && !videoCover.value) void initVideoThumbnail(selectedVideo)
  for (const path of selectedVideo ? [selectedVideo] : selectedPhotos.value) dropIfLost(path)

  return { selectedVideo, videoCover, selectedPhotos, addPhotos, selectPhoto, removePhoto, chooseCoverImage }
}
