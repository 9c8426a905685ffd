import { chooseBy } from "../../foundation/enums/chooseBy.js";

const codes = {
  None: "",
  Percent: "P",
  /** In euros. */
  Amount: "M",
} as const;

/** What the value of a formula's parameter is. */
export type AmcFormulaParamValueType = (typeof codes)[keyof typeof codes];

export const AmcFormulaParamValueType = {
  ...codes,

  /** The options of the number box in which the value is edited. A percentage is shown as it is, unscaled. */
  getNumericTextBoxOptions: chooseBy<AmcFormulaParamValueType, { min: number; format: string; step: number }>(
    "svEnums.AmcFormulaParamValueType",
    {
      [codes.Amount]: { min: 0, format: "c", step: 0.01 },
      [codes.Percent]: { min: 0, format: "###,##0.00 '%'", step: 1 },
    },
  ),
};
