const LONGEST_WAIT = 2000

/** Resolves when the browser has nothing else to do. Safari can't tell, so it gets a short pause. */
export const whenIdle = () =>
  new Promise((resolve) =>
    'requestIdleCallback' in window
      ? requestIdleCallback(resolve, { timeout: LONGEST_WAIT })
      : setTimeout(resolve, 200),
  )
