/** One of the three work-accident blocks of Vitale data. */
export class WorkAccidentData {
  constructor(
    readonly AmoCode: string | null,
    readonly BgdhCode: string | null,
    readonly Identifier: string | null,
    readonly ADRiRightsSupportCode: string | null = null,
  ) {}
}
