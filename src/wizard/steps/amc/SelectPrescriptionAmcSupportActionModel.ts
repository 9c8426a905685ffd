/*
 * Keeps a prescription in step with the complementary that is chosen for it. The constructor works
 * out a first choice from the secure type, the last choice and the attestations. validateInputs
 * runs the checks of the base class and, on success, writes the choice and then drops the answers
 * that belonged to the former complementary. followChoice writes in the same order but without the
 * checks. Both note the former support first, because it is compared with the new one at the end.
 */
import { AmcSupportAction } from "../../../codes/amc/AmcSupportAction.js";
import { AmoSupportedCareType, AmoSupportedCareTypeHelper } from "../../../codes/amo/AmoSupportedCareType.js";
import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { setPropertyValue, toObservable } from "../../../foundation/model/Observable.js";
import { toHtmlBr } from "../../../foundation/texts/lines.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { addChangeListener } from "../../../platform/changes.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { globals } from "../../../shared.js";
import { isSource } from "./choices.js";
import { SelectAmcSupportActionModel } from "./SelectAmcSupportActionModel.js";

const { None, IgnoreAmcSupport, EditPrescriptionAmcSupport, SelectAttestationAmo } = AmcSupportAction;

/** The choice of a prescription's complementary, which each successful validation writes on it. */
export class SelectPrescriptionAmcSupportActionModel extends SelectAmcSupportActionModel {
  constructor(
    context: InvoiceStepContext,
    public prescription: Prescription,
  ) {
    super(context, prescription);
    // Replaced on the prescription before amcSupport reads it below, so that both hold the same
    // object and comparisons by identity work. A null or missing support stays as it is.
    prescription.AmcSupport &&= toObservable(prescription.AmcSupport);
    this.amcSupport = prescription.AmcSupport ?? null;
    if (this.secureType === SecureType.HadSsiad) {
      this.amcSupportAction = IgnoreAmcSupport;
      // Leaves before the card is listened to, so a later answer about the CMU-C doesn't change
      // this choice.
      return;
    }
    this.amcSupportAction = this.getInitialChoice();
    const card = this.patient?.VitaleAmcSupport;
    if (card) addChangeListener(card, ({ field }) => field === "AmoCmuAttestation" && this.followCmuAttestation());
  }

  getPrescription(): Prescription {
    return this.prescription;
  }

  /** The user first says whether the patient has shown the attestation of a CMU-C, where the card leaves a doubt. */
  uiIsAmcVisible(): boolean {
    // Any answer shows the choices, also false. Only null or undefined keeps them hidden while the
    // check is required.
    return (
      !this.prescription.isAmoCmuAttestationCheckingRequired() ||
      this.patient?.VitaleAmcSupport?.AmoCmuAttestation != null
    );
  }

  isReadonly(): boolean {
    return this.invoiceStepMode === InvoiceStepMode.ConsultingPrescription;
  }

  uiGetComplementaryBeneficiaryMessageInfos(): string {
    const text = this.prescription.getComplementaryBeneficiaryMessageInfos(this.invoiceStepMode);
    return globals.KelmConfig.isInHtml ? toHtmlBr(text) : text;
  }

  override validateInputs(callback: ValidateCallback): void {
    // Read before the base validation, which replaces amcSupport when it succeeds.
    const former = this.amcSupport;
    super.validateInputs((result) => {
      if (result.success) {
        this.transfertAfterValidation();
        this.forgetAnswersAbout(former);
      }
      // Comes last, so that whoever receives a success finds the prescription already written.
      callback(result);
    });
  }

  transfertAfterValidation(): void {
    const { prescription, amcSupportAction: action } = this;
    const previous = prescription.AmcSupport;
    prescription.amcSupportAction = action;
    // The screen has written a paper attestation on the prescription already.
    if (action === EditPrescriptionAmcSupport) {
      // The direction is reversed here: the model takes over what the prescription holds, while
      // the next branch writes the model's support on the prescription.
      this.amcSupport = previous ?? null;
      prescription.AmcSupportId = previous?.Id ?? null;
    } else if (isSource(action)) {
      prescription.AmcSupport = this.amcSupport;
      prescription.AmcSupportId = this.amcSupport?.Id ?? null;
      // Needs the new support in place, and gets the former one, which was read before the
      // assignment.
      prescription.initWithAmcSupport(previous);
    } else if (action == null || action === None || action === IgnoreAmcSupport) prescription.removeAmcSupport();
    else throw new InvalidEnumException("KelmEnums.AmcSupportAction", action);
  }

  /** Takes what the choice now stands for. Its rights are checked with the whole prescription. */
  followChoice(): void {
    const former = this.amcSupport;
    this.amcSupport = this.getChosenSupport() ?? null;
    this.amcSupport?.setAmoSupport(this.amoSupport);
    this.transfertAfterValidation();
    this.forgetAnswersAbout(former);
  }

  /** A forcing of closed rights, and a CMU-C or an AME, only hold for the complementary that they were given for. */
  private forgetAnswersAbout(former: AmcSupportBase | null): void {
    const { prescription } = this;
    const { AmcSupport: support = null, amoSupportedCareType: careType } = prescription;
    const date = prescription.getAmcRightsReferenceDate();
    // A new object for the same complementary, with rights still closed at the reference date,
    // keeps the forcing. Another complementary, or rights that are now open, resets it. If the
    // support is the same object as before, nothing is reset.
    const isStillClosed = former && support?.isSameComplementary(former, date) && !support.isRightsOpened(date);
    if (support !== former && !isStillClosed) prescription.resetAmcRightsForcing();
    const { Other } = AmoSupportedCareType;
    // Other stays as it is, and so does a care type that doesn't follow the complementary. The
    // rest are worked out anew and fall back to Other when the new complementary gives none.
    if (careType !== Other && AmoSupportedCareTypeHelper.followsComplementary(careType)) {
      setPropertyValue(prescription, "amoSupportedCareType", prescription.getComplementaryCareType() ?? Other);
    }
  }

  private getInitialChoice(): AmcSupportAction | null {
    const { prescription } = this;
    const last = prescription.amcSupportAction ?? null;
    // The service may have been taken off the AMO's attestation since.
    const choice = last === SelectAttestationAmo && !this._isAttestationBeneficiaryAmoServiceCode() ? null : last;
    // A stored prescription comes with a choice, and only loses it that way: it returns with the service.
    if (choice === null && !prescription.isNew() && this.uiIsSelectAttestationAmoVisible()) return SelectAttestationAmo;
    // None counts like no choice. A new prescription with either gets the default, unless the
    // CMU-C attestation is still to be checked. A stored one keeps what it has, even null.
    if ((choice ?? None) !== None || !prescription.isNew() || prescription.isAmoCmuAttestationCheckingRequired())
      return choice;
    return prescription.getDefaultAmcSupportAction(this.invoiceStepMode);
  }

  private followCmuAttestation(this: SelectPrescriptionAmcSupportActionModel): void {
    // This value is computed from the card's support, so no field of the model signals that it has
    // changed.
    this.notifyChange("uiIsAmcVisible()");
    this.notifyChange("uiGetComplementaryBeneficiaryMessageInfos()");
    // On a stored prescription the answer doesn't replace the recorded choice.
    if (this.prescription.isNew()) {
      this.set("amcSupportAction", this.prescription.getDefaultAmcSupportAction(this.invoiceStepMode));
    }
  }
}
