/** An uploaded file that has been opened. */
export interface BookDocument {
  totalPages: number
  /** The page, counted from 1, as an SVG picture. */
  draw: (page: number) => string | Promise<string>
}
