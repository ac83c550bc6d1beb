import { compression } from 'vite-plugin-compression2'

/** Writes a .br and a .gz file beside each text file. Browsers accept brotli only over HTTPS and on loopback. */
export const compress = () =>
  compression({ algorithms: ['brotliCompress', 'gzip'], threshold: 512, logLevel: 'silent' })
