/*
 * Tracks the chosen lesson by id and derives the current one from the list on each read. Choosing
 * a locked lesson, or reaching the end of a preview, opens the purchase dialog and remembers which
 * lesson to start afterwards.
 */
import { computed, ref } from 'vue'
import { usePage } from '@/shell/page'
import { leaveFullscreen } from '@/shell/videoSource'
import type { AssembleInfo } from '@contract/courses'

/** Which lesson is on the player, and when the purchase dialog opens. */
export function useLessons(lessons: () => AssembleInfo[]) {
  const chosenId = ref(Number(usePage<'pages/courseDetails/courseDetails'>().query.lessonId) || undefined)
  // An id that matches no lesson falls back to the first one; an empty list gives undefined.
  const current = computed(() => lessons().find(({ id }) => id === chosenId.value) ?? lessons()[0])
  const isStarted = ref(false)
  const isPurchaseOpen = ref(current.value?.access === 'locked')
  /** The lesson to go on with after the purchase. */
  let wantedId = chosenId.value

  function offerPurchase(lesson = current.value) {
    leaveFullscreen()
    wantedId = lesson?.id
    isPurchaseOpen.value = true
  }

  function choose(lesson: AssembleInfo) {
    if (lesson.access === 'locked') return offerPurchase(lesson)
    chosenId.value = lesson.id
    isStarted.value = true
  }

  function handleEnded() {
    if (current.value?.access === 'preview') return offerPurchase()
    const next = lessons()[lessons().indexOf(current.value!) + 1]
    // Goes through choose, so a locked next lesson opens the dialog instead of playing.
    if (next) choose(next)
  }

  function continueAfterPurchase() {
    isPurchaseOpen.value = false
    chosenId.value = wantedId
    isStarted.value = true
  }

  return { current, isStarted, isPurchaseOpen, choose, offerPurchase, handleEnded, continueAfterPurchase }
}
