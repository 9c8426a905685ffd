import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { PhaseAmcMode } from "./PhaseAmcMode.js";

/** Why the STS pricing service is called. */
export enum StsCallManagerMode {
  Invoicing = 0,
  /** To choose an AMC formula from the patient's record. */
  AmcFormulaSelection = 1,
}

export const StsCallManagerModeHelper = {
  toStsCallManagerMode: chooseBy<PhaseAmcMode, StsCallManagerMode>("KelmEnums.PhaseAmcMode", {
    [PhaseAmcMode.Invoicing]: StsCallManagerMode.Invoicing,
    [PhaseAmcMode.AmcFormulaSelection]: StsCallManagerMode.AmcFormulaSelection,
  }),
};
