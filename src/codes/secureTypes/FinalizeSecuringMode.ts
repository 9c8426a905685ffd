/** How a securing that was put off is finished. */
export enum FinalizeSecuringMode {
  FinalizeDegradedSecurity = 0,
  FinalizeVitaleDesynchroSecurity = 1,
}
