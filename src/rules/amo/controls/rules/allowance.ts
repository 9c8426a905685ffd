/*
 * Judges the code, coefficient and expense qualifier of an act against the tables. A row that
 * suits lets the act pass, forced if the row isn't published; otherwise the rule throws a failure.
 * Most conflicts go through `askForAllowanceForcing`, which throws until the user has accepted and
 * from then on forces the act and returns, so a retried act gets past the same rule. `r7` looks
 * for the mark that `r1` puts on a new code, so `r1` has to come first.
 */
import { QualifierCode, QualifierCodeHelper } from "../../../../codes/acts/QualifierCode.js";
import { CdcSvRuleApplyResult } from "../../../../codes/amo/CdcSvRuleApplyResult.js";
import { RiskTypeHelper } from "../../../../codes/amo/RiskType.js";
import { ForcageIndic3 } from "../../../../codes/invoices/ForcageIndic3.js";
import { SpecialityCodeHelper } from "../../../../codes/people/professionals/SpecialityCodeHelper.js";
import { isCndaMode } from "../../../../codes/runtime/isCndaMode.js";
import * as Dates from "../../../../foundation/dates/Dates.js";
import { showAndCallback } from "../../../../foundation/messages/MessageBox.js";
import { escapeText } from "../../../../foundation/texts/escapeText.js";
import * as Strings from "../../../../foundation/texts/Strings.js";
import {
  getAllowance,
  getAllowanceDiverse,
  getAllowanceQualifier,
  getAllowanceSpeciality,
} from "../../../../records/acts/lookups/rows.js";
import { CdcSvRuleException } from "../../../../records/ruleFailures/CdcSvRuleException.js";
import { build } from "../../../../records/ruleFailures/CdcSvRuleExceptionBuilder.js";
import { getMessageBoxInfoForAutorizationNgapUtilization, isAutorizedForNgapUtilization } from "../ages/ageControl.js";
import type { LineControl } from "../Control.js";
import { askForAllowanceForcing, forceUnlessPublished } from "../questions/forcing.js";

const { A, C } = ForcageIndic3;
const { RetryThisInvoiceItem, Stopped } = CdcSvRuleApplyResult;

// The rules judge the coefficient that was entered: the invoiced one is the ranking's, and only known once it has run.

/** The code exists, suits the patient's age, and is open to the professional. */
export function r1(control: LineControl): void {
  // Each check throws on a conflict, so a later one runs only when the earlier ones have passed or
  // been accepted.
  checkCodeExists(control);
  checkAgeLink(control);
  checkSpeciality(control);
}

/** Only the approval tests ask before a new code is marked. */
function checkCodeExists(control: LineControl): void {
  const { tables, line } = control;
  // A row that exists but isn't published counts as a new code, just like a missing row.
  if (getAllowance(tables.allowances, line.AllowanceCode)?.IsCdcSv) return;
  if (line.allowanceForcing || !isCndaMode()) {
    line.setAmoForcing_3(A);
    return;
  }
  const message = `La prestation « <strong>${escapeText(line.AllowanceCode)}</strong> » exécutée le <strong>${Dates.getDefaultDateText(line.RdvDate)}</strong> est nouvelle.`;
  // The question id doesn't contain the code, so accepting one new code accepts the others met
  // later in the run. The mark is A here, not the default C.
  askForAllowanceForcing(control, { ruleName: "R1", message, questionIds: ["R1_UnknownAllowance"] }, A);
}

function checkAgeLink({ schema, tables, invoice, line }: LineControl): void {
  // The answer is remembered for code and coefficient together: accepting "AMI 4" doesn't cover
  // "AMI 3".
  const quotation = `${line.AllowanceCode} ${line.OriginalCoefficient}`;
  if (schema.askedAndAcceptedNgapForcingForAge.includes(quotation)) return;
  const result = isAutorizedForNgapUtilization(
    line.AllowanceCode,
    line.OriginalCoefficient,
    line.RdvDate,
    tables.allowanceBeneficiaries,
    tables.allowances,
    invoice.Patient,
  );
  // Without a link, no age condition stands against the act.
  if (!result.link) return;
  // At invoicing the message gives today's age.
  result.link.age = invoice.Patient?.getAge() ?? null;

  // Becomes the failure's action, so the box is shown only when the failure is handled, not while
  // the rule runs.
  const warn = (failure: CdcSvRuleException) => {
    const goOn = () => {
      // Must be noted before the retry is reported, or the retried act would run into the same
      // warning again.
      schema.askedAndAcceptedNgapForcingForAge.push(quotation);
      schema._ManageCdcSvRuleApplyResult(RetryThisInvoiceItem, failure);
    };
    const stop = () => schema._ManageCdcSvRuleApplyResult(Stopped, failure);
    showAndCallback(getMessageBoxInfoForAutorizationNgapUtilization(result, goOn, stop));
  };
  // A blocked link gets no action, so the user can't accept it; any other link can be accepted
  // through `warn`.
  throw build(
    CdcSvRuleException,
    invoice,
    null,
    "R1",
    result.link.getMessage(),
    null,
    result.link.isBlocked ? null : warn,
  );
}

function checkSpeciality(control: LineControl): void {
  const { tables, invoice, line } = control;
  const speciality = invoice.getHpHolderSpecialityCode();
  const row = getAllowanceSpeciality(tables.allowanceSpecialities, line.AllowanceCode, speciality);
  // A line that is forced already passes without a row. `row` is then null, which
  // `forceUnlessPublished` treats as unpublished, so the act gets C.
  if (row || line.allowanceForcing) {
    forceUnlessPublished(line, row);
    return;
  }
  const message = `En principe, la prestation « <strong>${escapeText(line.AllowanceCode)}</strong> » du <strong>${Dates.getDefaultDateText(line.RdvDate)}</strong> ne peut pas être exécutée par un « <strong>${SpecialityCodeHelper.toText(speciality)}</strong> ».`;
  askForAllowanceForcing(control, { ruleName: "R1", message, questionIds: ["R1_SpecialityAllowanceConflict"] });
}

/** The code suits the risk. */
export function r3(control: LineControl): void {
  const { tables, invoice, line } = control;
  const row = getAllowanceDiverse(tables.allowanceDiverses, line.AllowanceCode);
  // A missing row and a row that excludes the risk end in the same question, so here, unlike in
  // `r7`, the user can force a code without properties.
  if (row?.isRiskTypeAllowed(invoice.RiskType)) {
    forceUnlessPublished(line, row);
    return;
  }
  const message = `En principe, la prestation « <strong>${escapeText(line.AllowanceCode)}</strong> » ne peut être exécutée pour une nature d'assurance « <strong>${RiskTypeHelper.toText(invoice.RiskType, invoice.LocalPlan)}</strong> ».`;
  askForAllowanceForcing(control, { ruleName: "R3", message, questionIds: ["R3_RiskAllowanceConflict"] });
}

/** The coefficient lies within the bounds of its code. A code that is marked as new has none. */
export function r7(control: LineControl): void {
  const { tables, invoice, line } = control;
  const code = escapeText(line.AllowanceCode);
  const row = getAllowanceDiverse(tables.allowanceDiverses, line.AllowanceCode);
  // Without properties there is nothing to compare with, so this failure offers no forcing. A code
  // marked A goes on instead.
  if (!row && line.AmoForcingCode !== A) {
    const message = `Les <strong>propriétés</strong> de la prestation « <strong>${code}</strong> » <strong>n'existent pas</strong>.\n\nIl n'est pas possible de vérifier la validité de son coefficient.`;
    throw build(CdcSvRuleException, invoice, line, "R7", message);
  }
  // Holds the end of the sentence "doit être …" when a bound is broken, and nothing when the
  // coefficient fits. Without a row no bound can be broken, so the first branch is taken.
  const bounds = row?.describeBrokenBounds(line.OriginalCoefficient);
  if (!bounds) forceUnlessPublished(line, row);
  else if (line.coefficientForcing) line.setAmoForcing_3(C);
  else {
    const message = `En principe, le <strong>coefficient</strong> pour la prestation « <strong>${code}</strong> » doit être ${bounds}<br/><br/>Or, le coefficient facturé a la valeur ${line.OriginalCoefficient.toFixed(2)}.`;
    askForAllowanceForcing(control, { ruleName: "R7", message, questionIds: ["R7_AllowanceCoefficientConflict"] });
  }
}

/**
 * An act marked as free must total exactly zero: even 0.01 fails, and the user isn't offered to
 * force it.
 */
export function r16({ invoice, line }: LineControl): void {
  if (line.QualifierCode !== QualifierCode.ActeGratuit || line.TotalAmount === 0) return;
  const message = "Le montant des honoraires doit être égal à zéro pour les actes gratuits.";
  throw build(CdcSvRuleException, invoice, line, "R16", message);
}

/** The expense qualifier suits the code. */
export function r17(control: LineControl): void {
  const { tables, line } = control;
  // A line without a qualifier has nothing to check and isn't forced either.
  if (Strings.isNullOrWhiteSpace(line.QualifierCode)) return;
  // The row is looked up by code and qualifier together, and its presence is the permission.
  const row = getAllowanceQualifier(tables.allowanceQualifiers, line.AllowanceCode, line.QualifierCode);
  if (row) {
    forceUnlessPublished(line, row);
    return;
  }
  const message = `Le qualificatif de dépense <strong>${QualifierCodeHelper.toText(line.QualifierCode)}</strong> ne peut être appliqué à la prestation <strong>${escapeText(line.AllowanceCode)}</strong>.`;
  askForAllowanceForcing(control, { ruleName: "R17", message, questionIds: ["R17_AllowanceQualifierConflict"] });
}
