/** From the top of the screen, in order of preference; the upper ones stay clear of the keyboard. */
const POSITIONS = ['40%', '8%', '24%', '76%', '58%']

/** Moves a toast to the first position at which it covers no input field, no picture of a dialog and nothing marked as `data-uncovered`. */
export function placeToast(toast: HTMLElement) {
  const fields = [...document.querySelectorAll('input, textarea, .overlay img, [data-uncovered]')].map((field) =>
    field.getBoundingClientRect(),
  )
  const isFree = (position: string) => {
    toast.style.top = position
    const { top, bottom } = toast.getBoundingClientRect()
    return fields.every((field) => field.bottom <= top || field.top >= bottom)
  }
  if (!POSITIONS.some(isFree)) toast.style.top = '0'
}
