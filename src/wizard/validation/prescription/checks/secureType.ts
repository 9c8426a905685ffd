/*
 * Checks the invoicing mode of a prescription and brings the rest of the prescription into line
 * with it. For a home-care mode an unfit prescriber is removed first; then the checks run until
 * one has a finding, and last the insurance is filled in for the modes that don't use the
 * patient's own. The result is returned, yet the callback is needed too: the question about
 * nomenclature acts is answered later, by a silent failure or by restarting the validation. The
 * prescription is changed in place, even where the result is a failure.
 */
import { AmoCoverageText } from "../../../../codes/amo/AmoCoverageText.js";
import { AmoSupportedCareType } from "../../../../codes/amo/AmoSupportedCareType.js";
import { RiskType } from "../../../../codes/amo/RiskType.js";
import { HadPsiadInvoicingModeHelper } from "../../../../codes/invoices/eHadPsiadInvoicingMode.js";
import { UserBetaTestStatusHelper } from "../../../../codes/products/UserBetaTestStatus.js";
import { SecureType } from "../../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../../codes/secureTypes/SecureTypeHelper.js";
import { DialogResult } from "../../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../../foundation/messages/MessageBoxIcon.js";
import { textButton } from "../../../../foundation/messages/textButton.js";
import { escapeText } from "../../../../foundation/texts/escapeText.js";
import { AmoSupport } from "../../../../records/amo/support/AmoSupport.js";
import type { Prescription } from "../../../../records/prescriptions/prescription/Prescription.js";
import { NgapEditionViewModel } from "../../../../services/edition/NgapEditionViewModel.js";
import type { InputsValidationResult } from "../../../../services/popups/InputsValidationResult.js";
import {
  ask,
  type Finding,
  failure,
  silentFailure,
  success,
  type ValidateCallback,
} from "../../../../services/popups/inputsValidation.js";
import { globals } from "../../../../shared.js";
import type { InputsValidator } from "../../InputsValidator.js";

export const svMobileDeactivatedMessage = "Le mode de facturation « Mobile » n'est pas disponible pour votre compte.";

export function checkSecureType(
  validator: InputsValidator,
  prescription: Prescription,
  callback: ValidateCallback,
): InputsValidationResult {
  if (SecureTypeHelper.isHadSecureType(prescription.SecureType)) dropUnfitPrescriber(prescription);
  // Availability comes before the question, so that nobody is asked to delete acts for a mode that
  // would be refused anyway. A check that returns null passes the turn to the next one.
  const result =
    checkAvailability(validator, prescription) ??
    askToDeleteNomenclatureActs(validator, prescription, callback) ??
    refuseHomeCareActs(prescription) ??
    success();
  // Runs whatever the result is, so a failed check doesn't keep the insurance from being replaced.
  setBasicInformations(prescription);
  return validator._completeInvalidMessageWithPrescriptionInfos(result, prescription);
}

/** What stands in for the insurance where the patient (HN) or a home-care service (HAD, SSIAD) pays everything. */
export function setBasicInformations(prescription: Prescription): void {
  const isHomeCare = SecureTypeHelper.isHadSecureType(prescription.SecureType);
  // In the other modes the insurance stays as it was entered.
  if (!isHomeCare && !SecureTypeHelper.isHnSecureType(prescription.SecureType)) return;
  // A new support is made on each call and replaces the previous one. The object and its id are
  // set together, as are the two AMC fields below, so that they can't point to different supports.
  const support = new AmoSupport();
  support.AmoCoverageText = isHomeCare ? AmoCoverageText.CentPercentsAllPrestations : AmoCoverageText.NoExemption;
  prescription.AmoSupport = support;
  prescription.AmoSupportId = support.Id;
  prescription.RiskType = RiskType.Disease;
  prescription.amoSupportedCareType = AmoSupportedCareType.Other;
  // True for home care and false for HN, while third paying by the AMC is off in both.
  prescription.AmoPayingThird = isHomeCare;
  prescription.AmcPayingThird = false;
  prescription.AmcSupport = null;
  prescription.AmcSupportId = null;
  prescription.IsParallelPrescriptionHadAuthorized = false;
}

function checkAvailability(validator: InputsValidator, prescription: Prescription): Finding {
  const type = prescription.SecureType ?? SecureType.None;
  // Before the invoicing stage a missing mode is no finding: it leaves below with null, as None
  // isn't the mobile mode.
  if (type === SecureType.None && validator._isAtLeastForInvoicing()) {
    const message = "Le mode de facturation n'a pas été indiquée dans la prescription.";
    return failure("SecureType", message, "Mode de facturation requis");
  }
  const isTester = UserBetaTestStatusHelper.isWebTester(globals.KelmConfig.logedUserBetaTestStatus);
  // The status of the tester matters to SV_Mobile alone; another mode passes whoever the user is.
  if (type !== SecureType.SV_Mobile || isTester) return null;
  return failure("SecureType", svMobileDeactivatedMessage, "Mode de facturation invalide");
}

/** The prescriber is who gets the invoice, by its own invoicing mode. The validation doesn't wait for the notice. */
function dropUnfitPrescriber(prescription: Prescription): void {
  const { Prescriber: prescriber } = prescription;
  if (!prescriber) return;
  // A prescriber stays if it is a HAD-SSIAD organisation and has its invoicing mode set. Failing
  // the first or the second condition gives the two reasons below.
  if (prescriber.IsHadSsiad && HadPsiadInvoicingModeHelper.isInvoicingModeSet(prescriber.HadInvoicingMode)) return;
  const reason = prescriber.IsHadSsiad
    ? "il ne possède pas de mode de facturation HAD-SSIAD paramétré"
    : "il n'est pas de type HAD-SSIAD";
  showAndCallback(
    `<br/>Le prescripteur (organisme) <strong>${escapeText(prescription.getPrescriberFullName())}</strong> que vous avez saisi a été enlevé car ${reason}.`,
    "Changement du mode de facturation",
    MessageBoxButtons.Ok,
    MessageBoxIcon.Warning,
  );
  // Has to come after the notice is built, which still reads the prescriber's name from the
  // prescription.
  prescription.setPrescriber(null);
}

function askToDeleteNomenclatureActs(
  validator: InputsValidator,
  prescription: Prescription,
  callback: ValidateCallback,
): Finding {
  // There is something to ask in an HN mode when at least one act doesn't belong to it.
  if (!SecureTypeHelper.isHnSecureType(prescription.SecureType) || prescription.hasOnlyHNTreatmentCare()) return null;
  const { Yes, Cancel } = DialogResult;
  return ask({
    title: "Suppression des actes issus de la nomenclature",
    message:
      "Il existe des actes issus de la nomenclature dans la prescription. Or, vous avez sélectionné le mode de facturation «<b>Hors Nomenclature</b>»." +
      "\nLes actes de la nomenclature <b>seront supprimés</b>.",
    buttons: [textButton("Supprimer les actes", Yes, "trash"), textButton("Annuler", Cancel, "times")],
    answers: {
      [Yes]: () => {
        // The acts go before the restart, so that the new run sees what is left of them. The
        // callback isn't called here, as the restarted validation takes over.
        prescription.deleteNonHnTreatmentCare();
        validator._restartValidate(prescription);
      },
      [Cancel]: () => callback(silentFailure()),
    },
  });
}

function refuseHomeCareActs(prescription: Prescription): Finding {
  // In a home-care mode these acts are in their place, so there is nothing to refuse.
  if (SecureTypeHelper.isHadSecureType(prescription.SecureType)) return null;
  const homeCareArticles = NgapEditionViewModel.notWithApArticleId;
  const cares = prescription.getNotDeletedTreatmentCares();
  // The ids of the acts are put in upper case before the lookup, so an id in the list has to be in
  // upper case to be found.
  if (!cares.some(({ ngap }) => homeCareArticles.includes(ngap?.NgapArticleId?.toUpperCase() ?? ""))) return null;
  return failure(
    "SecureType",
    "Vous ne pouvez pas changer le mode de facturation car vous avez des actes HAD / SSIAD de sélectionnés.<br/>Veuillez d'abord les enlever pour pouvoir changer de mode de facturation.",
    "Mode de facturation HAD-SSIAD mal configuré",
  );
}
