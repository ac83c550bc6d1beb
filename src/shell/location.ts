import { showActionSheet } from './feedback'

/** In GCJ-02. */
export interface Position {
  latitude: number
  longitude: number
}

const TIME_LIMIT = 15_000
/** By the browser's error code. */
const failureTexts: Record<number, string> = { 1: 'auth deny', 2: 'location server error', 3: 'location timeout' }

const places = [
  { name: '江城音乐厅', latitude: 30.5566, longitude: 114.2592 },
  { name: '江城美术馆', latitude: 30.5801, longitude: 114.2937 },
  { name: '江城艺术学院', latitude: 30.5402, longitude: 114.2968 },
  { name: '江城大剧院', latitude: 30.5631, longitude: 114.2554 },
]

/** The device's position; rejects with the platform's error text. */
export async function getLocation(): Promise<Position> {
  const { coords } = await new Promise<GeolocationPosition>((resolve, reject) => {
    const fail = ({ code }: { code: number }) => reject(new Error(`getLocation:fail ${failureTexts[code]}`))
    // The browser's own limit does not run while its prompt is unanswered.
    setTimeout(() => fail({ code: 3 }), 2 * TIME_LIMIT)
    navigator.geolocation.getCurrentPosition(resolve, fail, { enableHighAccuracy: true, timeout: TIME_LIMIT })
  })
  const { default: gcoord } = await import('gcoord')
  const [longitude, latitude] = gcoord.transform([coords.longitude, coords.latitude], gcoord.WGS84, gcoord.GCJ02)
  return { latitude, longitude }
}

/** Stands in for the map picker. Undefined when the user cancels; `locate` finds "here". */
export async function chooseLocation(locate: () => Promise<Position>) {
  const choice = await showActionSheet(['当前位置', ...places.map(({ name }) => name)])
  if (choice === undefined) return undefined
  return places[choice - 1] ?? { name: '当前位置', ...(await locate()) }
}
