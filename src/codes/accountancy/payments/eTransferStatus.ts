import { chooseBy } from "../../../foundation/enums/chooseBy.js";

/** What is left to do with a balance or line that goes into the next fiscal year. */
export enum eTransferStatus {
  Todo = 0,
  /** The carried writing is reconciled, which only the user can undo. */
  ToManuallyProcecss = 1,
  Done = 2,
}

export const eTransferStatusHelper = {
  toText: chooseBy("KelmEnums.Compta.eTransferStatus", {
    [eTransferStatus.Todo]: "A transférer",
    [eTransferStatus.ToManuallyProcecss]: "A corriger manuellement",
    [eTransferStatus.Done]: "A supprimer",
  }),
};
