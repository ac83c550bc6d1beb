import { nextTick, watch, type Ref } from 'vue'

/** Keeps the chosen child of a sideways scrolling row in its middle. */
export function useChosenInView(row: Readonly<Ref<HTMLElement | null>>, chosenPlace: () => number) {
  watch(
    chosenPlace,
    async (place, previous) => {
      // Measuring forces a layout, which a row that opens on its first child can do without.
      if (!place && previous === undefined) return
      await nextTick()
      const child = row.value?.children[place] as HTMLElement | undefined
      if (!child || !row.value) return
      row.value.scrollTo({
        left: child.offsetLeft - (row.value.clientWidth - child.offsetWidth) / 2,
        behavior: 'smooth',
      })
    },
    { immediate: true },
  )
}
