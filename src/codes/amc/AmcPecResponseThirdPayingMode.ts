/** What a complementary insurer's agreement to cover (PEC) says of third-party payment. */
export enum AmcPecResponseThirdPayingMode {
  None = 0,
  ThirdPaying = 1,
  OffThirdPaying = 2,
  NotSpecified = 3,
}
