/*
 * Checks whether the patient fits what is being invoiced: the act code against the kind of
 * beneficiary and the age, the risk against the kind of beneficiary, and the social security
 * number itself. r2 works on one line with the allowance tables and may end in a question to the
 * user or in a forcing on the line. r4 and r6bis look at the invoice as a whole and throw as soon
 * as they find a problem. r2 and r6bis pass at once when the secure type does not call for the
 * number and the beneficiary type.
 */
import { RegimeCode } from "../../../../codes/amo/RegimeCode.js";
import { RiskType, RiskTypeHelper } from "../../../../codes/amo/RiskType.js";
import { BeneficiaryType, BeneficiaryTypeHelper } from "../../../../codes/people/patients/BeneficiaryType.js";
import { needsSocialSecurityNumberAndBeneficiaryTypeForInvoicing } from "../../../../codes/secureTypes/secureTypeRequirements.js";
import * as Dates from "../../../../foundation/dates/Dates.js";
import { chooseBy } from "../../../../foundation/enums/chooseBy.js";
import { checkSocialSecurityNumber, socialSecurityNumberSize } from "../../../../foundation/identifiers/Checker.js";
import { required } from "../../../../foundation/objects/required.js";
import { escapeText } from "../../../../foundation/texts/escapeText.js";
import * as Strings from "../../../../foundation/texts/Strings.js";
import type { AllowanceBeneficiary } from "../../../../records/acts/allowances/AllowanceBeneficiary.js";
import { getAllowanceBeneficiary } from "../../../../records/acts/lookups/rows.js";
import type { Invoice } from "../../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../../records/invoices/line/InvoiceItem.js";
import { build } from "../../../../records/ruleFailures/CdcSvRuleExceptionBuilder.js";
import { CdcSvRulePatientException } from "../../../../records/ruleFailures/ruleFailureKinds.js";
import type { Control, LineControl } from "../Control.js";
import { prescriptionFailure } from "../failures.js";
import { isAfter } from "../isAfter.js";
import { askForAllowanceForcing, forceUnlessPublished } from "../questions/forcing.js";

/**
 * The date of the care session wins over the line's own date when there is one. It selects the
 * table row, whereas the age is worked out at RdvDate.
 */
const careDateOf = (line: InvoiceItem) => line.careSessionRdvDateTime ?? line.RdvDate;

/** The code suits the kind of beneficiary (R2) and the patient's age (R2bis). */
export function r2(control: LineControl, ruleName = "R2", bisRuleName = "R2bis"): void {
  const { tables, invoice, line } = control;
  if (!needsSocialSecurityNumberAndBeneficiaryTypeForInvoicing(invoice.SecureType)) return;
  const patient = required(invoice, "Patient");
  const type = patient.BeneficiaryType;
  // The table lookup below needs a defined type, so a patient without one stops the rule here. No
  // forcing is offered, since the remedy is to complete the patient's record.
  if (!BeneficiaryTypeHelper.isDefined(type)) {
    const message = `La qualité du bénéficiaire du patient <strong>${escapeText(patient.getFullName())}</strong> n'a pas été saisie sur sa fiche.`;
    throw build(CdcSvRulePatientException, invoice, line, ruleName, message);
  }

  const rows = tables.allowanceBeneficiaries;
  const row = getAllowanceBeneficiary(rows, line.AllowanceCode, type, patient.Birthday, careDateOf(line));
  // Without a row there is no age range to test, so the rule asks its R2 question and returns
  // before the R2bis part.
  if (!row) {
    const message = `En principe, la prestation <strong>${escapeText(line.AllowanceCode)}</strong> exécutée le ${Dates.getDefaultDateText(line.RdvDate)} ne peut être exécutée pour un bénéficiaire <strong>${BeneficiaryTypeHelper.toText(type)}</strong>.`;
    askForAllowanceForcing(control, { ruleName, message, questionIds: [`${ruleName}_AllowanceBeneficiaryConflict`] });
    return;
  }
  const birthday = patient.getBirthdayDate();
  // The row was already chosen with the birthday, yet its age range is still tested here, at the
  // date of the appointment.
  if (!row.isAgeCompatible(birthday, line.RdvDate)) {
    const message = describeAgeConflict(line, row, birthday);
    const questionIds = [`${bisRuleName}_AllowanceBeneficiaryAgeConflict`];
    // Unlike the R2 question, this one hands over the row's own age forcing indicator.
    askForAllowanceForcing(control, { ruleName: bisRuleName, message, questionIds }, row.getAgeForcingIndicator());
  }
  // Reached when the age fits, and also after the age question if that call returns instead of
  // throwing.
  forceUnlessPublished(line, row);
}

function describeAgeConflict(line: InvoiceItem, row: AllowanceBeneficiary, birthday: Date): string {
  const start = row.StartApplicationDate;
  // The start date is mentioned only if it lies after the care date. A row starting on 01/06 for
  // care given on 15/05 adds " à partir du" and that date, while a row already in force adds
  // nothing.
  const from = isAfter(start, careDateOf(line)) ? ` à partir du ${Dates.getDefaultDateText(start)}` : "";
  return (
    `Le patient a ${Dates.getAgeText(birthday, line.RdvDate)}.\n\n` +
    `En principe, la prestation « <strong>${escapeText(line.AllowanceCode)}</strong> » du <strong>${Dates.getDefaultDateText(line.RdvDate)}</strong> ne peut être exécutée que pour un patient ayant <strong>${row.getAgeRangeText()}</strong>${from}.`
  );
}

/** The family of a farmer who is no employee is insured for accidents at work too. Their funds' codes end in 1. */
function isFarmersFund(invoice: Invoice): boolean {
  // A missing fund fails the first comparison, and a missing CaisseCode gives undefined, which the
  // strict test against true turns into false. With the Agricole regime, a code such as "381"
  // passes and "380" does not.
  const amo = invoice.getAmo();
  return amo?.RegimeCode === RegimeCode.Agricole && amo.CaisseCode?.endsWith("1") === true;
}

/**
 * Each risk maps to a fixed answer or to a function of the invoice. A patient who is missing
 * passes for maternity, because undefined differs from Ascendant, but fails for a work accident
 * unless the fund is a farmers' one.
 */
const suitsBeneficiary = chooseBy<RiskType, boolean, [invoice: Invoice]>("svEnums.RiskType", {
  [RiskType.FreeCare]: true,
  [RiskType.Disease]: true,
  [RiskType.Maternity]: ({ Patient }) => Patient?.BeneficiaryType !== BeneficiaryType.Ascendant,
  [RiskType.WorkAccident]: (invoice) =>
    invoice.Patient?.BeneficiaryType === BeneficiaryType.Assure || isFarmersFund(invoice),
});

/**
 * Added to the R4 message when a child is invoiced for a work accident, as the user then needs a
 * separate patient record rather than another risk.
 */
const childAtWorkAdvice =
  "\n\nSi un accident du travail est réellement survenu à ce patient, il faut lui <strong>saisir une fiche Patient spécifique</strong> ayant une <strong>qualité « Assuré »</strong> avec le <strong>n° de sécurité sociale fourni par la caisse suite à cet accident</strong>." +
  "\n\nDans ce cas, la <strong>facture</strong> ne peut être établie qu'<strong>en mode SV Dégradé ou Papier</strong> puisque le patient ne possède <strong>pas de carte Vitale</strong> avec ce n° de sécurité sociale.";

/** The risk suits the kind of beneficiary. */
export function r4({ invoice }: Control): void {
  if (suitsBeneficiary(invoice.RiskType, invoice)) return;
  // None stands in for a missing type so that the message can still be written.
  const type = invoice.Patient?.BeneficiaryType ?? BeneficiaryType.None;
  const isChildAtWork = type === BeneficiaryType.Enfant && invoice.RiskType === RiskType.WorkAccident;
  const message = `La nature d'assurance « <strong>${RiskTypeHelper.toText(invoice.RiskType, invoice.LocalPlan)}</strong> » ne peut être appliquée à un bénéficiaire « <strong>${BeneficiaryTypeHelper.toText(type)}</strong> ».`;
  throw prescriptionFailure(invoice, "R4", isChildAtWork ? message + childAtWorkAdvice : message);
}

export function r6bis({ invoice }: Control): void {
  if (!needsSocialSecurityNumberAndBeneficiaryTypeForInvoicing(invoice.SecureType)) return;
  // A missing patient gives undefined here and is reported as a missing number, not as an error of
  // its own.
  const problem = findNumberProblem(invoice.Patient?.SocialSecurityNumber);
  if (problem) throw build(CdcSvRulePatientException, invoice, null, "R6bis", problem);
}

/**
 * Returns the text of the first problem, or null for a good number. The order matters: a blank
 * number is called missing and a short one incomplete before the full check runs. A number that is
 * too long is not caught by the length test and goes on to that check.
 */
function findNumberProblem(number: string | null | undefined): string | null {
  if (Strings.isNullOrWhiteSpace(number)) return "Le Numéro de Sécurité Sociale est <strong>manquant</strong>.";
  if (number.length < socialSecurityNumberSize) return "Le Numéro de Sécurité Sociale est <strong>incomplet</strong>.";
  if (checkSocialSecurityNumber(number)) return null;
  return `Le Numéro de Sécurité Sociale « <strong>${escapeText(number)}</strong> » est <strong>incorrect</strong>.`;
}
