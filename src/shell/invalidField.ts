import { prefersReducedMotion } from './device'

/** Scrolls to the first form field that shows a message. */
export const showFirstInvalidField = () =>
  document
    .querySelector('[data-invalid]')
    ?.scrollIntoView({ block: 'center', behavior: prefersReducedMotion() ? 'auto' : 'smooth' })
