/** What a record is about to send of one member. A rule of the record may replace the value or the name. */
export class ValueBag {
  constructor(
    public value: unknown,
    public propertyName: string,
  ) {}
}
