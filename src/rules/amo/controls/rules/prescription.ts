/*
 * Checks the prescription behind an invoice: the age of the acts, the entries the act codes call
 * for and the numbers of the prescriber. r5 works line by line and gathers its failure from
 * helpers that return an exception or null, which lets it decide afterwards whether to throw. The
 * other checks look at the whole invoice and throw directly. Problems with the prescriber's record
 * are raised as a different kind of exception from gaps in the prescription.
 */
import { SpecialityCodeHelper } from "../../../../codes/people/professionals/SpecialityCodeHelper.js";
import { SecureType } from "../../../../codes/secureTypes/SecureType.js";
import * as Dates from "../../../../foundation/dates/Dates.js";
import { checkInvoicingNumber, checkPrescripteurRPPSNumber } from "../../../../foundation/identifiers/Checker.js";
import { escapeText } from "../../../../foundation/texts/escapeText.js";
import * as Strings from "../../../../foundation/texts/Strings.js";
import { getAllowanceDiverse } from "../../../../records/acts/lookups/rows.js";
import type { Invoice } from "../../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../../records/invoices/line/InvoiceItem.js";
import type { Prescriber } from "../../../../records/people/prescribers/Prescriber.js";
import { CdcSvRuleException } from "../../../../records/ruleFailures/CdcSvRuleException.js";
import { build } from "../../../../records/ruleFailures/CdcSvRuleExceptionBuilder.js";
import { CdcSvRulePrescriberException } from "../../../../records/ruleFailures/ruleFailureKinds.js";
import type { Control, LineControl } from "../Control.js";
import { prescriptionFailure } from "../failures.js";
import { isAfter } from "../isAfter.js";
import { forceUnlessPublished } from "../questions/forcing.js";

/** The patient pays in full and claims with the sheet, so its gaps put no payment of the professional at risk. */
export const isPaperWithoutThirdPaying = (invoice: Invoice): boolean =>
  invoice.SecureType === SecureType.Paper && !invoice.AmoPayingThird && !invoice.AmcPayingThird;

/** The insurer pays no act that is older than 27 months. */
export function checkActsAge({ invoice }: Control): void {
  // A returned box means that some dates were refused; its title and text are reused in the
  // failure.
  const box = invoice.checkInvoiceItemDatesValidity(false);
  if (!box) return;
  const message = `${box.message}\nVous devez <strong>enlever ces actes</strong> de la facture.`;
  throw prescriptionFailure(invoice, box.title, message);
}

/** The prescription holds what the code needs. */
export function r5({ tables, invoice, line }: LineControl): void {
  const row = getAllowanceDiverse(tables.allowanceDiverses, line.AllowanceCode);
  // A missing prescription is reported before a wrong entry. The wrong entries are looked for even
  // if the code requires no prescription, so a prescription date after the act fails in both
  // cases. Without a row, the need is unknown and only a forcing code on the line lets it pass.
  const failure = row
    ? ((row.PrescriptionRequired ? findMissingPrescription(invoice, line) : null) ?? findWrongEntry(invoice, line))
    : findUnknownNeed(invoice, line);
  // Three outcomes: no failure leads to the forcing step, a failure on paper without third paying
  // is dropped silently and skips that step, and any other failure is thrown. The row may be
  // absent here when the line already bears a forcing code.
  if (!failure) forceUnlessPublished(line, row);
  else if (!isPaperWithoutThirdPaying(invoice)) throw failure;
}

function findUnknownNeed(invoice: Invoice, line: InvoiceItem): CdcSvRuleException | null {
  if (line.AmoForcingCode != null) return null;
  const message = `Impossible de déterminer si le code de prestation « <strong>${escapeText(line.AllowanceCode)}</strong> » nécessite une prescription.`;
  return build(CdcSvRuleException, invoice, null, "R5", message);
}

function findMissingPrescription(invoice: Invoice, line: InvoiceItem): CdcSvRuleException | null {
  // Shared ending of the messages below, each of which breaks off just before it.
  const purpose = `pour facturer la prestation « <strong>${escapeText(line.AllowanceCode)}</strong> ».`;
  const prescriber = invoice.Prescriber;
  // The date is looked at before the prescriber, so an empty prescription is reported by its date
  // first.
  if (Dates.isNullOrEmpty(invoice.PrescriptionDate)) {
    return prescriptionFailure(
      invoice,
      "R5",
      `La date de prescription doit être indiquée dans la prescription ${purpose}`,
    );
  }
  if (!prescriber) {
    return prescriptionFailure(invoice, "R5", `Le prescripteur doit être indiqué dans la prescription ${purpose}`);
  }
  // An invoice of type HadSsiad needs the prescriber but not the number; for other types a blank
  // number counts as missing.
  if (invoice.SecureType === SecureType.HadSsiad || !Strings.isNullOrWhiteSpace(prescriber.InvoicingNumber))
    return null;
  const message = `Le n° d'identification du prescripteur « <strong>${escapeText(prescriber.getFullName())}</strong> » doit être indiqué dans sa fiche ${purpose}`;
  return build(CdcSvRulePrescriberException, invoice, null, "R5", message);
}

function findWrongEntry(invoice: Invoice, line: InvoiceItem): CdcSvRuleException | null {
  if (isAfter(invoice.PrescriptionDate, line.RdvDate)) {
    const message = `La <strong>date de prescription « ${Dates.getDefaultDateText(invoice.PrescriptionDate)} »</strong> ne peut <strong>pas</strong> être <strong>postérieure</strong> à la <strong>date de l'acte « ${Dates.getDefaultDateText(line.RdvDate)} »</strong>.`;
    return prescriptionFailure(invoice, "R5", message);
  }
  // False is a valid answer here: it is the absence of any choice, null or undefined, that fails.
  if (invoice.IsolatedItems != null) return null;
  const message = `Le <strong>type d'acte</strong> (série ou isolé) doit être <strong>indiqué dans la prescription</strong> pour facturer la prestation « ${escapeText(line.AllowanceCode)} ».`;
  return prescriptionFailure(invoice, "R5", message);
}

/** The numbers of the prescriber, for a professional who acts on a prescription. */
export function r6({ invoice }: Control): void {
  // No prescriber is no failure for this rule; r5 reports it where the act code needs one. Holders
  // who are prescribers themselves are skipped.
  if (!invoice.Prescriber || SpecialityCodeHelper.isPrescripteur(invoice.getHpHolderSpecialityCode())) return;
  const problem = findNumberProblem(invoice.Prescriber, invoice.SecureType !== SecureType.HadSsiad);
  if (problem) throw build(CdcSvRulePrescriberException, invoice, null, "R6", problem);
}

function findNumberProblem(prescriber: Prescriber, isNumberRequired: boolean): string | null {
  const { InvoicingNumber: number, RppsNumber: rpps } = prescriber;
  const name = escapeText(prescriber.getFullName());
  // An HadSsiad invoice may lack the number, but a number that is given goes through the check
  // below whatever the type.
  if (!number && isNumberRequired) {
    return `Le numéro d'<strong>identification du prescripteur</strong> « ${name} » n'est <strong>pas indiqué</strong> dans sa fiche.\n\nVeuillez corriger.`;
  }
  if (number && !checkInvoicingNumber(number)) {
    return `Le numéro d'<strong>identification</strong> « <strong>${escapeText(number)}</strong> » du prescripteur « ${name} » est <strong>incorrect</strong>.`;
  }
  // The RPPS number is optional: a blank one passes and only one that was filled in is verified.
  // It is reached once the identification number has raised no problem.
  if (Strings.isNullOrWhiteSpace(rpps) || checkPrescripteurRPPSNumber(rpps)) return null;
  return `Le numéro <strong>RPPS</strong> « <strong>${escapeText(rpps)}</strong> » du prescripteur « ${name} » est <strong>incorrect</strong>.`;
}
