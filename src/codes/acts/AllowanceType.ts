/*
 * Tells an act from what is added to it, and gives each its French text; None takes the text that
 * combo boxes share for an empty choice.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { comboBoxDefaultEmptyValueText } from "../../foundation/objects/Values.js";

export enum AllowanceType {
  None = 0,
  /** Added to an act: travel and increases. */
  Secondary = 1,
  /** The act itself. */
  Support = 2,
}

export const AllowanceTypeHelper = {
  toText: chooseBy<AllowanceType, string>("svEnums.AllowanceType", {
    [AllowanceType.None]: comboBoxDefaultEmptyValueText,
    [AllowanceType.Secondary]: "Prestation secondaire",
    [AllowanceType.Support]: "Prestation support",
  }),
};
