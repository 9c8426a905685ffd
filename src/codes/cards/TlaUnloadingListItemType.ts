import { chooseBy } from "../../foundation/enums/chooseBy.js";

/** The kind of a row of the portable reader's unloading list. */
export enum TlaUnloadingListItemType {
  /** An FSE made on the reader. */
  FseTla = 0,
  TlaBeneficiary = 1,
  /** An invoice prepared on the workstation. */
  FsePdT = 2,
  /** A degraded invoice whose securing was postponed. */
  DegradedReportedToSecure = 3,
  DesynchroToSecure = 4,
}

export const TlaUnloadingListItemTypeHelper = {
  toText: chooseBy("KelmEnums.TlaUnloadingListItemType", {
    [TlaUnloadingListItemType.FseTla]: "FSE TLA",
    [TlaUnloadingListItemType.TlaBeneficiary]: "Bénéficiaire",
    [TlaUnloadingListItemType.FsePdT]: "Facture PdT",
    [TlaUnloadingListItemType.DegradedReportedToSecure]: "Dégradé",
    [TlaUnloadingListItemType.DesynchroToSecure]: "Désynchro",
  }),
};
