/*
 * Finds the professionals whose files lack what their invoices need, and tells the user what to
 * correct. Invoices are grouped by requirement: two codes and a number for the Paper and HadSsiad
 * modes, a card that has been read for the others, nothing for HorsNomenclature. The first group
 * with an incomplete file ends the check with a message box. The messages are HTML, so names are
 * escaped before they go in.
 */
import { InvoicingFlowType } from "../../../codes/invoices/InvoicingFlowType.js";
import { ConventionalCode } from "../../../codes/people/professionals/ConventionalCode.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { toLongText } from "../../../codes/secureTypes/secureTypeTexts.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import { distinct } from "../../../foundation/lists/querying.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { required } from "../../../foundation/objects/required.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { Hp } from "../../../records/people/professionals/Hp.js";
import { globals } from "../../../shared.js";
import { withChosenSecureType } from "./finalisation.js";

const enumerate = Strings.joinWithLastElementDifferentSeparator;

/** What a kind of invoice asks of the professional's file. */
interface Requirement {
  /**
   * Stands between "vous devez" and "des … suivants" in the message, so it has to be an infinitive
   * phrase.
   */
  readonly remedy: string;
  /** What follows the name of a professional whose file falls short; null for a complete one. */
  describeLack(hp: Hp): string | null;
}

/** The pricing reads the first two, and the care sheet bears the third. */
const pricingData: Requirement = {
  remedy: "compléter les fiches",
  describeLack(hp) {
    // A code that is null counts as its Undefined or None value. Each test yields false or the
    // name to display, and the filter keeps the names.
    const lacking = [
      (hp.ConventionalCode ?? ConventionalCode.Undefined) === ConventionalCode.Undefined && "Code Convention",
      (hp.SpecialityCode ?? SpecialityCode.None) === SpecialityCode.None && "Code Spécialité",
      !hp.InvoicingNumber && "N° de facturation",
    ].filter((name) => name !== false);
    return lacking.length ? ` : compléter <strong>${enumerate(lacking)}</strong>` : null;
  },
};

const cardRead: Requirement = {
  remedy: "lire la carte PS dans les fiches",
  // The empty string still reports a lack, with nothing to add after the name. Only null means
  // complete, so callers must compare with null and not test for truth.
  describeLack: (hp) => (hp.SmartcardRead ? null : ""),
};

/**
 * Flows that are not listed give undefined here.
 */
const typeOfFlow: Partial<Record<InvoicingFlowType, SecureType>> = {
  [InvoicingFlowType.Dr_HorsNomenclature]: SecureType.HorsNomenclature,
  [InvoicingFlowType.Dr_HadSsiad]: SecureType.HadSsiad,
};

/** Acts outside the nomenclature are open to anyone. */
function requirementOf(invoice: Invoice): Requirement | null {
  const type = withChosenSecureType(invoice, typeOfFlow[invoice.FlowType]);
  if (type === SecureType.HorsNomenclature) return null;
  // Both results are shared constants, so invoices with the same need get the same object as their
  // grouping key.
  return type === SecureType.Paper || type === SecureType.HadSsiad ? pricingData : cardRead;
}

/** Checks that the file of each invoice's professional holds what the invoice's mode needs. */
export class InvoicingHpRequiredDatasValidator {
  constructor(private readonly invoices: readonly Invoice[]) {}

  /** True when all is complete. Otherwise the first problem is shown, and the callback then gets false. */
  validateHpsRequiredDatas(callback: (success: boolean) => void): boolean {
    for (const { key: requirement, items } of groupBy(this.invoices, requirementOf)) {
      // A null requirement skips the description, so its group can raise no problem.
      const problem = requirement && describeProblem(items, requirement);
      if (!problem) continue;
      const title = `Fiche ${globals.KelmConfig.getProfessionName(false, true)} incomplète`;
      // The callback runs only once the box is answered, after this method has already returned
      // false.
      showAndCallback(problem + note(items), title, MessageBoxButtons.Ok, MessageBoxIcon.None, () => callback(false));
      return false;
    }
    // The callback is not called on success: the caller goes on from the returned value.
    return true;
  }
}

/**
 * Gives null when every file is complete. The method describeLack is taken off its object here, so
 * no requirement may rely on "this" in it.
 */
function describeProblem(invoices: readonly Invoice[], { remedy, describeLack }: Requirement): string | null {
  const hpOf = (invoice: Invoice) => required(invoice, "Hp");
  const incomplete = invoices.filter((invoice) => describeLack(hpOf(invoice)) !== null);
  if (!incomplete.length) return null;
  const modes = distinct(incomplete.map((invoice) => withChosenSecureType(invoice))).map((type) => toLongText(type));
  // A professional with several incomplete invoices gets one line, by Id. The lack is not escaped,
  // since it carries its own markup.
  const lines = distinct(incomplete.map(hpOf), (hp) => hp.Id).map(
    (hp) => `\n- ${escapeText(hp.getFullName())} (${escapeText(hp.Initials)})${describeLack(hp)}`,
  );
  const profession = globals.KelmConfig.getProfessionName(false, true, true);
  return `Pour établir des factures dans <strong>${modes.length > 1 ? "les modes" : "le mode"} ${enumerate(modes)}</strong>, vous devez <strong>${remedy}</strong> des ${profession} suivants depuis <strong>Réglages</strong> :${lines.join(",")}`;
}

function note(invoices: readonly Invoice[]): string {
  // Sorting comes before formatting, so that the days follow the calendar and not their text.
  const dates = orderBy(distinct(invoices.map((invoice) => invoice.PrescriptionDate)));
  const days = dates.map((date) => Dates.getDefaultShortDateText(date));
  // An invoice without a patient adds nothing to the names.
  const patients = invoices.flatMap((invoice) => invoice.Patient ?? []);
  const names = distinct(patients, (patient) => patient.Id).map((patient) => escapeText(patient.getFullName()));
  return `\n\n<u>Note</u>:\nCela concerne ${days.length > 1 ? "les prescription" : "la prescription"} du <strong>${enumerate(days)}</strong> pour ${names.length > 1 ? "les patients" : "le patient"} <strong>${enumerate(names)}</strong>.`;
}
