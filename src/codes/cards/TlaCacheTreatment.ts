/** What to do with a row of the portable reader's unloading list. */
export enum TlaCacheTreatment {
  /** Not chosen yet. */
  Undefined = 0,
  Delete = 1,
  /** Creates a patient. */
  Create = 2,
  /** Updates the linked patient. */
  Update = 3,
  /** Attaches the data to a patient that the user picks. */
  Attach = 4,
  Import = 5,
  /** The AMO organisation of the unloaded FSE was not found. */
  ImpossibleCodification = 6,
  /** The FSE follows the treatment of the beneficiary unloaded with it. */
  DependOnBeneficiaryTreatment = 7,
  /** Another invoice with the same number is stored. */
  Doublon = 8,
  /** The same FSE is stored. */
  AlreadyImported = 9,
  /** Imports the FSE without its AMO organisation. */
  ImportImpossibleCodification = 10,
  SecureDegraded = 11,
  ToReloadInTla = 12,
  CancelInvoice = 13,
  SecureDegradedDesynchro = 14,
  ReloadInTla = 15,
  /** Finishes at once the securing that was left for later. */
  FinalizeSecurity = 16,
  ErrorDuringTranslate = 17,
  /** The secured data of the FSE are corrupt. */
  B2IsCorrupt = 18,
}
