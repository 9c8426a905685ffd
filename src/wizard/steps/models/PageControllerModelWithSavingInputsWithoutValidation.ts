/** What the tabbed editor asks of a step's model when the user goes back. */
export interface PageControllerModelWithSavingInputsWithoutValidation {
  isSavingInputsWithoutValidationAllowed(): boolean;
  /** Only called where it is allowed. */
  saveInputsWithoutValidation(onSaved: (success: boolean) => void): void;
}
