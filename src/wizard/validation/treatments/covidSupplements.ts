/*
 * Checks whether the acts of a treatment can carry the Covid supplements that apply to it. The
 * EHPAD supplement is refused outright for unsuitable acts, and both supplements ask for
 * confirmation when a suitable act has a quantity above 1. Each check answers through its
 * callback, either immediately or when the dialog is closed. The user's consent is stored in a
 * flag on the treatment, one per supplement, so that a later run doesn't ask again.
 */
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { textButton } from "../../../foundation/messages/textButton.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { CovidPositiveTestSupplementManager } from "../../../rules/ngap/covid/CovidPositiveTestSupplementManager.js";
import { CovidSupplementManager } from "../../../rules/ngap/covid/CovidSupplementManager.js";
import { EhpadSupplementManager } from "../../../rules/ngap/covid/EhpadSupplementManager.js";
import { NurseConstants } from "../../../rules/ngap/tables/NurseConstants.js";
import { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { onAnswer, silentFailure, success, type ValidateCallback } from "../../../services/popups/inputsValidation.js";
import type { InputsValidator } from "../InputsValidator.js";

const { Ok, Cancel } = DialogResult;

interface Supplement {
  readonly name: string;
  /** Remembers on the treatment that the user went on. */
  readonly flag:
    | "covidEhpadSupplementQuantityIncompatibilityForcing"
    | "covidPositiveTestSupplementQuantityIncompatibilityForcing";
}

const ehpad: Supplement = {
  name: EhpadSupplementManager.covidSupplementName,
  flag: "covidEhpadSupplementQuantityIncompatibilityForcing",
};

const positiveTest: Supplement = {
  name: CovidPositiveTestSupplementManager.covidSupplementName,
  flag: "covidPositiveTestSupplementQuantityIncompatibilityForcing",
};

/**
 * One tuple for all arguments, so each check can read the few it needs and pass the whole run on
 * to confirmQuantity unchanged.
 */
type Run = [validator: InputsValidator, treatment: Treatment, prescription: Prescription, next: ValidateCallback];

/** The supplement is asked for the whole treatment, so each of its acts must be able to carry it. */
export function validateEhpadSupplement(...run: Run): void {
  const [, treatment, , next] = run;
  // Refusals come before the question about quantities: consent to a quantity couldn't make an
  // unsuitable act acceptable.
  const refusal = treatment.EhpadSupplement ? findEhpadRefusal(treatment) : null;
  if (refusal) {
    refusal.message +=
      "<br/><br/>Décochez la case <strong>Facturer systématiquement un complément de cotation (Covid - 19 en EHPAD)</strong> ou saisissez les actes dans <strong>différents traitements</strong>.";
    next(new InputsValidationResult("TreatmentCares", refusal));
  } else if (treatment.EhpadSupplement) confirmQuantity(ehpad, ...run);
  else next(success());
}

/**
 * The supplement applies if the patient has at least one positive test period for this treatment.
 * Without a patient the periods are taken as empty and the step succeeds.
 */
export function validateCovidPositiveSupplement(...run: Run): void {
  const [, treatment, { Patient, PrescriptionDate }, next] = run;
  const periods = Patient ? treatment.getCovidPositiveTestPeriods(Patient, PrescriptionDate) : [];
  if (periods.length > 0) confirmQuantity(positiveTest, ...run);
  else next(success());
}

/** A line that has no quotation yet is left to the check of the acts. */
const getQuotedCares = (treatment: Treatment): TreatmentCare[] =>
  treatment.getNotDeletedTreatmentCares().filter((care) => care.isCareInfoComplete() === null);

const mayCarrySupplement = (care: TreatmentCare): boolean =>
  NurseConstants.covidSupplementAllowedAllowanceCodes.includes(care.AllowanceCode);

/**
 * Looks for an act with an unsuitable allowance code first, then for one whose NGAP name is
 * forbidden, and reports only the first it finds. An act without an NGAP entry can't fail the
 * second test.
 */
function findEhpadRefusal(treatment: Treatment): MessageBoxInfo | null {
  const cares = getQuotedCares(treatment);
  const date = treatment.getCareInfoRefDate();
  const byCode = cares.find((care) => !mayCarrySupplement(care));
  if (byCode) {
    return CovidSupplementManager.buildCovidSupplementAllowanceCodeIncompatibilityMessageBoxInfo(
      ehpad.name,
      byCode.toCotationName(date),
      byCode.AllowanceCode,
    );
  }
  const byName = cares.find(({ ngap }) => ngap && NurseConstants.ehpadSupplementForbiddenNgaps.includes(ngap.NgapName));
  if (!byName) return null;
  return CovidSupplementManager.buildCovidSupplementNgapIncompatibilityMessageBoxInfo(
    ehpad.name,
    byName.toCotationName(date),
  );
}

/** Shows its question itself, and goes on from the answer without a restart. */
function confirmQuantity({ name, flag }: Supplement, ...[validator, treatment, prescription, next]: Run): void {
  const date = treatment.getCareInfoRefDate();
  // A missing quantity counts as 1 and raises no question, whereas 2 does.
  const quantityOf = (care: TreatmentCare) => care.getCareInfo(date).Quantity ?? 1;
  // Acts that can't carry the supplement are skipped, so their quantity doesn't matter here.
  const care = getQuotedCares(treatment).find((other) => mayCarrySupplement(other) && quantityOf(other) > 1);
  // Once no act is concerned any more, the earlier consent lapses. Otherwise a quantity raised
  // again later would be accepted without asking.
  if (!care) treatment[flag] = false;
  if (!care || treatment[flag]) {
    next(success());
    return;
  }

  // Builds the handler for one button. The flag is written before the run goes on, so whatever
  // follows already sees the answer. Declining also clears it, and fails without a second message
  // since the user has just read the question.
  const settle = (goesOn: boolean) => () => {
    treatment[flag] = goesOn;
    next(goesOn ? success() : silentFailure());
  };
  const box = CovidSupplementManager.buildCovidSupplementQuantityIncompatibilityMessageBoxInfo(
    name,
    care.toCotationName(date),
    quantityOf(care),
  );
  // Added before the box is shown, so the question also says which prescription and treatment it
  // concerns.
  box.message = validator._addPrescriptionInfos(box.message, prescription, treatment);
  box.dialogResultTextButtons = [
    textButton("Continuer, je vérifierai lors de la facturation", Ok, "check", false),
    textButton("Corriger", Cancel, "times", true),
  ];
  // The run waits here: next is called from the chosen handler, not when this function returns.
  box.dialogResultCallback = onAnswer({ [Ok]: settle(true), [Cancel]: settle(false) });
  showAndCallback(box);
}
