/**
 * Paging mode of a list, with a single value so far.
 */
export enum eListPagingMode {
  SkipCount = 0,
}
