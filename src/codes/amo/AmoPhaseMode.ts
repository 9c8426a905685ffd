/** Why the AMO phase runs; each mode has its own steps. */
export enum AmoPhaseMode {
  Invoicing = 0,
  /** To choose an AMC formula from the patient's complementary support. */
  AmcFormulaSelection = 1,
  /** To price an invoicing without making it. */
  NgapInvoicingSimulate = 2,
}
