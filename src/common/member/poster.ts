/*
 * Paints a 750 by 1125 invitation card on an offscreen canvas and returns it as a PNG blob. The
 * background and white panel go down first, then the texts and QR code, and the avatar comes last.
 * The helpers share one context and set the fill they need themselves, so none relies on what the
 * previous one left. The avatar's clip is the exception: it outlasts its helper.
 */
import { encode } from 'uqr'
import { openPicture } from '@/shell/pictures'
import { formatUrl } from '@/utils/format'

type Context = OffscreenCanvasRenderingContext2D

const WIDTH = 750
const HEIGHT = 1125
const CENTRE = WIDTH / 2
const AVATAR = { side: 132, top: 274 }
const CODE = { side: 340, top: 530 }
const colors = { accent: '#c92d3c', ink: '#20242e', mute: '#676d7d' }

function drawText(context: Context, text: string, top: number, font: string, color: string) {
  context.font = `${font} 'PingFang SC', 'Noto Sans CJK SC', system-ui, sans-serif`
  context.fillStyle = color
  context.textAlign = 'center'
  context.textBaseline = 'top'
  // The last argument squeezes text wider than 570 pixels, so a long name stays on the panel.
  context.fillText(text, CENTRE, top, WIDTH - 180)
}

function drawBox(context: Context, color: string, [left, top, width, height]: number[], radius = 0) {
  context.fillStyle = color
  context.beginPath()
  context.roundRect(left!, top!, width!, height!, radius)
  context.fill()
}

function drawQrCode(context: Context, text: string) {
  const { data, size } = encode(text, { border: 0, ecc: 'M' })
  // Cells are whole pixels to keep their edges sharp, so the code may come out smaller than its
  // box: 33 modules give cells of 10, a code 330 wide, and a left edge at 210.
  const cell = Math.floor(CODE.side / size)
  const left = Math.round(CENTRE - (cell * size) / 2)
  context.fillStyle = colors.ink
  data.forEach((row, y) =>
    row.forEach((isDark, x) => isDark && context.fillRect(left + x * cell, CODE.top + y * cell, cell, cell)),
  )
}

async function drawAvatar(context: Context, address: string) {
  const { side, top } = AVATAR
  const picture = await openPicture(formatUrl(address))
  // Everything that can fail by loading happens before the first stroke, so a failed avatar leaves
  // no empty white ring behind.
  const bitmap = await createImageBitmap(await picture.encode({ width: side, height: side }, 95))
  drawBox(context, 'white', [CENTRE - side / 2 - 8, top - 8, side + 16, side + 16], side)
  context.beginPath()
  context.roundRect(CENTRE - side / 2, top, side, side, side)
  // The clip is not restored, so anything drawn after this would show only inside the circle. The
  // avatar therefore has to stay the last thing drawn.
  context.clip()
  context.drawImage(bitmap, CENTRE - side / 2, top)
}

/** The invitation poster, whose QR code holds `link`. An avatar that can't be had is left out. */
export async function drawPoster(poster: { name: string; avatar?: string; inviteCode: string; link: string }) {
  const canvas = new OffscreenCanvas(WIDTH, HEIGHT)
  const context = canvas.getContext('2d')!
  drawBox(context, colors.accent, [0, 0, WIDTH, HEIGHT])
  drawBox(context, 'rgb(255 255 255 / 8%)', [440, -200, 520, 520], 260)
  drawText(context, 'Tolvar艺术', 84, '700 72px', 'white')
  drawText(context, '备战艺考，学习音乐', 184, '400 34px', 'white')
  drawBox(context, 'white', [60, 340, WIDTH - 120, HEIGHT - 400], 40)
  drawText(context, `${poster.name} 邀请你一起学习`, 440, '600 36px', colors.ink)
  drawQrCode(context, poster.link)
  drawText(context, `邀请码 ${poster.inviteCode}`, 910, '700 44px', colors.accent)
  drawText(context, '扫描二维码，加入Tolvar艺术', 982, '400 28px', colors.mute)
  if (poster.avatar) await drawAvatar(context, poster.avatar).catch(() => undefined)
  return canvas.convertToBlob({ type: 'image/png' })
}
