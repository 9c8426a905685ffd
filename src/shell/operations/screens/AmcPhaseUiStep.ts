/** The host's screens for the AMC phase and for the corrections of an invoice. */
export const AmcPhaseUiStep = {
  AmcConventionList: "AmcConventionList",
  EditAmcAmount: "EditAmcAmount",
  EditAmcConvention: "EditAmcConvention",
  EditAmoPart: "EditAmoPart",
  EditInvoiceItems: "EditInvoiceItems",
  EditParams: "EditParams",
  SelectAmcConventionAbsenceAction: "SelectAmcConventionAbsenceAction",
  SelectAmcFormula: "SelectAmcFormula",
  SelectEditStsAction: "SelectEditStsAction",
} as const;

export type AmcPhaseUiStep = keyof typeof AmcPhaseUiStep;
