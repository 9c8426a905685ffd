/** The formulas that the engine proposes itself. */
export const DefaultAmcFormulaCode = {
  None: "",
  Default: "052",
  CmuCorAmeCorAcsTpi: "052",
  AmeB: "060",
} as const;

export type DefaultAmcFormulaCode = (typeof DefaultAmcFormulaCode)[keyof typeof DefaultAmcFormulaCode];
