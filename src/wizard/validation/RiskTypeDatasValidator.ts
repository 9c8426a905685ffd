/*
 * Puts up to three yes/no/cancel questions before a validation run, one at a time. A check gives
 * true when it has nothing to ask; otherwise it keeps its dialog as the current result and gives
 * false, and the caller has to stop there. Yes and No write the answer and a mark that it was
 * asked on the prescription, then restart the run, while Cancel goes to the callback without a
 * restart. The ALD question comes before the third-paying one, which reads the PrescriptionAld
 * that it sets.
 */
import { RiskType, RiskTypeHelper } from "../../codes/amo/RiskType.js";
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxDefaultButton } from "../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { textButton } from "../../foundation/messages/textButton.js";
import { setPropertyValue } from "../../foundation/model/Observable.js";
import type { TreatmentCare } from "../../records/prescriptions/cares/TreatmentCare.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../records/prescriptions/treatments/Treatment.js";
import { InputsValidationResult } from "../../services/popups/InputsValidationResult.js";
import { ask, onAnswer, type Question, type ValidateCallback } from "../../services/popups/inputsValidation.js";
import { InputsValidator } from "./InputsValidator.js";

const { Yes, No, Cancel } = DialogResult;

/**
 * The questions about the long-term illness (ALD) and the right to third paying, which the validators of the care
 * type and of an act share. Each gives false while its question, the current result, stands.
 */
export class RiskTypeDatasValidator extends InputsValidator {
  /**
   * Opens for a disease that isn't yet declared as an ALD nor asked about, and then only if the
   * act is marked as related or the patient's rights cover an ALD. Without an act, the rights
   * alone decide.
   */
  _validateAldPrescription(
    prescription: Prescription,
    treatment: Treatment | null,
    care: TreatmentCare | null,
    callback: ValidateCallback,
  ): boolean {
    this._initValidate();
    const isOpen = isDisease(prescription) && !prescription.PrescriptionAld && !prescription.PrescriptionAldAsked;
    if (!isOpen || !(care?.AldRelated || prescription.isAldCoverage())) return true;

    // The note may be empty; the message then begins with the question itself, without the blank
    // line.
    const note = this._addPrescriptionInfos("", prescription, treatment, care);
    const question: Question = {
      title: "Prescription ALD ?",
      message: `${note && `${note}\n\n`}La prescription est-elle en rapport avec le protocole ALD ?`,
      buttons: MessageBoxButtons.YesNoCancel,
      icon: MessageBoxIcon.Question,
      defaultButton: MessageBoxDefaultButton.Button2,
      answers: {
        // Once PrescriptionAld is set, the restarted run finds this question closed and goes on to
        // the next check.
        [Yes]: () => {
          prescription.setPrescriptionAld(true, true);
          prescription.updateAldCareType();
          this._restartValidate(prescription);
        },
        // PrescriptionAldAsked is what ends the loop: PrescriptionAld stays unset, so without the
        // mark the restart would put the same question again. The act is marked too, when there is
        // one.
        [No]: () => {
          prescription.PrescriptionAldAsked = true;
          prescription.updateAldCareType();
          if (care) care.AldQuestionAsked = true;
          this._restartValidate(prescription);
        },
        // Leaves no mark, so a later validation asks again.
        [Cancel]: () => callback(this._getCancelValidationResult()),
      },
    };
    return this._keep(ask(question, "PrescriptionAld")).success;
  }

  /** The prescription relates to an ALD that the patient's rights don't show. */
  _validateAldForcing(prescription: Prescription, callback: ValidateCallback): boolean {
    this._initValidate();
    // AldForcing alone can't tell a refusal from a question not yet put, as it is false in both
    // cases; hence the second flag.
    const isAnswered = prescription.AldForcing || prescription.aldForcingAsked;
    if (!prescription.isAldAvailable() || isAnswered || prescription.isAldCoverage()) return true;

    // Gives the handler for a button rather than running it. Both values are written together, so
    // a refusal also closes the question.
    const goOn = (AldForcing: boolean) => this._goOnWith(prescription, { AldForcing, aldForcingAsked: true });
    const box = prescription.getAldForcingMessageBoxInfo(
      onAnswer({ [Yes]: goOn(true), [No]: goOn(false), [Cancel]: () => callback(this._getCancelValidationResult()) }),
    );
    // Done once the box exists, since the prescription supplies the wording to which the details
    // are added.
    box.message = this._addPrescriptionInfos(box.message, prescription);
    return this._keep(new InputsValidationResult("PrescriptionAld", box)).success;
  }

  /** When invoicing, the control rules make this offer. */
  _validateAmoThirdPayingMode(prescription: Prescription, callback: ValidateCallback): boolean {
    this._initValidate();
    if (!this._isForSaving() || prescription.AmoPayingThird || prescription.amoPayingThirdAsked) return true;
    // A null ground means that nothing entitles the patient, so there is no offer.
    const ground = thirdPayingGround(prescription.RiskType, prescription);
    if (ground === null) return true;

    // Called with the choice, it gives the button's handler. A refusal leaves AmoPayingThird
    // untouched and sets just the asked flag, which is enough to keep the restarted run from
    // offering again.
    const goOn = (isAccepted: boolean) => () => {
      setPropertyValue(prescription, "amoPayingThirdAsked", true);
      if (isAccepted) setPropertyValue(prescription, "AmoPayingThird", true);
      this._restartValidate(prescription);
    };
    // The preselected second button is the refusal, so third paying needs a deliberate choice.
    const question: Question = {
      title: "Tiers-payant AMO ?",
      message: this._addPrescriptionInfos(
        `Comme la <strong>prescription</strong> est en rapport avec ${ground}, le patient est en droit de bénéficier du tiers-payant AMO qu'il peut refuser.`,
        prescription,
      ),
      buttons: [
        textButton("Pratiquer le tiers-payant AMO", Yes),
        textButton("Pas de tiers-payant AMO", No, null, true),
        textButton("Arrêter", Cancel),
      ],
      defaultButton: MessageBoxDefaultButton.Button2,
      answers: { [Yes]: goOn(true), [No]: goOn(false), [Cancel]: () => callback(this._getCancelValidationResult()) },
    };
    return this._keep(ask(question, "AmoPayingThird")).success;
  }
}

const isDisease = (prescription: Prescription): boolean => prescription.RiskType === RiskType.Disease;

/**
 * Keeps its markup, because the message shows it as it is: RiskType.Maternity gives "le risque «
 * <strong>Maternité</strong> »".
 */
const nameRisk = (prescription: Prescription): string =>
  `le risque « <strong>${RiskTypeHelper.toText(prescription.RiskType, false)}</strong> »`;

/**
 * Gives the words that follow "est en rapport avec" in the offer, or null for no offer. A disease
 * needs both a prescription declared as ALD and at least one related act that isn't deleted; the
 * three other risks listed are a ground by themselves.
 */
const thirdPayingGround = chooseBy<RiskType, string | null, [prescription: Prescription]>("svEnums.RiskType", {
  [RiskType.Disease]: (prescription) =>
    prescription.PrescriptionAld && prescription.getNotDeletedTreatmentCares().some((care) => care.AldRelated)
      ? "le protocole <strong>ALD</strong>"
      : null,
  [RiskType.FreeCare]: nameRisk,
  [RiskType.Maternity]: nameRisk,
  [RiskType.WorkAccident]: nameRisk,
});
