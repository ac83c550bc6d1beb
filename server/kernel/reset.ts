const handlers: (() => void)[] = []

/** For the little that lives in memory (sockets, running duels, attempt counters): what a test reset does to it. */
export const onReset = (handler: () => void) => void handlers.push(handler)

export const resetMemory = () => handlers.forEach((handler) => handler())
