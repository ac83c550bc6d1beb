/**
 * The text to show for a caught error. The server's message and our own texts travel in a plain `Error`;
 * what the engine or the browser throws (TypeError, DOMException…) gives way to `fallback`.
 */
export function errorText(error: unknown, fallback: string) {
  const { name = 'Error', message } = Object(error) as { name?: unknown; message?: unknown }
  return name === 'Error' && typeof message === 'string' && message.trim() ? message : fallback
}
