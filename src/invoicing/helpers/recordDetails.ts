/*
 * Builds the text of a tooltip on a record, which is either an invoice or a prescription. The
 * exported function writes one line per subject, and each line comes from a small helper that
 * returns text and keeps no state. The acts take two paths, since invoice lines and prescribed
 * cares are shaped differently: both are first reduced to the same `Act`, then sorted and worded
 * by one function. A missing value shows as "/" or leaves its line out, so that an incomplete
 * record still gets a tooltip.
 */
import { datePart, isEmptyDate } from "../../foundation/dates/arithmetic.js";
import * as Dates from "../../foundation/dates/Dates.js";
import { formatDate } from "../../foundation/dates/formatDate.js";
import { groupBy } from "../../foundation/lists/groupBy.js";
import { max, min, orderBy } from "../../foundation/lists/ordering.js";
import { comparer } from "../../foundation/objects/comparer.js";
import { defaultHourFormat } from "../../foundation/objects/Values.js";
import { firstCharUp, toProperCase } from "../../foundation/texts/casing.js";
import { escapeText } from "../../foundation/texts/escapeText.js";
import { toHtmlBr } from "../../foundation/texts/lines.js";
import * as Strings from "../../foundation/texts/Strings.js";
import { getCotationName } from "../../records/acts/CotationHelper.js";
import { RightsPeriod } from "../../records/amc/rights/RightsPeriod.js";
import { strong } from "../../records/flows/reader/strong.js";
import { Invoice } from "../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../records/invoices/line/InvoiceItem.js";
import type { Patient } from "../../records/people/patients/Patient.js";
import { isQuoted } from "../../records/prescriptions/cares/isQuoted.js";
import type { TreatmentCare } from "../../records/prescriptions/cares/TreatmentCare.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import { engine, globals } from "../../shared.js";
import { type CoveredRecord, rightsOf } from "./CoveredRecord.js";

interface Act {
  readonly code: string;
  /** Quantity times coefficient. */
  readonly value: number;
  /** Empty for an act of which only the hour is entered. */
  readonly quotation: string;
  readonly hour?: Date | null;
}

/** The patient, the prescription and the acts of a record, as the markup of a tooltip. */
export function getMessageBoxToolTipInfosTextHtml(record: CoveredRecord, insertInvoiceNumberAndDate = false): string {
  // This one test selects the source of both the acts and the period. What isn't an `Invoice` is
  // read as a prescription, through its treatments.
  const isInvoice = record instanceof Invoice;
  const { Patient: patient, PrescriptionDate: date, Prescriber: prescriber } = record;
  const lines = [
    isInvoice && insertInvoiceNumberAndDate
      ? `Facture : n° ${strong(`${record.InvoiceNumber}`)} du ${strong(Dates.getDefaultDateText(record.InvoiceDate))}`
      : "",
    `Patient : ${patient ? describePatient(patient) : "/"}`,
    `Prescription : ${Dates.isNullOrEmpty(date) ? "/" : strong(`du ${Dates.getDefaultDateText(date)}`)}`,
    `Prescripteur : ${prescriber ? `${strongName(prescriber)} (${escapeText(prescriber.InvoicingNumber)})` : "/"}`,
    describeActs(isInvoice ? invoicedActs(record) : prescribedActs(record)),
    `Période : ${strong(isInvoice ? new RightsPeriod(record.PeriodBegin, record.PeriodEnd).toText() : carePeriod(record))}`,
    describeADRiRights(record),
  ];
  // Helpers return an empty string for a line that doesn't apply, and the filter drops it before
  // joining, so no blank line is left in the markup.
  return toHtmlBr(lines.filter(Boolean).join("\n"));
}

const strongName = (person: { getFullName(): string }) => strong(toProperCase(person.getFullName()));

const describePatient = (patient: Patient): string =>
  strongName(patient) +
  (isRealDate(patient.Birthday) ? ` né(e) le ${strong(patient.Birthday)}` : "") +
  (patient.Locality ? ` habitant à ${strong(patient.Locality.Name)}` : "");

/** A birthday that can't be read mustn't keep a warning from being shown. */
function isRealDate(text: string | null | undefined): boolean {
  try {
    return !isEmptyDate(Strings.toRealDate(text));
  } catch {
    return false;
  }
}

/**
 * A care passes if it is quoted or has an hour. One with neither would add nothing to the text,
 * yet it would count as a second act and so hide the hour of the only real one.
 */
const prescribedActs = (prescription: Prescription): Act[] =>
  prescription.getNotDeletedTreatments().flatMap((treatment) =>
    treatment
      .getNotDeletedTreatmentCares()
      .filter((care) => isQuoted(care) || !Dates.isNullOrEmpty(care.Hour))
      .map((care) => toAct(care, treatment.getCareInfoRefDate())),
  );

function toAct(care: TreatmentCare, refDate: Date): Act {
  // The care info depends on the treatment's reference date, and so does the quotation, so both
  // must be given the same date. A missing quantity or coefficient makes the value 0, which sorts
  // the act behind others of its code.
  const { Quantity, Coefficient } = care.getCareInfo(refDate);
  return {
    code: care.AllowanceCode,
    value: (Quantity ?? 0) * (Coefficient ?? 0),
    quotation: isQuoted(care) ? getCotationName(care, refDate) : "",
    hour: care.Hour,
  };
}

/** An act that is repeated counts once, and is quoted by its rule on the first day. */
function invoicedActs({ InvoiceItems }: Invoice): Act[] {
  const lines = InvoiceItems.filter(({ allowance }) => allowance?.isSupport());
  const actOf = (line: InvoiceItem) =>
    [line.OriginalQuantity, line.AllowanceCode, line.OriginalCoefficient, line.NgapId].join("|");
  // The key joins what makes two lines the same act, without the day. Three lines of one act on 4,
  // 6 and 8 March form one group, of which only the line of 4 March is kept.
  return groupBy(lines, actOf)
    .flatMap(({ items }) => orderBy(items, ({ RdvDate }) => RdvDate).slice(0, 1))
    .map(({ AllowanceCode, OriginalQuantity, OriginalCoefficient, Ngap, ngapName, RdvDate }) => {
      // The rule supplies the numbers of the quotation where it has them, and the line's own stand
      // in otherwise. The sorting value stays on the line's original numbers in both cases.
      const rule = Ngap?.getProperRule(datePart(RdvDate));
      const [quantity, coefficient] = [rule?.Quantity ?? OriginalQuantity, rule?.Coefficient ?? OriginalCoefficient];
      return {
        code: AllowanceCode,
        value: OriginalQuantity * OriginalCoefficient,
        quotation: getCotationName({ quantity, allowanceCode: AllowanceCode, coefficient, ngapName }),
      };
    });
}

function describeActs(acts: Act[]): string {
  const [act, ...others] = acts;
  if (!act) return "Acte : /";
  // An hour is shown only when there is a single act. With several, the text couldn't tell which
  // act the hour belongs to.
  if (!others.length) {
    const hour = Dates.isNullOrEmpty(act.hour) ? "" : `à ${formatDate(act.hour, defaultHourFormat)}`;
    return ["Acte :", ...[act.quotation, hour].filter(Boolean).map(strong)].join(" ");
  }
  // Sorting in place is harmless to the record, as both sources build a new array. The set keeps
  // the first place of each quotation, so two acts quoted alike are written once, under the
  // singular "Acte".
  const quotations = [...new Set(acts.sort(byImportance).map(({ quotation }) => quotation))].filter(Boolean);
  return `${quotations.length > 1 ? "Actes" : "Acte"} : ${strong(quotations.join(", "))}`;
}

const rank = ({ code }: Act) => engine.NgapEngine.getAllowanceCodeFavoriteOrder(code, false);

/**
 * The rank of the code decides first, then the larger value, then the quotation's text. With equal
 * ranks, values 16 and 8 give 8 - 16 = -8, so the act worth 16 comes first.
 */
const byImportance = (a: Act, b: Act): number =>
  comparer(rank(a), rank(b)) || b.value - a.value || comparer(a.quotation, b.quotation);

/** Only treatments with both their dates count. */
function carePeriod(prescription: Prescription): string {
  const dated = prescription
    .getNotDeletedTreatments()
    .filter(({ CareBeginDate, CareEndDate }) => ![CareBeginDate, CareEndDate].some(Dates.isNullOrEmpty));
  if (!dated.length) return "/";
  // The period spans from the earliest beginning to the latest end, and gaps between treatments
  // don't show. Treatments of 1 to 10 March and 20 to 30 March give 1 to 30 March.
  return new RightsPeriod(
    min(dated, ({ CareBeginDate }) => CareBeginDate),
    max(dated, ({ CareEndDate }) => CareEndDate),
  ).toText();
}

function describeADRiRights(record: CoveredRecord): string {
  // Without usable rights the support stays null, the period is then undefined, and the empty text
  // returned removes the line from the tooltip.
  const support = rightsOf(record).isAmoSupportFromADRiUsable() ? record.AmoSupport : null;
  const period = support?.getADRiRightsPeriod(record.AmcSupport);
  if (!support || !period) return "";
  const scheme = support.isADRiAmoRightsPeriodFromADRiAmeB(record.AmcSupport) ? " (AME)" : "";
  return `Droits ${firstCharUp(globals.KelmConfig.adriServiceName)}${scheme} : ${strong(period.toText())}`;
}
