/** The separators of the text in which a formula's parameters are stored: "3=10000/P:OF?10000;..." */
export const AmcFormulaParamSeparator = {
  None: "",
  Param: ";",
  Value: "=",
  Type: "/",
  StsTops: ":",
  DefaultValue: "?",
} as const;

export type AmcFormulaParamSeparator = (typeof AmcFormulaParamSeparator)[keyof typeof AmcFormulaParamSeparator];
