/**
 * Draws a sample card of 320 by 202 as an SVG string, with grey bars for the writing and a
 * silhouette for the face. The flag picks one of two fixed fragments, and either is laid over the
 * same ground and wave, so both use the coordinates of the whole card.
 */
const portraitSide = `<circle cx="246" cy="78" r="26" fill="#b9c8dd"/><path d="M198 158c0-34 22-48 48-48s48 14 48 48z" fill="#b9c8dd"/>
<g fill="#8a9bb5"><rect x="28" y="38" width="72" height="10" rx="5"/><rect x="28" y="66" width="110" height="10" rx="5"/><rect x="28" y="94" width="130" height="10" rx="5"/><rect x="28" y="122" width="92" height="10" rx="5"/></g>
<rect x="28" y="168" width="220" height="12" rx="6" fill="#5f7191"/>`

/**
 * The upper bars start at 124 to clear the disc, which ends at x = 98; the lower ones may start at
 * 92, as it ends at y = 100.
 */
const nationalSide = `<circle cx="64" cy="66" r="34" fill="#c92d3c" opacity=".85"/><circle cx="64" cy="66" r="22" fill="#f5c86a"/>
<g fill="#8a9bb5"><rect x="124" y="46" width="150" height="14" rx="7"/><rect x="124" y="76" width="110" height="14" rx="7"/><rect x="92" y="144" width="160" height="10" rx="5"/><rect x="92" y="166" width="128" height="10" rx="5"/></g>`

/** A sample of either side of an identity card. */
export const identityCard = (isPortrait: boolean) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 320 202"><rect width="320" height="202" rx="14" fill="#e8eef6"/>
<path d="M0 120Q80 80 160 120T320 120V202H0z" fill="#dbe5f1"/>${isPortrait ? portraitSide : nationalSide}</svg>`
