/** The format of a stored document. */
export enum eDocFormat {
  /** Black and white. */
  BNImage = 0,
  ColorImage = 1,
  Bmp = 2,
  Tiff = 3,
  Pdf = 4,
}
