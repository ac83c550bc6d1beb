import { topPage } from './pageStack'

const DOUBLE_TAP_TIME = 300

const controlOf = ({ target }: MouseEvent) => (target as Element).closest('button, a, [role="button"]')

/** When the first tap of a double tap changes the page or removes its button, the second must not press what lies there. */
export function ignoreStrayDoubleTaps() {
  let last: { page: unknown; control: Element | null; time: number } = { page: undefined, control: null, time: 0 }

  function handleClick(event: MouseEvent) {
    const isSecondTap = event.detail === 2 && event.timeStamp - last.time < DOUBLE_TAP_TIME
    const hasChanged = topPage.value !== last.page || last.control?.isConnected === false
    if (isSecondTap && hasChanged) {
      event.preventDefault()
      event.stopImmediatePropagation()
    }
    last = { page: topPage.value, control: controlOf(event), time: event.timeStamp }
  }

  window.addEventListener('click', handleClick, { capture: true })
}
