import { ReadVitaleCardReason } from "../../../codes/cards/ReadVitaleCardReason.js";
import type { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { eSuccess } from "../../../codes/runtime/eSuccess.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { required } from "../../../foundation/objects/required.js";
import type { SuccessCallback } from "../../../invoicing/processing/InvoiceActionProcessor.js";
import type { AmoCodificationManager } from "../../../invoicing/referenceData/AmoCodificationManager.js";
import { isObservableObject } from "../../../platform/isObservableObject.js";
import { takeFileVersions } from "../../../records/core/sharedSupports.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import type { IBeneficiaryInfo } from "../../../records/vitale/beneficiary/IBeneficiaryInfo.js";
import { engine } from "../../../shared.js";
import { PrescriptionOrInvoiceADRiActionProcessor } from "../adri/PrescriptionOrInvoiceADRiActionProcessor.js";
import { verifyPrescriptions } from "./verifyPrescriptions.js";

/** Has the Vitale card read again for the invoices that it is going to sign, once for each patient. */
export class InvoiceVitaleRequiredReadChecker extends PrescriptionOrInvoiceADRiActionProcessor {
  /** Why the pass has ended early. An error that was shown leaves it as it is. */
  private interruption = eSuccess.Stopped;

  /** The prescriptions that the user saves meanwhile join `correctedPrescriptionIds`. */
  constructor(
    invoiceStepMode: InvoiceStepMode | undefined,
    private readonly amoCodificationManager: AmoCodificationManager,
    private readonly correctedPrescriptionIds: string[] = [],
  ) {
    super(invoiceStepMode);
  }

  /** `Retry` means that the card's data have changed, and the invoicing must start again. */
  checkVitaleRequiredRead(invoices: Invoice[]): Promise<eSuccess> {
    return new Promise((resolve) =>
      this.processInvoices(invoices, (success) => resolve(success ? eSuccess.Success : this.interruption)),
    );
  }

  protected _getProcessMessage(): string {
    return "Contrôle de la validité des données lues en carte Vitale...";
  }

  protected _processInvoice(invoice: Invoice, callback: SuccessCallback): void {
    if (!invoice.isVitaleReadRequired() && !namesLostComplementary(invoice)) {
      callback(true);
      return;
    }
    this.checkCardOf(invoice).then(
      (outcome) => {
        if (outcome !== eSuccess.Success) this.interruption = outcome;
        callback(outcome === eSuccess.Success);
      },
      this._resume((error) => {
        throw error;
      }),
    );
  }

  /** The card may have changed at an earlier read, after which the prescriptions weren't verified. */
  private async checkCardOf(invoice: Invoice): Promise<eSuccess> {
    const patient = required(invoice, "Patient");
    const outcome = invoice.isVitaleReadRequired() ? await this.readCardOf(patient) : eSuccess.Success;
    const outdated = this._invoices.filter((other) => other.PatientId === patient.Id && namesLostComplementary(other));
    if (outcome !== eSuccess.Success || !outdated.length) return outcome;
    return verifyPrescriptions(patient, outdated, this.correctedPrescriptionIds);
  }

  private async readCardOf(patient: Patient): Promise<eSuccess> {
    const { readVitaleAndSelectBeneficiary, updatePatientsForVitale } = engine.PatientManager;
    const storedCard = patient.getVitale();
    const card = await readVitaleAndSelectBeneficiary(ReadVitaleCardReason.InvoicingProcess, toBeneficiary(patient));
    if (!card) return eSuccess.Canceled;
    // Also where nothing has changed: the file notes the new read.
    const updated = await updatePatientsForVitale(card, patient, null);
    if (!updated) return eSuccess.Stopped;

    const invoices = this._invoices.filter(({ PatientId }) => PatientId === patient.Id);
    if (!card.isSameVitaleDatas(storedCard)) {
      return verifyPrescriptions(patient, invoices, this.correctedPrescriptionIds);
    }
    // An accident may yet be sent to the patient's own fund.
    this.amoCodificationManager.completeAmo(updated.AmoSupport?.Amo);
    takePatient(invoices, isObservableObject(patient) ? toObservable(updated) : updated);
    return eSuccess.Success;
  }
}

/** It would be claimed as shown by the card. Once verified, it is an attestation of the prescription's own. */
function namesLostComplementary(invoice: Invoice): boolean {
  const { AmcSupport: named, Patient: patient } = invoice;
  if (!named?.isVitaleCardAmcSupport() || !invoice.isVitaleCardInsertionRequired()) return false;
  const shown = patient?.VitaleAmcSupport;
  if (!shown) return Guid.isNullOrEmpty(patient?.VitaleAmcSupportId);
  return shown.Id !== named.Id && shown.getPayerKey() !== named.getPayerKey();
}

const toBeneficiary = (patient: Patient): IBeneficiaryInfo => ({
  BeneficiaryType: patient.BeneficiaryType,
  Birthday: patient.Birthday,
  BirthRank: patient.BirthRank,
  RegimeCode: patient.AmoSupport?.getRegimeCode(),
  SocialSecurityNumber: patient.SocialSecurityNumber,
  description: patient.getFullName(),
});

/** The AMC phase knows a patient's invoices by the one object that they share. */
function takePatient(invoices: readonly Invoice[], patient: Patient): void {
  for (const invoice of invoices) {
    invoice.Patient = patient;
    invoice.PatientId = patient.Id;
    takeFileVersions(invoice);
    if (invoice.AmoSupport) invoice.takeAmoSupport(invoice.AmoSupport);
    if (invoice.isVitaleCardInsertionRequired()) invoice.vitaleReadDuringInvoicing = true;
  }
}
