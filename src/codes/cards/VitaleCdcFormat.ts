/** The version of the SESAM-Vitale rules (1.31 or 1.40) in which a card's data are laid out. */
export enum VitaleCdcFormat {
  Cdc131 = 0,
  Cdc140 = 1,
}
