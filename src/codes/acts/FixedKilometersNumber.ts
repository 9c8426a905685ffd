/** The kilometres that are deducted from the distance before it is billed: each number is their count. */
export enum FixedKilometersNumber {
  Plain = 4,
  Montain = 2,
  Special = 0,
  None = 0,
}
