/** A built-in tariff, which is the same in every zone. */
export class AllowancePriceInfos {
  constructor(
    readonly allowanceCode: string,
    readonly periodBegin: Date,
    readonly periodEnd: Date | null,
    readonly price: number,
  ) {}
}
