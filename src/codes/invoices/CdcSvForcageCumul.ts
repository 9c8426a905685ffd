/** Two forcing codes of one invoice and the single letter that is sent for both. */
export class CdcSvForcageCumul {
  constructor(
    /** Two letters in alphabetical order. */
    readonly codes: string,
    readonly cumul: string,
  ) {}
}
