/**
 * Draws one fixed night scene as an SVG string, the same at each call. The glints are worked out
 * once, when the module loads, from pairs of a depth below y = 232 and a width, each centred on x
 * = 330 under the moon: [14, 54] becomes "M303 246h54". Sky and lake are painted first, then the
 * glow, the moon, the hills and the glints over them.
 */
const glints = [
  [0, 70],
  [14, 54],
  [30, 96],
  [48, 64],
  [68, 120],
  [92, 84],
]
  .map(([down, width]) => `M${330 - width! / 2} ${232 + down!}h${width}`)
  .join('')

/** The moon over a still lake. */
export const moonlightPicture = () =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 640 360" width="640" height="360">
<linearGradient id="sky" x2="0" y2="1"><stop stop-color="#1c2340"/><stop offset="1" stop-color="#4a5a8c"/></linearGradient>
<linearGradient id="lake" x2="0" y2="1"><stop stop-color="#3c4a78"/><stop offset="1" stop-color="#161b33"/></linearGradient>
<radialGradient id="glow"><stop stop-color="#fff3d0" stop-opacity=".5"/><stop offset="1" stop-color="#fff3d0" stop-opacity="0"/></radialGradient>
<path fill="url(#sky)" d="M0 0h640v222H0z"/><path fill="url(#lake)" d="M0 220h640v140H0z"/>
<circle cx="330" cy="112" r="130" fill="url(#glow)"/><circle cx="330" cy="112" r="42" fill="#fdf0cc"/>
<path fill="#141a33" d="M0 222v-34l70-26 60 22 76-40 84 58 20 20zM640 222v-46l-62-18-78 36-64 10-40 18z"/>
<path stroke="#fdf0cc" stroke-width="4" stroke-linecap="round" opacity=".55" d="${glints}"/>
<g fill="#fff" opacity=".7"><circle cx="80" cy="50" r="1.6"/><circle cx="170" cy="90" r="1.2"/><circle cx="232" cy="34" r="1.4"/><circle cx="470" cy="60" r="1.6"/><circle cx="548" cy="108" r="1.2"/><circle cx="596" cy="38" r="1.5"/></g></svg>`
