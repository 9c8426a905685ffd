/*
 * Decides whether a complementary insurance can be used, looking at its attestation, management
 * type, guaranties, rights period and agreement with the AMO data. The checks that may question
 * the user return nothing and report through a callback, which can be called twice: with the
 * question, then with the outcome of the answer. They first register a closure that repeats the
 * same call, so that an answer can have the whole validation run again. The other validations
 * return their result directly, and every result passes through _keep on its way out.
 */
import { AmcDataTypeHelper } from "../../../codes/amc/AmcDataType.js";
import { AmcManagementType, AmcManagementTypeHelper } from "../../../codes/amc/AmcManagementType.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { SpecialityCodeHelper } from "../../../codes/people/professionals/SpecialityCodeHelper.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxDefaultButton } from "../../../foundation/messages/MessageBoxDefaultButton.js";
import { textButton } from "../../../foundation/messages/textButton.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import { attestationTitles } from "../../../invoicing/amc/edition/validation/attestationTitles.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import type { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import {
  ask,
  type Finding,
  failure,
  silentFailure,
  success,
  type ValidateCallback,
} from "../../../services/popups/inputsValidation.js";
import { globals } from "../../../shared.js";
import { InputsValidator } from "../InputsValidator.js";
import { checkSpecificityConsistency } from "./checkSpecificityConsistency.js";
import { describeClosedAmcRights } from "./describeClosedAmcRights.js";

type Optional<T> = T | null | undefined;

/**
 * Unpacked so that they can serve as computed keys in the answers of the questions below.
 */
const { Yes, No, Cancel } = DialogResult;

/** Checks a complementary insurance before it is used. Without a prescription, it is that of an invoice. */
export class AmcSupportInputsValidator extends InputsValidator {
  validateAttestationRequirement(
    support: AmcSupportBase,
    prescription: Optional<Prescription>,
    callback: ValidateCallback,
  ): void {
    // Registers this very call, with the same arguments, before any check runs.
    this._initValidate(() => this.validateAttestationRequirement(support, prescription, callback));
    // An undetermined management type is refused only when no attestation is required; otherwise
    // the user is asked about the attestation instead.
    const result = support.isManagementTypeAttestationRequired()
      ? this.askForAttestation(support, prescription, callback)
      : requireManagementType(support);
    // When a question was opened, this first call hands over the question's own result; the answer
    // reports later through the same callback.
    callback(this._keep(result));
  }

  validateRights(support: AmcSupportBase, prescription: Optional<Prescription>, callback: ValidateCallback): void {
    this._initValidate(() => this.validateRights(support, prescription, callback));
    // Null from the guaranties check means that it found nothing, and only then is the period
    // checked. Incompatible guaranties therefore stop the validation before the user is asked to
    // accept closed rights.
    const result =
      this.checkGuaranties(support, prescription) ?? this.checkRightsPeriod(support, prescription, callback);
    callback(this._keep(result));
  }

  validateSpecificityInfosConsistency(
    support: Optional<AmcSupportBase>,
    record: Prescription | Invoice,
  ): InputsValidationResult {
    // Having no complementary is a valid state here, not a missing input.
    if (!support) return this._keep(success());
    // The two kinds of record take their Vitale data from different methods. Only a prescription
    // adds its own details to a refusal; the message for an invoice stays as the consistency check
    // wrote it.
    if (record instanceof Prescription) {
      const result = checkSpecificityConsistency(
        support,
        record.getAmcRightsReferenceDate(),
        record.getVitaleCardAndADRi(),
      );
      return this._keep(this._completeInvalidMessageWithPrescriptionInfos(result, record));
    }
    return this._keep(
      checkSpecificityConsistency(support, record.getAmcRightsReferenceDate(), record.getInvoiceUsableVitaleSupport()),
    );
  }

  validateNoAMEComplementaryPresent(support: Optional<AmcSupportBase>): InputsValidationResult {
    // A null support also takes this exit, because its undefined type differs from AmeC.
    if (support?.CmuOrAmeType !== CmuOrAmeType.AmeC) return this._keep(success());
    const message = "La caisse d’assurance maladie <strong>n’autorise plus</strong> la saisie d'AME complémentaire.";
    return this._keep(failure("CmuOrAmeType", message, attestationTitles.ameComplementaryIsInvalidDuringInvoicing));
  }

  /** In single management both parts travel together, so a complementary from the rights service needs its AMO data. */
  isADRiAmcSupportCompatible(support: Optional<AmcSupportBase>, amoSupport: Optional<AmoSupport>): boolean {
    // Supports from any other source, and a missing support, are compatible without a look at the
    // AMO side.
    if (support?.RightsSupportType !== RightsSupportType.VitaleADRi) return true;
    // Without an AMO support the document type is undefined, which counts as not coming from the
    // rights service. Single management is then refused, separate management still accepted.
    return this.isADRiManagementCompatible(support.getComputedManagementType(), amoSupport?.AmoRightsDocumentType);
  }

  /** The same for a complementary that is known to come from the rights service. */
  isADRiManagementCompatible(
    management: Optional<AmcManagementType>,
    amoDocument: Optional<AmoRightsDocumentType>,
  ): boolean {
    // For example, Separate with RightsAttestation gives true, AttestationRequiredElseSingle with
    // RightsAttestation gives false, and any management type with VitaleADRi gives true.
    return !AmcManagementTypeHelper.isSingleManagement(management) || amoDocument === AmoRightsDocumentType.VitaleADRi;
  }

  validateADRiAmcSupportCompatibility(
    support: Optional<AmcSupportBase>,
    prescription: Optional<Prescription>,
  ): InputsValidationResult {
    // A null prescription is treated like one without an AMO support: it passes unless the
    // complementary comes from the rights service in single management.
    if (this.isADRiAmcSupportCompatible(support, prescription?.AmoSupport)) return this._keep(success());
    const message =
      `L'utilisation de la complémentaire retournée par ${globals.KelmConfig.adriServiceNameWithArticle} n'est pas autorisée car les droits AMO de ce service ont été ignorées dans l'onglet « AMO » de la prescription ou les données AMO ne proviennent pas de ce service.` +
      "\n\nVeuillez sélectionner une autre complémentaire dans la prescription.";
    return this._keep(failure("", this._addPrescriptionInfos(message, prescription), "Complémentaire non autorisée"));
  }

  /** The answer is the outcome: nothing is noted, and nothing runs again. */
  private askForAttestation(
    support: AmcSupportBase,
    prescription: Optional<Prescription>,
    callback: ValidateCallback,
  ): InputsValidationResult {
    // Delivers the final result, after the callback has already received the question. A refusal
    // gets the prescription's details here, because the answers build their results without them.
    const report = (result: InputsValidationResult) =>
      callback(this._keep(this._completeInvalidMessageWithPrescriptionInfos(result, prescription)));
    const reason = this._addPrescriptionInfos(support.getAttestationRequiredMessageInfos(), prescription);
    return ask(
      {
        title: "Saisir une attestation de complémentaire ?",
        message: `${reason}\n\nLe patient a-t-il présenté une attestation papier de complémentaire à saisir ?`,
        buttons: MessageBoxButtons.YesNoCancel,
        answers: {
          // "Oui" is reported as a failure on purpose: the validation can't pass until the
          // attestation has been entered. "Non" lets the complementary through as it is.
          [Yes]: () => report(failure("", "Veuillez saisir les données de cette attestation.", "Attestation requise")),
          [No]: () => report(success()),
          [Cancel]: () => report(this._getCancelValidationResult()),
        },
      },
      "",
    );
  }

  private checkGuaranties(support: AmcSupportBase, prescription: Optional<Prescription>): Finding {
    // Null means that there is nothing to report: either the support is below the level of a
    // mutual, whose guaranties aren't checked, or its guaranties fit.
    if (!AmcDataTypeHelper.isMutualAtLeast(support.DataType) || support.isEffectiveGuarantiesCompatible()) return null;
    // The speciality shown is that of the first treatment that isn't deleted. Without a
    // prescription, a treatment or a code, the one from the practice's settings takes its place.
    const code = prescription?.getNotDeletedTreatments()[0]?.getSpecialityCode() ?? globals.KelmConfig.specialityCode;
    const message =
      `Les garanties effectives de la complémentaire ne sont pas compatibles avec la spécialité « ${code} - ${SpecialityCodeHelper.toText(code)} ».` +
      "\n\nVeuillez corriger les données de la complémentaire avant de poursuivre.";
    return failure("", this._addPrescriptionInfos(message, prescription), "Garanties effectives incompatibles");
  }

  private checkRightsPeriod(
    support: AmcSupportBase,
    prescription: Optional<Prescription>,
    callback: ValidateCallback,
  ): InputsValidationResult {
    // Without a prescription, or when it gives no reference date, the rights are judged as of
    // today.
    const refDate = prescription?.getAmcRightsReferenceDate() ?? dateNow();
    if (!AmcDataTypeHelper.isComplementaryAtLeast(support.DataType)) return success();
    // The earlier acceptance sits on the support and is tied to no date, so it also covers later
    // validations with another reference date.
    if (support.continueWithClosedRightsAsked || support.isRightsOpened(refDate)) return success();

    // The nearest period helps the user to see the gap. Rights of 2023 checked on 20/03/2024 add
    // "(ouvert du 01/01/2023 au 31/12/2023)"; when there is no period, the parenthesis is left
    // out.
    const period = support.getNearestRightsPeriod(refDate)?.toText();
    const message = `${describeClosedAmcRights(refDate, prescription)}${period ? ` (ouvert ${period})` : ""}.`;
    // The second button, "Corriger", is the default, so going on with closed rights takes a
    // deliberate choice.
    return ask({
      title: "Droits de la complémentaire fermés",
      message: this._addPrescriptionInfos(message, prescription),
      buttons: [textButton("Poursuivre avec cette complémentaire", Yes, "check"), textButton("Corriger", No, "close")],
      defaultButton: MessageBoxDefaultButton.Button2,
      answers: {
        [Yes]: () => {
          // The flag must be set before the restart, or the repeated validation would find the
          // rights closed and ask again. The callback isn't called here because the repeated run
          // reports its own result.
          support.continueWithClosedRightsAsked = true;
          this._restartValidate(prescription);
        },
        // The user has just read why the rights are refused, so this failure stops the step
        // without a second message.
        [No]: () => callback(silentFailure()),
      },
    });
  }
}

/** A beneficiary's AMO service alone needs none. */
function requireManagementType(support: AmcSupportBase): InputsValidationResult {
  const isKnown = support.getComputedManagementType() !== AmcManagementType.None;
  // With the type None, a mutual is refused while a BeneficiaryAmoService passes.
  if (isKnown || !AmcDataTypeHelper.isComplementaryAtLeast(support.DataType)) return success();
  return failure(
    "",
    "Le type de gestion unique (FSE) ou séparée (DRE) n'a pas pu être déterminé pour la complémentaire." +
      "\n\nVeuillez sélectionner une autre complémentaire ou ignorez la complémentaire.",
    "Type de gestion indéterminé",
  );
}
