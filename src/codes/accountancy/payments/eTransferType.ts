import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { eAccountType } from "../eAccountType.js";

/** A line to carry into the next fiscal year, or to take back from it. */
export enum eTransferType {
  NotPointedOrDeposedToTransfer = 0,
  TransferedToRemove = 1,
}

/** A page's list keeps the number of the account type as a text. */
const text = (ofCheck: string, ofMovement: string) => (accountType?: eAccountType | null) =>
  Number(accountType) === eAccountType.CheckTreasury ? ofCheck : ofMovement;

export const eTransferTypeHelper = {
  toText: chooseBy<eTransferType, string, [accountType?: eAccountType | null]>("KelmEnums.Compta.eTransferType", {
    [eTransferType.NotPointedOrDeposedToTransfer]: text("Chèque non déposé", "Mouvement non pointé"),
    [eTransferType.TransferedToRemove]: text("Chèque transféré et déposé", "Mouvement transféré et pointé"),
  }),
};
