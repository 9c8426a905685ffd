/** How the translation of an FSE of a portable reader went, and the search for a stored invoice with its number. */
export enum FseTlaTranslateState {
  None = 0,
  /** The stored invoice has the same secured data. */
  AlreadyImported = 1,
  /** The stored invoice is another one. */
  Doublon = 2,
  /** The mandatory insurer's recipient organisation wasn't found. */
  ImpossibleCodification = 3,
  ErrorDuringTranslate = 4,
  B2IsCorrupt = 5,
}
