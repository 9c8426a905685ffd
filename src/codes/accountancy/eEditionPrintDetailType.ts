/**
 * Lets a printed edition show the details, the summary or both.
 */
export enum eEditionPrintDetailType {
  Detail = 0,
  Summary = 1,
  All = 2,
}
