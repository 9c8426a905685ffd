/** Settings of the services that price the complementary part (STS). */
export class StsParameter {
  /** No invoice is priced by STS. */
  IsStsDeactivated = false;
  AskConfirmationBeforeStsAmcPricing = false;
  /** Shows the diagnoses of the comment level too. */
  IsStsCommentVisible = false;
  /** Shows the label of an AMC formula with the formula. */
  IsStsAmcFormulaTextVisible = false;
}
