/*
 * Compares the chosen third paying modes with the patient's rights and asks the user what to do
 * when those rights are closed. Both choices must be made first; then the AMO rights, the
 * agreement of the complementary and the AMC rights are checked in that order, up to the first
 * finding. An answer that lets the user go on is stored in the prescription and validation runs
 * again, passing the question already answered and reaching the next one. Other answers report a
 * failure through the callback. Along the way the screen is told whether a failure should clear
 * the choice.
 */
import { RiskType } from "../../../codes/amo/RiskType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import { isOneOfOrRefuse } from "../../../foundation/enums/isOneOf.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { MessageBoxDefaultButton } from "../../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { textButton } from "../../../foundation/messages/textButton.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { getNoVitaleADRiAmoRightsMessageBoxInfo } from "../../../invoicing/helpers/rightsMessages/adriRights.js";
import { getObsoleteVitaleCardAmoRightsMessageBoxInfo } from "../../../invoicing/helpers/rightsMessages/cardRights.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import {
  ask,
  type Finding,
  failure,
  firstFailure,
  type Question,
  silentFailure,
  success,
  type ValidateCallback,
} from "../../../services/popups/inputsValidation.js";
import { InputsValidator } from "../InputsValidator.js";
import { describeClosedAmcRights } from "./describeClosedAmcRights.js";

const { Ok, Yes, No, Cancel } = DialogResult;
const { SV_Visite, SV_Mobile, SV_Vitale, SV_Desynchro, SV_Degraded } = SecureType;

/** The secure types in which the card or the rights service tells whether the AMO rights are open. */
const hasVitaleRights = isOneOfOrRefuse(
  "svEnums.SecureType",
  SecureType,
  SV_Visite,
  SV_Mobile,
  SV_Vitale,
  SV_Desynchro,
  SV_Degraded,
);

/** Checks that the patient's rights allow the third paying that the user chose, for the AMO and for the AMC. */
export class ThirdPayingModeValidator extends InputsValidator {
  constructor(
    context: InvoiceStepContext,
    /** Its last value tells whether, after a failure, the screen should clear the choice so that the user can leave. */
    public notifyResetUICallback: (mustReset: boolean) => void,
  ) {
    super(context, false);
  }

  validate(prescription: Prescription, callback: ValidateCallback): void {
    // Set again at the start of a run, because the free care question of an earlier run may have
    // left the value at false.
    this.notifyResetUICallback(true);
    this._initValidate(() => this.validate(prescription, callback));
    // The rights are looked at only once both choices are made. The callback gets the question's
    // failure now and, after the answer, a further result.
    callback(this._keep(requireChoices(prescription) ?? this.checkRights(prescription, callback)));
  }

  /** Free medical care (SMG) leaves no part for a complementary. */
  getFreeCareIVR(prescription: Prescription, callback: ValidateCallback): InputsValidationResult {
    const type = prescription.SecureType ?? SecureType.None;
    // The text ends in a space so that it can be dropped into the sentence; without a secure type
    // it is empty and the sentence still reads correctly.
    const mode = type === SecureType.None ? "" : `dans le mode « ${SecureTypeHelper.toText(type)} » `;
    const question: Question = {
      title: "Tiers-payant AMC impossible en SMG",
      message:
        `Il n'est <strong>pas possible</strong> d'établir une facture ${mode}<strong>en tiers-payant AMC</strong> pour une prise en charge en <strong>Soins Médicaux Gratuits (SMG)</strong>.` +
        "\n\nVoulez-vous <strong>enlever le tiers-payant AMC</strong> ?",
      buttons: [textButton("Enlever le tiers-payant AMC", Yes, "check"), textButton("Corriger ma saisie", No, "close")],
      answers: {
        [Yes]: this._goOnWith(prescription, { AmcPayingThird: false }),
        [No]: () => callback(silentFailure()),
      },
    };
    // Comes after the true sent at the start of validate and so replaces it: the AMC choice has to
    // stay visible while the user is asked about it.
    this.notifyResetUICallback(false);
    return ask(question, "AmcPayingThird");
  }

  private checkRights(prescription: Prescription, callback: ValidateCallback): InputsValidationResult {
    const { AmoPayingThird, AmcPayingThird, SecureType: type } = prescription;
    // Without a secure type nothing tells where the AMO rights should come from. This passes the
    // whole step, so the agreement and the AMC rights aren't checked either.
    if (AmoPayingThird && type == null) return success();
    // The agreement is checked even when AMC third paying was declined, since declining can be
    // what contradicts it. Without a complementary that check finds nothing.
    return firstFailure(
      () => (AmoPayingThird && hasVitaleRights(type) ? this.checkAmoRights(prescription, callback) : null),
      () => prescription.getMergedAmcSupport()?.validatePecThirdPayingModeCompatiblity(AmcPayingThird === true) ?? null,
      () => (AmcPayingThird ? this.checkAmcRights(prescription, callback) : null),
    );
  }

  private checkAmoRights(prescription: Prescription, callback: ValidateCallback): Finding {
    if (prescription.isAmoRightsOpened()) return null;
    // Stands before the forcing flags, so that rights forced earlier don't get past a refusal by
    // the rights service.
    if (prescription.isAmoSupportFromADRiUsable()) return refuseAgainstRightsService(prescription, callback);
    // The second flag remembers that the question was answered, even with "no". Without it, going
    // on unforced would bring up the same question in the repeated run.
    if (prescription.AmoRightsForcing || prescription.AmoRightsForcingAsked) return null;
    const box = getObsoleteVitaleCardAmoRightsMessageBoxInfo(prescription);
    // With no message or no buttons there is nothing to ask, and the rights are let through.
    if (!box?.dialogResultTextButtons) return null;

    const question: Question = {
      title: box.title,
      message: box.message,
      buttons: box.dialogResultTextButtons,
      icon: MessageBoxIcon.Question,
      defaultButton: box.dialogResultTextButtons.length - 1,
      answers: {
        [Yes]: this._goOnWith(prescription, { AmoRightsForcing: true, AmoRightsForcingAsked: true }),
        [No]: this._goOnWith(prescription, { AmoRightsForcing: false, AmoRightsForcingAsked: true }),
        // The result depends on the run: silent while saving, "Opération annulée" when invoicing.
        // The AMC question below is silent in both.
        [Cancel]: () => callback(this._getCancelValidationResult()),
      },
    };
    return ask(question, "AmoPayingThird");
  }

  private checkAmcRights(prescription: Prescription, callback: ValidateCallback): Finding {
    const { SecureType: type } = prescription;
    // Comes before the complementary is required, since entering one would not make AMC third
    // paying possible in free care. Paper types and a missing type go on to the ordinary checks.
    if (prescription.RiskType === RiskType.FreeCare && type != null && !SecureTypeHelper.isPaperSecureType(type)) {
      return this.getFreeCareIVR(prescription, callback);
    }
    if (!prescription.getMergedAmcSupport()) return requireComplementary();
    // Forced, already asked or open: one of these is enough. The description of the closed rights
    // is therefore built only when the question is really shown.
    if (prescription.AmcRightsForcing || prescription.AmcRightsForcingAsked || prescription.isAmcRightsOpened())
      return null;

    const question: Question = {
      title: "Forçer le tiers-payant AMC ?",
      message:
        `${describeClosedAmcRights(prescription.getAmcRightsReferenceDate(), prescription)}.` +
        "\n\nSi vous forcez les droits sans vérifier et que le patient a changé de complémentaire, vous ne serez <strong>pas payé</strong> par la complémentaire actuellement enregistrée.",
      buttons: [
        textButton("Forcer les droits AMC au vu d'une attestation", Yes, "check"),
        textButton("Poursuivre", No, "check", true),
        textButton("Corriger", Cancel, "close"),
      ],
      answers: {
        [Yes]: this._goOnWith(prescription, { AmcRightsForcing: true, AmcRightsForcingAsked: true }),
        [No]: this._goOnWith(prescription, { AmcRightsForcing: false, AmcRightsForcingAsked: true }),
        [Cancel]: () => callback(silentFailure()),
      },
    };
    return ask(question, "AmcPayingThird");
  }
}

/**
 * Compares with null, because false means that the user declined third paying and is a complete
 * answer. When both are missing, one failure on the AMO field covers the two.
 */
function requireChoices({ AmoPayingThird: amo, AmcPayingThird: amc }: Prescription): Finding {
  if (amo == null && amc == null) {
    return failure("AmoPayingThird", "Veuillez sélectionner le mode de tiers-payant.", "TP AMO/AMC non défini");
  }
  if (amo == null)
    return failure("AmoPayingThird", "Le mode de tiers-payant AMO n'a pas été défini.", "TP AMO non défini");
  if (amc == null)
    return failure("AmcPayingThird", "Le mode de tiers-payant AMC n'a pas été défini.", "TP AMC non défini");
  return null;
}

/** Its rights can't be forced. A reopened prescription isn't held to an answer that is no longer at hand. */
function refuseAgainstRightsService(prescription: Prescription, callback: ValidateCallback): Finding {
  const box = getNoVitaleADRiAmoRightsMessageBoxInfo(prescription);
  // The refusal needs an answer of the rights service attached to the patient. Without a patient
  // or such an answer, the ended rights pass.
  if (!box || !prescription.Patient?.isADRiQueryResult()) return null;
  const question: Question = {
    title: box.title,
    message: box.message,
    buttons: [textButton("Ok", Ok, "check")],
    icon: MessageBoxIcon.Question,
    defaultButton: MessageBoxDefaultButton.Button2,
    answers: { [Ok]: () => callback(silentFailure()) },
  };
  return ask(question, "AmoPayingThird");
}

/**
 * A plain failure rather than a question: the missing data is entered in an earlier step, so no
 * button here could settle it.
 */
const requireComplementary = (): InputsValidationResult =>
  failure(
    "AmcPayingThird",
    "Pour pratiquer le tiers-payant AMC, vous devez d'abord saisir les informations d'une complémentaire ou d'un service AMO bénéficiaire." +
      "\n\nVeuillez cliquer sur « Précédent » jusqu'à ce que vous puissiez saisir ces informations" +
      "\nSinon, sélectionnez un autre mode de tiers-payant.",
    "Complémentaire non indiquée",
  );
