/** Why the AMC phase runs. */
export enum PhaseAmcMode {
  Invoicing = 0,
  /** To choose an AMC formula from the patient's record. */
  AmcFormulaSelection = 1,
}
