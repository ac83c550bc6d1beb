import { useResizeObserver } from '@vueuse/core'
import Cropper, { type CropperImage } from 'cropperjs'
import { ref, type Ref } from 'vue'
import { localPath } from '@/shell/localFiles'
import { drawAsJpeg, type Size } from '@/shell/pictures'
import { centredIn, coverFrame, zoomOf, type Matrix } from './placement'

const INITIAL_ZOOM = 1.1

/**
 * The canvas is the frame. The picture shows beyond it, and the handle takes drags from all around it.
 * An initial fit would come with the load event, which may be later than our own first zoom. The library
 * then measures the picture to centre it, which even the brief transition of reduced motion would falsify.
 */
const TEMPLATE = `
  <cropper-canvas class="size-full min-h-0 min-w-0 overflow-visible">
    <cropper-image class="transition-none" initial-fit="" translatable scalable></cropper-image>
    <div action="move" class="absolute cursor-move -inset-[100cqmax]"></div>
  </cropper-canvas>`

/** Lets the user move, zoom and turn a picture behind the `frame` element, which it always covers. */
export function useCropper(frame: Readonly<Ref<HTMLElement | null>>) {
  const isReady = ref(false)
  const zoom = ref(INITIAL_ZOOM)
  let cropper: Cropper
  let image: CropperImage
  let picture: Size
  let isPlacing = false

  const frameSize = () => ({ width: frame.value!.offsetWidth, height: frame.value!.offsetHeight })

  function place(matrix: Matrix, wantedZoom?: number) {
    const placed = coverFrame(matrix, picture, frameSize(), wantedZoom)
    zoom.value = zoomOf(placed, picture, frameSize()).zoom
    isPlacing = true
    image.$setTransform(placed)
    isPlacing = false
  }

  function limitTransform(event: Event) {
    if (isPlacing) return
    event.preventDefault()
    place((event as CustomEvent<{ matrix: Matrix }>).detail.matrix)
  }

  const reset = () => place(centredIn(picture, frameSize()), INITIAL_ZOOM)

  const zoomBy = (step: number) => place(image.$getTransform(), zoom.value + step)
  useResizeObserver(frame, () => isReady.value && frame.value?.offsetWidth && zoomBy(0))

  /** Only the buttons turn the picture: two fingers would leave it askew. */
  function rotate(degrees: 90 | -90) {
    const zoomBefore = zoom.value
    image.rotatable = true
    image.$rotate(`${degrees}deg`)
    image.rotatable = false
    place(image.$getTransform(), zoomBefore)
  }

  /** Rejects when the picture can't be read. */
  async function start(source: HTMLImageElement) {
    await source.decode()
    if (!frame.value) return
    picture = { width: source.naturalWidth, height: source.naturalHeight }
    cropper = new Cropper(source, { template: TEMPLATE })
    image = cropper.getCropperImage()!
    await image.$ready()
    if (!frame.value) return
    image.addEventListener('transform', limitTransform)
    reset()
    isReady.value = true
  }

  /** What the frame shows, as a local JPEG. `quality` runs from 0 to 1. */
  async function crop(size: Size, quality: number) {
    const canvas = await cropper.getCropperCanvas()!.$toCanvas({
      width: size.width,
      beforeDraw: (context) => (context.imageSmoothingQuality = 'high'),
    })
    return localPath(await drawAsJpeg(canvas, size, quality * 100))
  }

  return { isReady, zoom, start, zoomBy, rotate, reset, crop }
}
