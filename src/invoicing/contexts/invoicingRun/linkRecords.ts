/*
 * Makes the invoices, their lines, the professional pairs and the patients of a mapped reply point
 * to shared typed records, changing them in place. A `RecordsById` is built for each list and used
 * for all holders, and it also types the data that is only nested. Complementaries go another way,
 * because their class depends on who holds them or on their type.
 */
import { RightsSupportTypeHelper } from "../../../codes/amc/RightsSupportTypeHelper.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { Ngap } from "../../../records/acts/ngap/Ngap.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import { PatientAmcSupport } from "../../../records/amc/support/PatientAmcSupport.js";
import { PrescriptionAmcSupport } from "../../../records/amc/support/PrescriptionAmcSupport.js";
import { VitaleAmcSupport } from "../../../records/amc/support/VitaleAmcSupport.js";
import { Amo } from "../../../records/amo/Amo.js";
import { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import { Prescriber } from "../../../records/people/prescribers/Prescriber.js";
import { Hp } from "../../../records/people/professionals/Hp.js";
import { HpExecute } from "../../../records/people/professionals/HpExecute.js";
import { TreatmentCareAgreement } from "../../../records/prescriptions/cares/TreatmentCareAgreement.js";
import { TreatmentWorkAccident } from "../../../records/prescriptions/prescription/TreatmentWorkAccident.js";
import type { InvoiceContext } from "./InvoiceContext.js";
import { RecordsById } from "./RecordsById.js";

/** A reply may nest a record where it is used, or list it and name it by its identifier. Either way it is one instance. */
export function linkRecords(context: InvoiceContext): void {
  linkInvoices(context);
  linkLines(context);
  // AMO supports come before the complementaries, since a patient's complementaries are handed the
  // patient's AMO support. Patients come before the invoices' complementaries, which reuse the
  // instances that the patients hold.
  linkAmoSupports(context);
  for (const patient of context._patients) linkPatientAmcSupports(patient, context._amcSupports);
  linkInvoiceAmcSupports(context);
}

function linkInvoices(context: InvoiceContext): void {
  const hps = new RecordsById(Hp, context._hps);
  const prescribers = new RecordsById(Prescriber, context._prescribers);
  const accidents = new RecordsById(TreatmentWorkAccident, context._workAccidents);
  for (const invoice of context._invoices) {
    hps.link(invoice, "SignatoryHp");
    prescribers.link(invoice, "Prescriber");
    accidents.link(invoice, "TreatmentWorkAccident");
  }
  for (const pair of context._hpExecutes) {
    hps.link(pair, "HolderHp");
    hps.link(pair, "PhysicalHp");
    // Runs after both links, so that the pair's finalizing finds its professionals in place.
    pair.finalizeCtorMappings();
  }
}

function linkLines(context: InvoiceContext): void {
  const ngaps = new RecordsById(Ngap, context._ngaps);
  const pairs = new RecordsById(HpExecute, context._hpExecutes);
  const agreements = new RecordsById(TreatmentCareAgreement, context._treatmentCareAgreements);
  // One set of tables serves all lines, as they also keep the identities of nested records. Tables
  // made per line would lose these from one line to the next.
  for (const line of context._invoices.flatMap((invoice) => invoice.InvoiceItems)) {
    ngaps.link(line, "Ngap");
    pairs.link(line, "HpExecute");
    agreements.link(line, "TreatmentCareAgreement");
  }
}

function linkAmoSupports(context: InvoiceContext): void {
  const supports = new RecordsById(AmoSupport, context._amoSupports);
  const amoes = new RecordsById(Amo, context.getBillingContext()?.amoes ?? []);
  for (const holder of [...context._invoices, ...context._patients]) {
    supports.link(holder, "AmoSupport");
    // A fund that came nested in the support stays. Otherwise the support's `AmoId` is looked up
    // among the billing context's funds, and without a billing context there are none to find.
    if (holder.AmoSupport && !holder.AmoSupport.Amo) amoes.link(holder.AmoSupport, "Amo");
  }
}

function linkPatientAmcSupports(patient: Patient, received: readonly AmcSupportBase[]): void {
  // The test on `Id` keeps a support without identifier from matching a patient who names none.
  const attestation = received.find(({ Id }) => Id && Id === patient.AttestationAmcSupportId);
  const fromCard = received.find(({ Id }) => Id && Id === patient.VitaleAmcSupportId);
  // A support already nested in the patient wins over the listed one.
  if (attestation) patient.AttestationAmcSupport ??= buildWithProperties(attestation, PatientAmcSupport);
  if (fromCard) patient.VitaleAmcSupport ??= buildWithProperties(fromCard, VitaleAmcSupport);
  for (const support of amcSupportsOf(patient)) support.setAmoSupport(patient.AmoSupport);
  // Without a card, the periods are taken from undefined.
  patient.VitaleAmcSupport?.takeCardPeriods(patient.getVitale()?.VitaleBeneficiary);
}

/** A support that a patient or another invoice holds already isn't built a second time. */
function linkInvoiceAmcSupports({ _invoices, _patients, _amcSupports }: InvoiceContext): void {
  const typed = [..._invoices.flatMap(({ AmcSupport }) => AmcSupport ?? []), ..._patients.flatMap(amcSupportsOf)];
  // Order matters, because `find` returns the first match: supports that invoices hold, then those
  // of patients, and only then the ones built from the list. With the list first, an invoice and
  // its patient would hold two instances of one complementary.
  const known = [...typed, ..._amcSupports.map(toOwnClass)];
  for (const invoice of _invoices) {
    const id = invoice.AmcSupport?.Id ?? invoice.AmcSupportId;
    // An invoice without a complementary has no identifier here and is left as it is.
    const support = known.find(({ Id }) => Id && Id === id);
    if (support) invoice.AmcSupport = support;
  }
}

const amcSupportsOf = (patient: Patient): AmcSupportBase[] =>
  [patient.AttestationAmcSupport, patient.VitaleAmcSupport].filter((support) => support != null);

/**
 * A type for which the helper names no class becomes a `PrescriptionAmcSupport`.
 */
const toOwnClass = (support: AmcSupportBase): AmcSupportBase =>
  buildWithProperties(
    support,
    RightsSupportTypeHelper.toAmcSupportClass(support.RightsSupportType) ?? PrescriptionAmcSupport,
  );
