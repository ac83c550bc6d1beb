/*
 * Turns pointer input into annotations. Starting captures the page, the tool and the brush in one
 * gesture, drawing appends points to its trace, and stopping hands the finished shape to the
 * annotations. The preview is derived from that same gesture, so it vanishes when the mark is
 * stopped or cancelled.
 */
import { useEventListener } from '@vueuse/core'
import { computed, reactive, ref, shallowRef, type Ref } from 'vue'
import type { Annotations } from './annotations'
import { DRAWING_TOOLS, type Brush, type ToolName, type Trace } from './drawingTools'
import type { Point } from './geometry'

interface Gesture {
  pageIndex: number
  tool: (typeof DRAWING_TOOLS)[ToolName]
  brush: Brush
  trace: Trace
}

/** Hundredths of a unit are finer than any screen shows, and take less than half the storage. */
const shorten = ({ x, y }: Point) => ({ x: Number(x.toFixed(2)), y: Number(y.toFixed(2)) })

/** The chosen tool and the mark being drawn. Points are in page units, and undefined beside the page. */
export function useDrawing(currentPage: Ref<number>, annotations: Annotations) {
  const drawingMode = ref<ToolName>('pen')
  const brush = reactive<Brush>({ color: '#ff0000', width: 3 })
  const gesture = shallowRef<Gesture>()

  function startDrawing(point?: Point) {
    const tool = DRAWING_TOOLS[drawingMode.value]
    // A start beside the page leaves no gesture, so the calls that follow do nothing. The brush is
    // copied, so a colour chosen midway doesn't change the running mark.
    gesture.value = point && { pageIndex: currentPage.value, tool, brush: { ...brush }, trace: [shorten(point)] }
  }

  function draw(point?: Point) {
    if (!gesture.value) return
    // The shallow ref notices only a new object; pushing onto the old trace would leave the
    // preview stale.
    if (point) gesture.value = { ...gesture.value, trace: [...gesture.value.trace, shorten(point)] }
    else if (gesture.value.tool.isFreehand) stopDrawing()
  }

  function stopDrawing() {
    if (!gesture.value) return
    const { pageIndex, tool, brush, trace } = gesture.value
    // Cleared before the mark is added, so a second stop finds nothing to add again.
    gesture.value = undefined
    annotations.add(pageIndex, tool.shape(trace, brush))
  }

  const cancelDrawing = () => (gesture.value = undefined)

  const preview = computed(() => {
    if (!gesture.value) return undefined
    const { tool, brush, trace } = gesture.value
    return (tool.preview ?? tool.shape)(trace, brush)
  })

  useEventListener('pagehide', stopDrawing)

  return { drawingMode, brush, preview, startDrawing, draw, stopDrawing, cancelDrawing }
}
