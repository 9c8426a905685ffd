/** How an invoice is established and secured. The numbers travel to the server and to the host. */
export enum SecureType {
  None = 0,
  Paper = 1,
  /** Old value, only shown. */
  Xmodem = 2,
  /** The professional's card without the Vitale card; a paper care sheet goes with it. */
  SV_Degraded = 3,
  SV_Vitale = 4,
  /** Old value, only shown. */
  Internet = 5,
  /** Loaded into a portable reader and secured at the patient's home. */
  SV_Visite = 6,
  /** Made on the portable reader. */
  SV_TLA = 7,
  /** The Vitale card without the professional's card. */
  SV_Desynchro = 8,
  /** The mode of laboratories. */
  SV_Sans_Vitale = 9,
  HadSsiad = 10,
  HorsNomenclature = 11,
  /** Secured from the phone with its card reader. */
  SV_Mobile = 12,
}
