/** Everything the back end remembers is registered here, so that a reset makes all of it anew. */
const resets: (() => void)[] = []

interface Steerable {
  set: (userCode: string, value: unknown) => void
}

const steerable = new Map<string, Steerable>()

export function resettable<T>(initial: () => T) {
  const state = { current: initial() }
  resets.push(() => {
    state.current = initial()
  })
  return state
}

/** A value for each user, which `POST /test/set` reaches by its name. */
export function perUser<T>(name: string, initial: (userCode: string) => T) {
  const values = resettable(() => new Map<string, T>())
  const state = {
    of(userCode: string) {
      if (!values.current.has(userCode)) values.current.set(userCode, initial(userCode))
      return values.current.get(userCode)!
    },
    set(userCode: string, value: T) {
      values.current.set(userCode, value)
    },
  }
  steerable.set(name, state as Steerable)
  return state
}

export const resetAll = () => resets.forEach((reset) => reset())

export const steer = (name: string, userCode: string, value: unknown) => {
  steerable.get(name)?.set(userCode, value)
  return steerable.has(name)
}
