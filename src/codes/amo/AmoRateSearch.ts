/**
 * What the rows of the coverage table answer and ask when the rate of the mandatory insurer is searched. The search
 * takes the most specific rows first: it steps from the highest number down to `Ignore`.
 */

/** A row's answer to a question about the invoice. */
export enum Response {
  None = 0,
  /** The row holds whatever the answer. */
  Ignore = 1,
  No = 2,
  Yes = 3,
}

export enum Reimbursement {
  Yes = 1,
  No = 2,
}

/** Where the exemption code and the rate come from. */
export enum ReimbursementType {
  /** The row's own. */
  ExemptionCode = 1,
  /** Those of the coverage code that the row names. */
  CoverageCode = 2,
  /** No exemption, and the rate of the act. */
  DefaultRate = 3,
}

/** Whether the speciality or the allowance must be in the row's list. */
export enum SearchInList {
  None = 0,
  Ignore = 1,
  No = 2,
  Yes = 3,
}

/** Whether the row allows an electronic claim. */
export const FseAllowingResponse = {
  Ignore: " ",
  No: "N",
  Yes: "O",
} as const;

export type FseAllowingResponse = (typeof FseAllowingResponse)[keyof typeof FseAllowingResponse];
