/**
 * Holds a begin and an end date, both changeable, as given.
 */
export class InstantPeriod {
  constructor(
    public beginDate: Date,
    public endDate: Date,
  ) {}
}
