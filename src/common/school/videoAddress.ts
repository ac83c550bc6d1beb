/** The server may write "\" in a video's address. */
export const videoAddress = (url = '') => url.replaceAll('\\', '/')
