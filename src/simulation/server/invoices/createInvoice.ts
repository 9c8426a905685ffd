/*
 * Makes one invoice out of lines that were found to belong together. The professional and the date
 * of a remote consultation are checked first, then the prescription's fields are copied, and the
 * period and invoice dates are derived from the lines. Renumbering comes last, since it writes the
 * new invoice's Id into the lines and turns their numbers into positions within this invoice. The
 * lines passed in are changed and become the invoice's own list, so there must be at least one and
 * the caller shouldn't reuse them elsewhere.
 */
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { InvoiceType } from "../../../codes/invoices/InvoiceType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import { emptyDate, equalsDatePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { first } from "../../../foundation/lists/elements.js";
import { max, min } from "../../../foundation/lists/ordering.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import type { Hp } from "../../../records/people/professionals/Hp.js";
import type { HpExecute } from "../../../records/people/professionals/HpExecute.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { globals } from "../../../shared.js";
import { specificExemptionOf } from "./invoiceKey.js";

/** The invoice of lines that belong together, from the prescription and the professional of the first. */
export function createInvoice(lines: InvoiceItem[], prescription: Prescription, hpExecute: HpExecute): Invoice {
  // Both checks throw before anything is built or changed, so a refused invoice leaves its lines
  // as they were. They look at the first line only.
  assertHpHolder(hpExecute.HolderHp, first(lines));
  assertIsRemoteInspectionPrescription(prescription, first(lines));
  const invoice = createInvoiceFromPrescription(prescription);
  invoice.HpId = hpExecute.HolderHpId;
  invoice.Hp = hpExecute.HolderHp;
  invoice.SignatoryHpId = hpExecute.HolderHpId;
  invoice.SignatoryHp = hpExecute.HolderHp;
  const dates = lines.map((line) => line.RdvDate);
  invoice.PeriodBegin = Dates.getDatePart(min(dates));
  invoice.PeriodEnd = Dates.getDatePart(max(dates));
  // An invoice is never dated before its last care: with today on 8 March and a period that ends
  // on 10 March, it gets 10 March.
  invoice.InvoiceDate = Dates.max(globals.KelmConfig.dateNow, invoice.PeriodEnd);
  invoice.InvoiceItems = lines;
  numberLines(invoice);
  return invoice;
}

/**
 * The satisfies clause ties each name to both records. Without it, a field renamed on one side
 * would go unnoticed, as Reflect.set doesn't check names.
 */
const copiedFields = [
  "Patient",
  "PatientId",
  "AmoSupportId",
  "AmoSupport",
  "AmcSupportId",
  "AmcSupport",
  "PrescriberId",
  "Prescriber",
  "RiskType",
  "PrivacyAccidentDate",
  "MaternityDate",
  "TreatmentWorkAccidentId",
  "TreatmentWorkAccident",
] as const satisfies readonly (keyof Invoice & keyof Prescription)[];

function createInvoiceFromPrescription(prescription: Prescription): Invoice {
  const invoice = new Invoice();
  // A field that is undefined on the prescription is stored as null.
  for (const name of copiedFields) Reflect.set(invoice, name, prescription[name] ?? null);
  invoice.Id = Guid.newGuid();
  invoice.InvoiceType = InvoiceType.Invoice;
  invoice.SecureType = prescription.SecureType ?? SecureType.None;
  invoice.SncfPrescriber = prescription.SncfPrescriber ?? false;
  invoice.AmoPayingThird = prescription.AmoPayingThird ?? false;
  invoice.AmcPayingThird = prescription.AmcPayingThird ?? false;
  invoice.PrescriptionDate = prescription.PrescriptionDate ?? emptyDate();
  invoice.PrescriptionType = prescription.Type;
  invoice.IsolatedItems = prescription.IsolatedCare;
  // The invoice key uses the same function, so lines are grouped by the very code that their
  // invoice will carry.
  invoice.ExemptionCode = specificExemptionOf(prescription) ?? "";
  invoice.useVitaleCoverage = prescription.UseVitaleCoverage;
  invoice.ignoreADRiDatas = prescription.IgnoreADRiDatas ?? false;
  const support = prescription.AmoSupport;
  invoice.SmgAmount = support?.SmgAmount ?? 0;
  // With a card, neither the entered document type nor the coverage text is copied. The invoice
  // key leaves the same two out in that case, so prescriptions that differ only there can share an
  // invoice.
  if (SecureTypeHelper.isFseWithVitale(invoice.SecureType)) {
    invoice.SupportingDocument = AmoRightsDocumentType.VitaleCard;
  } else {
    invoice.SupportingDocument = support?.AmoRightsDocumentType ?? AmoRightsDocumentType.None;
    invoice.AmoCoverageText = support?.AmoCoverageText ?? "";
  }
  return invoice;
}

function numberLines({ Id, InvoiceItems }: Invoice): void {
  const numbers = new Map(InvoiceItems.map((line, index) => [line.LineNumber, index + 1]));
  InvoiceItems.forEach((line, index) => {
    line.InvoiceId = Id;
    line.LineNumber = index + 1;
    line.MainLineNumber = numbers.get(line.MainLineNumber) ?? 0;
  });
}

function assertHpHolder(holder: Hp | null | undefined, line: InvoiceItem): void {
  // A missing holder passes; only one who is marked inactive stops the invoice.
  if (!holder?.IsInactive) return;
  throw new InvalidOperationException(
    `Impossible de facturer l'acte du ${Dates.getFullLittleDateTimeText(line.RdvDate)} pour le PS ${holder.getFullName()} car il est inactif.\n\n` +
      "Réactivez le PS ou changer l'attribution de l'acte.",
  );
}

/** The date of such a prescription is that of the consultation which the nurse attends. */
function assertIsRemoteInspectionPrescription(prescription: Prescription, line: InvoiceItem): void {
  // Only the day counts, so the appointment may be at another hour than the consultation.
  if (!prescription.isRemoteInspection() || equalsDatePart(line.RdvDate, prescription.PrescriptionDate)) return;
  const date = Dates.getDefaultDateText(prescription.PrescriptionDate);
  const patient = escapeText(prescription.Patient?.getFriendlyFullName() ?? "");
  throw new InvalidOperationException(
    `Impossible de facturer la prescription de téléconsultation du <strong>${date}</strong> pour le patient <strong>${patient}</strong>.` +
      `<br/><br/ > La date de télé - consultation(<strong>${date} </strong>) doit être la même que la date du rendez-vous (actuellement : <strong>${Dates.getDefaultDateText(line.RdvDate)}</strong >).` +
      "<br/><br/>Vous devez soit modifier la date de téléconsultation, soit la date du rendez-vous.",
  ).asMarkup();
}
