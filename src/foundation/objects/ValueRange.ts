type RangeValue = number | string | Date;

/** A range that holds its bounds. A null bound leaves it open. */
export class ValueRange<T extends RangeValue = RangeValue> {
  min: T | null;
  max: T | null;

  constructor(min: T | null | undefined, max: T | null | undefined) {
    this.min = min ?? null;
    this.max = max ?? null;
  }

  isDateRange(): boolean {
    return this.min instanceof Date || this.max instanceof Date;
  }

  /** A missing value counts as inside where the range is open at either end. */
  isBetween(value: T | null | undefined): boolean {
    if (value == null) return this.min == null || this.max == null;
    // What doesn't compare, such as an invalid date, violates no bound.
    return !(this.min != null && this.min > value) && !(this.max != null && value > this.max);
  }

  /**
   * Whether an end of this range lies in the other one; an open end counts only where the other is open too.
   * A range that encloses the other isn't in it: two ranges overlap when either is in the other.
   */
  isInRange(other: ValueRange<T>): boolean;
  isInRange(min: T | null, max: T | null): boolean;
  isInRange(...range: [other: ValueRange<T>] | [min: T | null, max: T | null]): boolean {
    const other = range.length === 1 ? range[0] : new ValueRange(...range);
    return (
      ((this.min != null || other.min == null) && other.isBetween(this.min)) ||
      ((this.max != null || other.max == null) && other.isBetween(this.max))
    );
  }
}
