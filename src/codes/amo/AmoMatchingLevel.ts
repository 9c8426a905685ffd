/** How many of its three codes an organisation shares with another, counted from the regime on. */
export enum AmoMatchingLevel {
  None = 0,
  Regime = 1,
  Caisse = 2,
  Centre = 3,
}
