/**
 * Filter on documents, where zero selects the missing ones, not all.
 */
export enum eFseDreDocumentState {
  MissingDocument = 0,
  All = 1,
}
