/** The size of a picture in pixels; undefined when it can't be read in time. */
export function pictureSize(url: string, timeout = 2000) {
  const picture = new Image()
  return new Promise<{ width: number; height: number } | undefined>((resolve) => {
    const settle = () =>
      resolve(picture.naturalWidth ? { width: picture.naturalWidth, height: picture.naturalHeight } : undefined)
    picture.onload = settle
    picture.onerror = settle
    setTimeout(settle, timeout)
    picture.src = url
  })
}
