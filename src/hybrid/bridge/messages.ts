/** Sent once to every local page after it has loaded, together with the channel for its requests. */
export interface HostHandshake {
  /** The session token, empty when nobody is signed in. */
  token: string
  userCode?: string
}

export type PageRequest = { type: 'back' } | { type: 'message'; data: unknown }
