import { chooseBy } from "../../../foundation/enums/chooseBy.js";

/** What became of an asset's writing. A link opens the screen that keeps it from being deleted. */
export enum eAssetWritingUndeletableState {
  NotDeleted = 0,
  Deleted = 1,
  Reverted = 2,
  Deposited = 3,
  Reconciled = 4,
}

const enumName = "KelmEnums.Compta.eAssetWritingUndeletableState";

export const AssetWritingUndeletableStateHelper = {
  toLinkButtonText: chooseBy<eAssetWritingUndeletableState, string>(enumName, {
    [eAssetWritingUndeletableState.Deposited]: "Ouvrir les mouvements financiers",
    [eAssetWritingUndeletableState.Reconciled]: "Ouvrir le rapprochement",
  }),

  toIcon: chooseBy<eAssetWritingUndeletableState, string>(enumName, {
    [eAssetWritingUndeletableState.Deposited]: "qfx-financial_movement",
    [eAssetWritingUndeletableState.Reconciled]: "qfx-compta-rapprochement",
  }),
};
