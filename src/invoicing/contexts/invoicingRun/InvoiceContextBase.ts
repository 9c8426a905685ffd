/*
 * Turns the reply's lists of invoices, professionals and patients into typed, observable records
 * and gives each invoice its `Hp` and `Patient` by identifier. The mapping fills the underscored
 * fields first, then `finalizeCtorMappings` replaces them with their observable forms and links
 * those. A subclass that attaches further records to the invoices does so before calling this
 * finalizing.
 */
import type { Constructor, CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { ModelObject } from "../../../foundation/model/ModelObject.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { CtorMappingInfoArray } from "../../../records/core/CtorMappingInfo.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { Patient } from "../../../records/people/patients/Patient.js";
import { Hp } from "../../../records/people/professionals/Hp.js";
import { RecordsById } from "./RecordsById.js";

/** Invoices from the server, observable, each with its professional and its patient. */
export abstract class InvoiceContextBase extends ModelObject {
  _invoices: Invoice[] = toObservable<Invoice>([]);
  _hps: Hp[] = [];
  _patients: Patient[] = [];

  abstract getInvoiceClass(): Constructor<Invoice>;

  override ctorMappings(received: object): CtorMappings {
    return {
      ...super.ctorMappings(received),
      invoices: new CtorMappingInfoArray(this.getInvoiceClass(), "_invoices"),
      hps: new CtorMappingInfoArray(Hp, "_hps"),
      patients: new CtorMappingInfoArray(Patient, "_patients"),
    };
  }

  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    // In one call, or a record that several of them hold would become several.
    const { invoices, hps, patients } = toObservable({
      invoices: this._invoices,
      hps: this._hps,
      patients: this._patients,
    });
    // The fields take the returned lists, so that `getInvoices` hands out the very instances that
    // are linked below.
    this._invoices = invoices;
    this._hps = hps;
    this._patients = patients;

    const hpsById = new RecordsById(Hp, hps);
    const patientsById = new RecordsById(Patient, patients);
    for (const invoice of invoices) {
      invoice.realSecureType = invoice.SecureType;
      // An identifier that the reply doesn't list gives null, which replaces whatever the invoice
      // held there.
      invoice.Hp = hpsById.find(invoice.HpId);
      invoice.Patient = patientsById.find(invoice.PatientId);
    }
  }

  getInvoices(): Invoice[] {
    return this._invoices;
  }
}
