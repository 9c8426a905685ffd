import { CategoryCodeHelper } from "../../codes/people/professionals/CategoryCodeHelper.js";
import { NationalIdentificationType } from "../../codes/people/professionals/NationalIdentificationType.js";
import {
  eExecutePracticeMode,
  eExecutePracticeModeHelper,
} from "../../codes/people/substitutes/eExecutePracticeMode.js";
import { isCndaMode } from "../../codes/runtime/isCndaMode.js";
import { globals } from "../../shared.js";
import type { HpEditionViewModel } from "./HpEditionViewModel.js";
import { isSignatureChanged } from "./OpeningValues.js";

/** Also for a stored record, so that a card can complete one that was keyed in. */
export function uiIsHasCpsVisible(this: HpEditionViewModel): boolean {
  const { model } = this;
  if (model.SmartcardRead) return false;
  if (model.isSubstitute()) return isCndaMode() || globals.KelmConfig.isOnlyCentreSanteHps();
  return model.isTitular() || model.isSubstituteWithCPS();
}

/** A substitute who is identified by their RPPS number doesn't enter it twice. */
export function uiIsRppsInfosVisible(this: HpEditionViewModel): boolean {
  const { model } = this;
  if (!model.isSubstituteWithCPS()) return model.isTitularOrSubstitute();
  return model.NationalIdentificationType !== NationalIdentificationType.RPPS;
}

export function isPracticeModeVisible(this: HpEditionViewModel): boolean {
  const { model } = this;
  if (model.isSubstituteWithCPS()) return false;
  return model.isInvoicingContextInfosRequired() || model.isSubstituteSmartcardContext();
}

/** The centre's own fields; its employees have none. */
export function showHealthCenter(this: HpEditionViewModel): boolean {
  return this.model.isTitular() && CategoryCodeHelper.isHealthCenter(this.model);
}

/** A titular without a card may fill in the context of their number, though nothing requires it. */
export function isInvoicingContextInfosVisible(this: HpEditionViewModel): boolean {
  const { model } = this;
  return model.isInvoicingContextInfosRequired() || (model.isTitular() && model.hasInvoicingNumber());
}

/** Who says that there is a card reads it first, since it fills these fields. */
export function isProfessionalInfoVisible(this: HpEditionViewModel): boolean {
  return this.uiIsInvoicingNumberVisible() && !(this.hasCps && this.uiIsHasCpsVisible());
}

export function uiIsInvoicingNumberVisible(this: HpEditionViewModel): boolean {
  return this.model.isTitular() || this.model.isSubstituteOrSubstituteWithCPS();
}

/** Invoicing reads this choice on the holder, not on the substitute. */
export function uiIsSubstituteSecureInvoicingVisible(this: HpEditionViewModel): boolean {
  return this.model.isTitular();
}

/** Only the approval tests create the substitute's account from the form. */
export function isSubstituteWithCpsUserPasswordVisible(this: HpEditionViewModel): boolean {
  return this.model.isSubstituteWithCPS() && this.model.isNew() && isCndaMode();
}

export function isConventionalCodeSelected(this: HpEditionViewModel): boolean {
  return this.model.ConventionalCode != null;
}

export function uiGetManageReplacementTitle(this: HpEditionViewModel): string {
  if (!globals.KelmConfig.isOnlyCentreSanteHps()) return "Gérer les remplacements";
  return this.model.isTitular() ? "Gérer les salariés" : "Gérer les centres de soins employeurs";
}

export function uiGetSubstituteLabel(this: HpEditionViewModel): string {
  return eExecutePracticeModeHelper.toText(eExecutePracticeMode.Substitute, this.model.InvoicingNumber);
}

export function uiGetSubstituteWithCpsLabel(this: HpEditionViewModel): string {
  return eExecutePracticeModeHelper.toText(eExecutePracticeMode.SubstituteWithCPS);
}

/** The server doesn't know a signature that was just scanned. */
export function getSrcImageSignature(this: HpEditionViewModel): string {
  const { model } = this;
  if (!model.signatureExists()) return "";
  if (model.isNew() || isSignatureChanged(model, this.opening)) return `data:image/png;base64,${model.Signature}`;
  return globals.KelmConfig.buildUrlFromController(this.downloadSignatureUrl);
}
