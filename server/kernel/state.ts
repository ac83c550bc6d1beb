/** Everything the back end remembers is registered here, so that a reset makes all of it anew. */
const resets: (() => void)[] = []

/** What `POST /test/set` reaches by its name. */
const steerable = new Map<string, (userCode: string, value: unknown) => void>()

export function resettable<T>(initial: () => T) {
  const state = { current: initial() }
  resets.push(() => {
    state.current = initial()
  })
  return state
}

/** The same for everybody. */
export function shared<T>(name: string, initial: () => T) {
  const state = resettable(initial)
  steerable.set(name, (_userCode, value) => {
    state.current = value as T
  })
  return state
}

/** A value for each user. */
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
  steerable.set(name, (userCode, value) => state.set(userCode, value as T))
  return state
}

export const resetAll = () => resets.forEach((reset) => reset())

export const steer = (name: string, userCode: string, value: unknown) => {
  steerable.get(name)?.(userCode, value)
  return steerable.has(name)
}
