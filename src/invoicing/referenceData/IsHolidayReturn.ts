export class IsHolidayReturn {
  /** Only a public holiday has one, which is empty where the holidays were loaded as plain dates. */
  label?: string;

  constructor(
    public isHoliday: boolean,
    label?: string,
  ) {
    if (label !== undefined) this.label = label;
  }
}
