/** Numbered as the platform numbers the days of a date. */
export enum WeekDay {
  Sunday = 0,
  Monday = 1,
  Thuesday = 2,
  Wednesday = 3,
  Thursday = 4,
  Friday = 5,
  Saturday = 6,
}
