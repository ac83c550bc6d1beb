import { topPage } from './pageStack'

const DOUBLE_TAP_TIME = 300

/** When the first tap of a double tap changes the page, the second must not press what has come to lie under it. */
export function ignoreDoubleTapsAcrossPages() {
  let last = { page: topPage.value, time: 0 }

  function handleClick(event: MouseEvent) {
    const isSecondTap = event.detail === 2 && event.timeStamp - last.time < DOUBLE_TAP_TIME
    if (isSecondTap && topPage.value !== last.page) {
      event.preventDefault()
      event.stopImmediatePropagation()
    }
    last = { page: topPage.value, time: event.timeStamp }
  }

  window.addEventListener('click', handleClick, { capture: true })
}
