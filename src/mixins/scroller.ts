import { computed, type Ref } from 'vue'

/** What scrolls around an element: a list area, else the page. */
export const useScroller = (element: Readonly<Ref<Element | null>>) =>
  computed(() => element.value?.closest<HTMLElement>('[data-scroller], .page-body'))
