/** A web page for a WeChat chat or for the user's moments. */
export interface WeChatShare {
  scene: 'WXSceneSession' | 'WXSceneTimeline'
  title: string
  summary: string
  link: string
  thumbnail: string
}

export type ShareOutcome = 'shared' | 'cancelled' | 'notInstalled'
