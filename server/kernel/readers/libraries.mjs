// Loaded before the TypeScript loader, which would spend seconds rewriting these large files.
import '@e965/xlsx'
import 'mediabunny'
import 'pdfjs-dist/legacy/build/pdf.mjs'
import 'pdfjs-dist/legacy/build/pdf.worker.mjs'
