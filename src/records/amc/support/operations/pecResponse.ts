/*
 * Handles the PEC response of a support as one set of five fields, and compares its third-paying
 * mode with the invoice's. The comparison has three levels: a plain yes or no, a validation result
 * with its message, and a check that shows the message and calls back. Without a presented
 * response, every mode is compatible.
 */
import { AmcPecResponseThirdPayingMode } from "../../../../codes/amc/AmcPecResponseThirdPayingMode.js";
import { isOneOf } from "../../../../foundation/enums/isOneOf.js";
import type { InputsValidationResult } from "../../../../services/popups/InputsValidationResult.js";
import { engine } from "../../../../shared.js";
import type { AmcSupportBase } from "../AmcSupportBase.js";

/** The complementary's answer to a coverage request (PEC). It holds for one invoicing: a patient's file doesn't keep it. */
export interface PecResponseDatas {
  /**
   * While this is false, the mode below is not compared with the invoice's.
   */
  readonly pecResponsePresentation: boolean;
  readonly pecResponseByThisAmc: boolean;
  readonly pecPeriodValid: boolean;
  readonly pecThirdPayingMode: AmcPecResponseThirdPayingMode;
  readonly pecReference: string | null;
}

/**
 * A response that specifies no mode counts as third-paying, so it conflicts with an invoice
 * outside third-paying. Any other value, `None` included, counts as outside third-paying.
 */
const isThirdPayingMode = isOneOf(
  AmcPecResponseThirdPayingMode.ThirdPaying,
  AmcPecResponseThirdPayingMode.NotSpecified,
);

const modeText = (isThirdPaying: boolean) => (isThirdPaying ? "TP AMC" : "HTP AMC");

export function getPecResponseDatas(this: AmcSupportBase): PecResponseDatas {
  // The result is a new object, so later changes to the support's fields don't reach it.
  return {
    pecResponsePresentation: this.PecResponsePresentation,
    pecResponseByThisAmc: this.PecResponseByThisAmc,
    pecPeriodValid: this.PecPeriodValid,
    pecThirdPayingMode: this.PecThirdPayingMode,
    pecReference: this.PecReference,
  };
}

/**
 * Overwrites all five fields, so nothing of an earlier response remains.
 */
export function setPecResponseDatas(this: AmcSupportBase, response: PecResponseDatas): void {
  this.PecResponsePresentation = response.pecResponsePresentation;
  this.PecResponseByThisAmc = response.pecResponseByThisAmc;
  this.PecPeriodValid = response.pecPeriodValid;
  this.PecThirdPayingMode = response.pecThirdPayingMode;
  this.PecReference = response.pecReference;
}

export function clearPecResponseDatas(this: AmcSupportBase): void {
  // Goes through the setter, so a field added to `PecResponseDatas` has to be given its empty
  // value here too. The reference becomes an empty string, not null.
  this.setPecResponseDatas({
    pecResponsePresentation: false,
    pecResponseByThisAmc: false,
    pecPeriodValid: false,
    pecThirdPayingMode: AmcPecResponseThirdPayingMode.None,
    pecReference: "",
  });
}

export function isPecThirdPayingModeCompatible(this: AmcSupportBase, isAmcThirdPaying: boolean): boolean {
  // With a presented response in `ThirdPaying`, an invoice in third-paying compares true with true
  // and fits; one outside it compares true with false and doesn't.
  return !this.PecResponsePresentation || isThirdPayingMode(this.PecThirdPayingMode) === isAmcThirdPaying;
}

export function validatePecThirdPayingModeCompatiblity(
  this: AmcSupportBase,
  isAmcThirdPaying: boolean,
): InputsValidationResult {
  if (this.isPecThirdPayingModeCompatible(isAmcThirdPaying)) return new engine.InputsValidationResult(true);
  const asked = modeText(isAmcThirdPaying);
  // There are only two sides, so a mismatch means that the response is on the opposite one. For an
  // invoice in third-paying, the message sets « TP AMC » against « HTP AMC ».
  return new engine.InputsValidationResult(
    "",
    `Le mode « ${asked} » est incompatible avec le mode « ${modeText(!isAmcThirdPaying)} » indiqué sur la réponse de prise en charge AMC.`,
    `Mode ${asked} incompatible`,
  );
}

/** Tells the user of an incompatible mode before it calls back. */
export function checkPecThirdPayingModeCompatiblity(
  this: AmcSupportBase,
  isAmcThirdPaying: boolean,
  callback: (isCompatible: boolean) => void,
): void {
  const result = this.validatePecThirdPayingModeCompatiblity(isAmcThirdPaying);
  // A compatible mode calls back at once, before this method returns; otherwise the callback is
  // handed to the message box.
  if (result.success) callback(true);
  else result.showInvalidMsgBox(callback);
}
