import { chooseBy } from "../../../foundation/enums/chooseBy.js";

/** How far the writings of a treasury account are carried into the next fiscal year. */
export enum eTransferSummaryStatus {
  NotAvailable = 0,
  Done = 1,
  Incomplete = 2,
}

export const eTransferSummaryStatusHelper = {
  toText: chooseBy("KelmEnums.Compta.eTransferSummaryStatus", {
    [eTransferSummaryStatus.NotAvailable]: "Transfert bientôt disponible",
    [eTransferSummaryStatus.Done]: "Transfert terminé",
    [eTransferSummaryStatus.Incomplete]: "Transfert à finaliser",
  }),
};
