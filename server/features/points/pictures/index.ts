/*
 * Turns a picture's file name into SVG text. A name that is a task's key becomes an icon tile. Any
 * other name is split at its hyphens, and each part is looked up among the dressing and prize
 * drawings.
 */
import { iconTile } from '../../../media/pictures/tile'
import { dressing } from './dressing'
import { prizePictures } from './prizes'

const drawings = new Map(Object.entries({ ...dressing, ...prizePictures }))

const taskIcons = Object.entries({
  answer: 'pencil',
  signIn: 'calendar-check',
  compete: 'trophy',
  watch: 'player-play',
  publish: 'camera',
  share: 'share-3',
  react: 'heart',
  invite: 'gift',
})

const nameIn = (path: string) => /([\w-]+)\.svg$/.exec(path)?.[1] ?? ''

export const picturePath = (name: string) => `/static/points/${name}.svg`

/** The address of several of these pictures, laid over each other. */
export const layeredPath = (paths: string[]) =>
  paths.length > 1 ? picturePath(paths.map(nameIn).join('-')) : (paths[0] ?? '')

export function drawPicture(fileName: string) {
  const name = nameIn(fileName)
  const task = taskIcons.findIndex(([key]) => key === name)
  if (task >= 0) return iconTile(taskIcons[task]![1], task)
  // Layers are stacked in name order, so later ones cover earlier ones. A drawing whose own key
  // held a hyphen could not be found here.
  const layers = name.split('-').map((layer) => drawings.get(layer))
  if (!layers.every(Boolean)) return undefined
  return `<svg xmlns="http://www.w3.org/2000/svg" width="300" height="300" viewBox="-75 -75 150 150">${layers.join('')}</svg>`
}
