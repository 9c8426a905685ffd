/** Whether a secondary end point is valid: it is when built without a message. */
export class SecondaryEndPointValidationResult {
  readonly success: boolean;
  readonly errorMessage?: string;

  constructor(errorMessage?: string | null) {
    this.success = errorMessage === undefined;
    if (!this.success) this.errorMessage = errorMessage || "Le critère secondaire est invalide.";
  }
}
