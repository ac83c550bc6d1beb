/** The smaller build, without subtitles, DRM and alternative audio, comes without types of its own. */
declare module 'hls.js/light' {
  export { default } from 'hls.js'
}
