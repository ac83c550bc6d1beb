import { vi } from 'vitest'

/** `vi.waitFor` gives up after a second, which a busy machine may need for one reply. */
export const eventually = <T>(check: () => T | Promise<T>) => vi.waitFor(check, 20_000)
