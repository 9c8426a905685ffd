/** Who paid a revenue. */
export enum ePayerType {
  None = 0,
  Patient = 1,
  Amo = 2,
  Amc = 3,
  HadSsiad = 4,
  Other = 5,
}
