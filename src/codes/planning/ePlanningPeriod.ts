export enum ePlanningPeriod {
  Month = 0,
  /** One line for each nurse or tour. */
  Week = 1,
}
