/** The digits of the three codes that make up an AMO organisation's code. */
export enum eAmoCodeComponentLength {
  RegimeCodeLength = 2,
  CaisseCodeLength = 3,
  CentreCodeLength = 4,
}
