/*
 * Copies ALD answers and forcing flags from the prescriptions onto invoices and their lines,
 * changing both in place. A line finds its act through the TreatmentCareId of its appointment
 * link, in a map built once for the whole call. The line's flags come from that act, and the
 * invoice's two rights flags from the prescriptions behind its lines.
 */
import type { Hash } from "../../../foundation/objects/Hash.js";
import type { Allowance } from "../../../records/acts/allowances/Allowance.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { type PrescribedAct, prescribedActs } from "./PrescribedAct.js";

/** Adds the answers of the prescriptions that the server sends along with invoices, and doesn't store on them. */
export function addInvoicesSerialisations(
  invoices: readonly Invoice[],
  prescriptions: readonly Prescription[],
  allowances: Hash<string, Allowance>,
): void {
  // Only acts that aren't deleted are in this map. A line without a match is answered with false
  // throughout.
  const acts = new Map(prescribedActs(prescriptions).map((act) => [act.care.Id, act]));
  const actOf = (line: InvoiceItem) => acts.get(line.RdvTreatmentCare?.TreatmentCareId ?? "");
  // An invoice without lines keeps the rights flags it has.
  for (const invoice of invoices.filter(({ InvoiceItems }) => InvoiceItems.length)) {
    const lines = invoice.InvoiceItems;
    for (const line of lines) addAnswers(line, actOf(line), allowances);
    invoice.amoRightsForcing = lines.some((line) => actOf(line)?.prescription.AmoRightsForcing);
    invoice.amcRightsForcing = lines.some((line) => actOf(line)?.prescription.AmcRightsForcing);
  }
}

function addAnswers(line: InvoiceItem, act: PrescribedAct | undefined, allowances: Hash<string, Allowance>): void {
  const allowance = act && allowances.get(line.AllowanceCode);
  const supportCare = allowance?.isSupport() ? act?.care : undefined;
  line.aldRelated = act?.care.AldRelated ?? false;
  line.aldForcing = act?.prescription.AldForcing ?? false;
  line.automaticRatio = supportCare?.AutomaticInvoicingRatio ?? false;
  line.coefficientForcing = supportCare?.CoefficientForcing ?? false;
  const isIfForced = allowance?.isIfx() && act?.care.IfdCodeForcing;
  // The care holds two forcings: a support line takes the one of the act, an IFx line that of the
  // travel code, and other lines get false.
  line.allowanceForcing = (supportCare ? supportCare.AllowanceForcing : isIfForced) ?? false;
}
