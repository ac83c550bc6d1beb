/** From the top of the screen, in order of preference; the upper ones stay clear of the keyboard. */
const POSITIONS = ['40%', '8%', '24%', '76%', '58%']

const KEPT_FREE = 'input, textarea, .overlay img, .overlay h2, [data-uncovered]'

/** Moves a toast to the first position at which it covers no input field, no head of a dialog and nothing marked as `data-uncovered`. */
export function placeToast(toast: HTMLElement) {
  const fields = [...document.querySelectorAll(KEPT_FREE)].map((field) => field.getBoundingClientRect())
  const isFree = (position: string) => {
    toast.style.top = position
    const { top, bottom } = toast.getBoundingClientRect()
    return fields.every((field) => field.bottom <= top || field.top >= bottom)
  }
  if (!POSITIONS.some(isFree)) toast.style.top = '0'
}
