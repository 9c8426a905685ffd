/*
 * Checks how the acts of one invoice go together: dental packages, travel allowances beside an
 * act, and secondary lines that need an act to carry them. Each rule receives one line and may
 * look at the other lines of its invoice. A conflict in r12 or r17bis becomes a question through
 * askForAllowanceForcing, while a code missing from the tables r12 reads is an error that no
 * answer can settle. r17bis relies on the order of the invoice lines, so they must be sorted
 * before it runs.
 */
import { AllowanceCode } from "../../../../codes/acts/AllowanceCode.js";
import { ForcageIndic3 } from "../../../../codes/invoices/ForcageIndic3.js";
import { isElectronicInvoicing } from "../../../../codes/secureTypes/secureTypeRequirements.js";
import { formatDate } from "../../../../foundation/dates/formatDate.js";
import { isOneOf } from "../../../../foundation/enums/isOneOf.js";
import { InvalidOperationException } from "../../../../foundation/exceptions/InvalidOperationException.js";
import { NotImplementedException } from "../../../../foundation/exceptions/NotImplementedException.js";
import { distinct } from "../../../../foundation/lists/querying.js";
import { isSameValue } from "../../../../foundation/objects/comparer.js";
import { escapeText } from "../../../../foundation/texts/escapeText.js";
import { getAllowance, getAllowanceDiverse } from "../../../../records/acts/lookups/rows.js";
import type { LineControl } from "../Control.js";
import { askForAllowanceForcing, forceUnlessPublished, forcingFailure } from "../questions/forcing.js";

const isDentalPackage = isOneOf<string>(AllowanceCode.FDA, AllowanceCode.FDC, AllowanceCode.FDR, AllowanceCode.FDO);

/**
 * Dental package codes stop here with an exception; other codes pass untouched.
 */
export function r11bis({ line }: LineControl): void {
  if (isDentalPackage(line.AllowanceCode)) throw new NotImplementedException();
}

const absent = (code: string, table: string) =>
  new InvalidOperationException(
    `La prestation <strong>${escapeText(code)}</strong> est absente de la ${table}.`,
  ).asMarkup();

/** An act may carry its travel allowances. */
export function r12(control: LineControl): void {
  const { tables, invoice, line } = control;
  const allowance = getAllowance(tables.allowances, line.AllowanceCode);
  if (!allowance) throw absent(line.AllowanceCode, "table 1 <strong>Allowance</strong>");
  // The rule is asked from the side of the act. Travel lines and lines that are no support leave
  // here, so a conflict is not reported a second time from the travel line.
  if (!allowance.isSupport() || allowance.isTravelAllowance()) return;
  const row = getAllowanceDiverse(tables.allowanceDiverses, line.AllowanceCode);
  if (!row) throw absent(line.AllowanceCode, "table 4 <strong>AllowanceDiverse</strong>");

  // Only an explicit false makes the secondary lines count. If the table leaves the value empty,
  // the list stays empty, no travel line is found and the act is treated as compatible.
  const attached = row.CompatibleWithTravelAllowance === false ? invoice.getSecondaryInvoiceItems(line) : [];
  // The first travel line is enough, as the message names one code as an example.
  const travel = attached.find((other) => getAllowance(tables.allowances, other.AllowanceCode)?.isTravelAllowance());
  if (!travel) {
    forceUnlessPublished(line, row);
    return;
  }
  const message = `En principe, la prestation <strong>${escapeText(line.AllowanceCode)}</strong> n'est pas compatible avec une prestation de déplacement telle que <strong>${escapeText(travel.AllowanceCode)}</strong>.`;
  askForAllowanceForcing(control, { ruleName: "R12", message, questionIds: ["R12_AllowanceTravelAllowanceConflict"] });
}

/** A secondary line follows an act of its appointment that may carry it. */
export function r17bis(control: LineControl): void {
  const { tables, invoice, line } = control;
  if (!line.allowance?.isSecondary()) return;
  const preceding = precedingSupportCodes(control);
  // Tells whether an act before the line may carry it, according to the table rows asked for with
  // the given flag.
  const isCarried = (fromCdcSv: boolean) =>
    tables
      .getCompatibleSupportAllowances(line.AllowanceCode, line.RdvDate, fromCdcSv)
      .some((support) => preceding.includes(support.AllowanceCode));
  if (isCarried(true)) return;
  // The rows asked for with true come first because a match there needs no forcing. A match found
  // with false is accepted too, but leaves indicator C on the line.
  if (isCarried(false)) {
    line.setAmoForcing_3(ForcageIndic3.C);
    return;
  }

  // The question ids name the line's code and each act found before it, so an answer belongs to
  // that exact pairing. With codes X and Y before a line Z they are R17Bis_Z_ForcingWith_X and
  // R17Bis_Z_ForcingWith_Y; with none, R17Bis_Z_Alone.
  const cases = preceding.length ? preceding.map((code) => `ForcingWith_${code}`) : ["Alone"];
  const questionIds = cases.map((name) => `R17Bis_${line.AllowanceCode}_${name}`);
  const conflict = { ruleName: "R17bis", message: describeMissingSupport(control, preceding), questionIds };
  // No electronic invoice may be forced, whatever the user has accepted for a paper one.
  if (isElectronicInvoicing(invoice.SecureType)) throw forcingFailure(control, conflict, null);
  askForAllowanceForcing(control, conflict);
}

/** The NGAP rules have put the lines in order, so those of one appointment stand together. */
function precedingSupportCodes({ invoice, line }: LineControl): string[] {
  const lines = invoice.InvoiceItems;
  const end = invoice.getInvoiceItemIndex(line);
  let start = end;
  while (isSameValue(lines[start - 1]?.RdvDate, line.RdvDate)) start--;
  const acts = lines.slice(start, end).filter((other) => other.allowance?.isSupport());
  return distinct(acts.map((act) => act.AllowanceCode));
}

function describeMissingSupport({ tables, invoice, line }: LineControl, preceding: readonly string[]): string {
  const code = escapeText(line.AllowanceCode);
  // This list serves the message alone. It is asked for with the speciality of the holder, which
  // the test in r17bis does not pass.
  const supports = tables
    .getCompatibleSupportAllowances(line.AllowanceCode, line.RdvDate, true, invoice.getHpHolderSpecialityCode())
    .map((support) => support.AllowanceCode);
  return [
    `Pour le rendez-vous du <strong>${formatDate(line.RdvDate, "dd/MM/yyyy à HH'h'mm")}</strong>, la prestation <strong>${code}</strong>`,
    preceding.length ? "" : " ne peut pas être <strong>facturée seule</strong>.\nElle",
    " <strong>doit être précédée</strong>",
    supports.length
      ? ` <strong>de</strong> l'une des prestations Support suivantes : <strong>${escapeText(supports.join(", "))}</strong>.`
      : " <strong>d'un acte support</strong>.",
    preceding.length
      ? `\n<strong>Or</strong>, pour ce rendez-vous, cette prestation <strong>${code}</strong> est <strong>précédée de ${escapeText(preceding.join(", "))}</strong>.`
      : "",
  ].join("");
}
