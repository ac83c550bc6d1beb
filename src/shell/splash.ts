/** The picture that covers the start; closing it twice does no harm. */
export function closeSplash() {
  const splash = document.getElementById('splash')
  if (!splash) return
  splash.style.opacity = '0'
  setTimeout(() => splash.remove(), 300)
}
