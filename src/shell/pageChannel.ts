type Handler = (payload: unknown) => void

/** One end of the event channel between a page and its opener. */
export interface PageChannel {
  emit: (name: string, payload?: unknown) => void
  on: <Payload>(name: string, handler: (payload: Payload) => void) => void
}

function createSide() {
  const handlers = new Map<string, Handler>()
  const waiting: { name: string; payload: unknown }[] = []
  return {
    deliver(name: string, payload: unknown) {
      const handler = handlers.get(name)
      if (handler) handler(payload)
      else waiting.push({ name, payload })
    },
    listen(name: string, handler: Handler) {
      handlers.set(name, handler)
      const due = waiting.filter((event) => event.name === name)
      for (const event of due) waiting.splice(waiting.indexOf(event), 1)
      for (const event of due) handler(event.payload)
    },
  }
}

/** Events are buffered until the other end has a listener for them. */
export function createChannel(): [opener: PageChannel, page: PageChannel] {
  const opener = createSide()
  const page = createSide()
  const end = (own: typeof opener, other: typeof opener): PageChannel => ({
    emit: other.deliver,
    on: (name, handler) => own.listen(name, handler as Handler),
  })
  return [end(opener, page), end(page, opener)]
}
