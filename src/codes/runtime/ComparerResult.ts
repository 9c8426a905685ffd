/** How a first value compares with a second. The numbers suit the platform's sort. */
export enum ComparerResult {
  Smaller = -1,
  Equal = 0,
  Greater = 1,
}
