/*
 * Decides whether the chosen care type fits the prescription, and applies it once nothing objects.
 * The checks run in a fixed order and stop at the first finding: the choice itself, the exemption
 * code, the basic AME, then the question about the work accident sheet. After a success the care
 * type is applied to the prescription and the ALD check follows, which can still turn the result
 * into a failure. A question ends the current run with a failure, and its answer either starts
 * validation again or reports a silent failure, so the callback can be called more than once for
 * one call of validate.
 */
import { AmoSupportedCareType } from "../../../codes/amo/AmoSupportedCareType.js";
import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { isCndaMode } from "../../../codes/runtime/isCndaMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { required } from "../../../foundation/objects/required.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import type { TreatmentEditingContext } from "../../../invoicing/referenceData/TreatmentEditingContext.js";
import { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import {
  ask,
  type Finding,
  failure,
  firstFailure,
  questionBox,
  silentFailure,
  type ValidateCallback,
} from "../../../services/popups/inputsValidation.js";
import { isOutsideSesamVitale } from "../isOutsideSesamVitale.js";
import { RiskTypeDatasValidator } from "../RiskTypeDatasValidator.js";

const { None, Particular, Prevention, WorkAccident, FreeCare, CmuC, AmeB, AmeC } = AmoSupportedCareType;
const { Yes, No } = DialogResult;

/** Checks the care type ("prise en charge") that the user chose, and then derives the prescription's risk from it. */
export class AmoSupportedCareTypeValidator extends RiskTypeDatasValidator {
  readonly treatmentEditingContext: TreatmentEditingContext | null;

  constructor(context: InvoiceStepContext, allowPrescriptionInfos = false) {
    super(context, allowPrescriptionInfos);
    this.treatmentEditingContext = context.treatmentEditingContext;
  }

  /**
   * The closure given to _initValidate repeats this call with the same arguments, so that an
   * answer which lets the user go on can start the checks again. Answers therefore have to leave a
   * mark in the prescription, or the repeated run would stop at the same question.
   */
  validate(prescription: Prescription, callback: ValidateCallback): void {
    this._initValidate(() => this.validate(prescription, callback));
    // The checks are passed as functions so that a later one runs only if the earlier ones found
    // nothing. The sheet question stands last, so the user isn't asked about a care type that
    // would be refused anyway.
    const { success } = this._keep(
      firstFailure(
        () => this.checkCareType(prescription),
        () => this.checkExemption(prescription),
        () => prescription.validateAmeBaseCompatibility(),
        () => this.askForWorkAccidentSheet(prescription, callback),
      ),
    );
    if (success) {
      // Applying the care type overwrites derived values: with Prevention, a risk of Maternity
      // becomes Disease and the exemption code becomes "7". The test keeps a type that is already
      // applied from being applied again on a repeated run.
      if (!prescription.isCareTypeApplied())
        prescription.initWithAmoSupportedCareType(prescription.amoSupportedCareType);
      // This needs the risk derived above. It can replace the kept result, as for AllAld without
      // ALD cover, so the callback below reads the field and not the earlier success.
      this._validateAldForcing(prescription, callback);
    }
    callback(this._inputsValidationResult);
  }

  private checkCareType(prescription: Prescription): Finding {
    // The home-care service or the patient pays, not an insurer, and the step has no screen.
    if (isOutsideSesamVitale(prescription)) return null;
    // A missing care type counts as None. It is refused from invoicing on, while a prescription
    // that is merely being saved may leave it open.
    const careType = prescription.amoSupportedCareType ?? None;
    if (careType === None) {
      const message = "Veuillez sélectionner une prise en charge.";
      return this._isAtLeastForInvoicing() ? refuse(message, "Prise en charge non sélectionnée") : null;
    }
    // Tested before the scheme, so that a card limited to free care gives the SMG message even
    // when the chosen type would also lack its complementary.
    if (careType !== FreeCare && prescription.isOnlySmgApplicable()) return requireFreeCare(prescription);
    return checkScheme(prescription, careType);
  }

  private checkExemption(this: AmoSupportedCareTypeValidator, prescription: Prescription): Finding {
    // Care types without an entry in the table need no check here, so the editing context, which
    // may be null, is required just for Particular and Prevention.
    const code = exemptions[prescription.amoSupportedCareType ?? None];
    return code
      ? prescription.validateExemptionCodeCompatibility(required(this, "treatmentEditingContext"), code)
      : null;
  }

  private askForWorkAccidentSheet(prescription: Prescription, callback: ValidateCallback): Finding {
    // The flag is set when the user goes on, from either box. It is what stops the repeated run
    // from asking again.
    if (prescription.amoSupportedCareType !== WorkAccident || prescription.workAccidentSheetAsked) return null;
    // Both boxes share this continuation: "Oui" here calls it at once, "Non" leads to the
    // reminder, where "Oui" calls it too. "Non" in the reminder leaves the flag unset, so the next
    // validation asks from the start.
    const goOn = this._goOnWith(prescription, { workAccidentSheetAsked: true });
    return ask(
      {
        title: "Présentation d'un feuillet AT ?",
        message: "Le patient présente-t-il un feuillet AT ?",
        buttons: MessageBoxButtons.YesNo,
        icon: MessageBoxIcon.Question,
        answers: { [Yes]: goOn, [No]: () => remindOfSheet(goOn, () => callback(silentFailure())) },
      },
      "",
    );
  }
}

const exemptions: { readonly [type in AmoSupportedCareType]?: ExemptionCode } = {
  [Particular]: ExemptionCode.Particular,
  [Prevention]: ExemptionCode.Prevention,
};

const refuse = (message: string, title: string): InputsValidationResult =>
  failure(Prescription.properties.AmoSupportedCareType, message, title);

/** The approval tests don't want the secure type named. */
function requireFreeCare(prescription: Prescription): InputsValidationResult {
  // With SV_Vitale the title reads "SMG obligatoire en « CPS+Vitale »"; in CNDA mode it is just
  // "SMG obligatoire".
  const isNamed = !isCndaMode();
  const mode = `« ${SecureTypeHelper.toText(prescription.SecureType ?? SecureType.None)} »`;
  return refuse(
    "Une prise en charge relative aux « Soins Médicaux Gratuits (SMG) » a été détectée sur la carte Vitale." +
      `\n\n${isNamed ? `En mode ${mode}, seule` : "Seule"} la prise en charge SMG peut être appliquée.` +
      "\n\nVeuillez corriger pour poursuivre.",
    isNamed ? `SMG obligatoire en ${mode}` : "SMG obligatoire",
  );
}

/**
 * The first element is the name of the prescription's method to call, the second goes into the
 * message and the third is the title of the failure.
 */
type Scheme = readonly [test: "isAmeB" | "isAmeC" | "isCmuC", name: string, title: string];

/** The care types that the complementary has to bear out. */
const schemes: { readonly [type in AmoSupportedCareType]?: Scheme } = {
  [AmeB]: ["isAmeB", "AME", "AME"],
  [AmeC]: ["isAmeC", "AME Complémentaire", "AME Complémentaire impossible"],
  [CmuC]: ["isCmuC", "CMU Complémentaire", "CMU Complémentaire impossible"],
};

/**
 * For CmuC without a complementary the title is "Prise en charge impossible"; with one that bears
 * out AmeB, isCmuC() is false and the title comes from the table, "CMU Complémentaire impossible".
 * A care type without an entry passes.
 */
function checkScheme(prescription: Prescription, careType: AmoSupportedCareType): Finding {
  const scheme = schemes[careType];
  if (!scheme) return null;
  if (!prescription.AmcSupport) {
    return refuse(
      "Pour cette prise en charge, vous devez indiquer une complémentaire." +
        "\n\nVeuillez revenir aux étapes précédentes pour indiquer une complémentaire ou sélectionnez une autre prise en charge.",
      "Prise en charge impossible",
    );
  }
  const [test, name, title] = scheme;
  // The method is called through the prescription, so it keeps its this.
  if (prescription[test]()) return null;
  return refuse(
    `La complémentaire ne permet pas une prise en charge pour une ${name}.` +
      "\n\nVeuillez revenir aux étapes précédentes et vérifiez les données de la complémentaire ou sélectionnez une autre prise en charge.",
    title,
  );
}

/**
 * The result of the first question has already been returned when this box opens, so it is shown
 * directly instead of through ask, and the outcome travels through goOn or stop.
 */
function remindOfSheet(goOn: () => void, stop: () => void): void {
  showAndCallback(
    questionBox({
      title: "Poursuivre sans feuillet AT ?",
      message:
        "Nous vous rappelons que la règlementation exige la présence du feuillet « Accident du Travail » pour établir une facture en nature d'assurance « AT »." +
        "\n\nEn l'absence, vous pouvez établir une facture en nature d'assurance « Maladie »." +
        "\n\nDésirez-vous poursuivre en nature d'assurance « AT » ?",
      buttons: MessageBoxButtons.YesNo,
      answers: { [Yes]: goOn, [No]: stop },
    }),
  );
}
