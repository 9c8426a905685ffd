/*
 * Tells the five support actions that count as a source from the rest, and builds the failed
 * result for a missing choice.
 */
import { AmcSupportAction } from "../../../codes/amc/AmcSupportAction.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { failure } from "../../../services/popups/inputsValidation.js";

/** The choices that name where a complementary comes from. */
export const isSource = isOneOf(
  AmcSupportAction.SelectVitaleCardAmc,
  AmcSupportAction.SelectPatientFileAmc,
  AmcSupportAction.EditPrescriptionAmcSupport,
  AmcSupportAction.SelectAttestationAmo,
  AmcSupportAction.SelectVitaleADRiAmc,
);

/**
 * Callers supply only the message; the field name and the last text are the same for each of them.
 */
export const requireChoice = (message: string): InputsValidationResult =>
  failure("amcSupportAction", message, "Complémentaire non sélectionnée");
