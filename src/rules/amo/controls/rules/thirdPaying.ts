/*
 * Checks whether the invoice uses the third paying to which the patient's situation gives a right,
 * and offers it where it doesn't. Four finder functions turn the invoice into a right with its
 * rule name, payers and message, and r29 takes the first one that has a payer flag still off.
 * Without a saved answer it throws a failure whose callback asks the user, saves the answer per
 * payer and requests a retry of the invoice, so that r29 can then read the answer. The last
 * control stands apart and refuses a combination that the invoice itself reports as forbidden.
 */
import { CmuOrAmeTypeHelper } from "../../../../codes/amc/CmuOrAmeType.js";
import { CdcSvRuleApplyResult } from "../../../../codes/amo/CdcSvRuleApplyResult.js";
import { RiskType, RiskTypeHelper } from "../../../../codes/amo/RiskType.js";
import { CategoryCodeHelper } from "../../../../codes/people/professionals/CategoryCodeHelper.js";
import { DialogResult } from "../../../../foundation/messages/DialogResult.js";
import type { Invoice } from "../../../../records/invoices/invoice/Invoice.js";
import { CdcSvRuleException } from "../../../../records/ruleFailures/CdcSvRuleException.js";
import { build } from "../../../../records/ruleFailures/CdcSvRuleExceptionBuilder.js";
import { giveUpButton, goOnButton } from "../../loop/answerButtons.js";
import type { Control } from "../Control.js";
import { prescriptionFailure } from "../failures.js";
import { SharedQuestion } from "../questions/SharedQuestion.js";

const { Yes, No, Cancel } = DialogResult;
const { RetryThisInvoice, Cancelled } = CdcSvRuleApplyResult;

/** An insurer, by its flag on the invoice, which also names the question about it. */
type Payer = "AmoPayingThird" | "AmcPayingThird";

/**
 * These two lists are compared by identity further down, so a right must reuse them: a new array
 * with the same content would be worded as AMO only.
 */
const amo: readonly Payer[] = ["AmoPayingThird"];
const amoAndAmc: readonly Payer[] = ["AmoPayingThird", "AmcPayingThird"];

/** A right of the patient to third paying. */
type Entitlement = readonly [ruleName: string, payers: readonly Payer[], text: string];

function byRisk({ RiskType: risk, LocalPlan }: Invoice): Entitlement | null {
  // Disease gets no right here. The next two finders demand disease, so they never compete with
  // this one.
  if (risk !== RiskType.WorkAccident && risk !== RiskType.Maternity) return null;
  const text = `La <strong>facture</strong> étant établie pour le <strong>risque « ${RiskTypeHelper.toText(risk, LocalPlan)} »</strong>, le <strong>patient</strong> peut <strong>bénéficier</strong> du <strong>tiers-payant AMO</strong>.`;
  return [risk === RiskType.WorkAccident ? "R29.1" : "R29.2", amo, text];
}

function byAld(invoice: Invoice): Entitlement | null {
  if (invoice.RiskType !== RiskType.Disease || !invoice.InvoiceItems.some((line) => line.aldRelated)) return null;
  const text =
    "Comme la facture comporte des <strong>actes en rapport avec</strong> le protocole <strong>ALD</strong>, le <strong>patient</strong> peut <strong>bénéficier</strong> du <strong>tiers-payant AMO</strong> qu'il peut refuser.";
  return ["R29.9", amo, text];
}

function byComplementary(invoice: Invoice): Entitlement | null {
  if (invoice.RiskType !== RiskType.Disease) return null;
  const specificity = invoice.getOpenAmcSpecificity();
  // CMU-C and AME share one text and both payers; the rule name tells them apart. Without a
  // specificity no case of this function matches and the result is null.
  if (invoice.AmcSupport && (specificity?.isCmuC() || specificity?.isAme())) {
    const text = `Le patient ${CmuOrAmeTypeHelper.toText(specificity.cmuOrAmeType)} lui donnant droit au tiers-payant AMO + AMC.`;
    return [specificity.isCmuC() ? "R29.3.a" : "R29.5", amoAndAmc, text];
  }
  if (invoice.AmcSupport && specificity?.isCmuOutgoing()) {
    return ["R29.3.b", amo, "Le patient est « sortant CMU-C » lui donnant droit au tiers-payant AMO."];
  }
  const text =
    "Le patient a souscrit un contrat complémentaire <strong>ACS encadré</strong> lui donnant droit au tiers-payant AMO + AMC.";
  return specificity?.isAcsTpi() ? ["R29.6", amoAndAmc, text] : null;
}

function byHealthCentre(invoice: Invoice): Entitlement | null {
  const text =
    "Les soins étant exécutés par un personnel du centre de santé, le patient peut bénéficier du tiers-payant AMO qu'il peut refuser.";
  return CategoryCodeHelper.isHealthCenter(invoice.Hp) ? ["R29.7", amo, text] : null;
}

/** The first right of which the invoice makes no full use. */
function findUnusedEntitlement(invoice: Invoice): Entitlement | null {
  // The order decides which right is offered first: for a disease invoice with an ALD line and
  // CMU-C, R29.9 comes before R29.3.a.
  for (const find of [byRisk, byAld, byComplementary, byHealthCentre]) {
    const entitlement = find(invoice);
    // One flag that is off is enough: with AMO on and AMC off, an AMO + AMC right is still
    // returned, while a right to AMO alone is passed over.
    if (entitlement?.[1].some((payer) => !invoice[payer])) return entitlement;
  }
  return null;
}

/** Offers the third paying to which the patient has a right. */
export function r29(control: Control): void {
  const { schema, invoice } = control;
  const entitlement = findUnusedEntitlement(invoice);
  if (!entitlement) return;
  const [ruleName, payers, text] = entitlement;
  const answerFor = (payer: Payer) => schema._getQuestionResult(SharedQuestion[payer]);

  // Null means not answered yet. One payer without an answer brings up the question for the whole
  // right, even if the other payer was settled by an earlier right.
  if (payers.some((payer) => answerFor(payer) === null)) {
    const message = text + describeMode(invoice, payers);
    throw build(CdcSvRuleException, invoice, null, ruleName, message, null, (failure) => ask(control, payers, failure));
  }
  // Payers that were refused or are already on drop out. An empty list lets the invoice pass
  // unchanged.
  const accepted = payers.filter((payer) => answerFor(payer) === Yes && !invoice[payer]);
  if (!accepted.length) return;
  // At least one flag goes from off to on before the function calls itself, and there are only two
  // flags, so the recursion ends.
  for (const payer of accepted) invoice[payer] = true;
  // Another right may reach further than the one just taken.
  r29(control);
}

function describeMode(invoice: Invoice, payers: readonly Payer[]): string {
  const mode = (payer: Payer) => (invoice[payer] ? "TP" : "Hors TP");
  const start = `\n\nLa <strong>facture</strong> est <strong>actuellement</strong> établie <strong>en ${mode("AmoPayingThird")} AMO</strong>`;
  // Both modes are stated when both are offered. Otherwise the AMC is mentioned only if it is
  // already on, as in "en Hors TP AMO + TP AMC".
  if (payers === amoAndAmc) return `${start} + ${mode("AmcPayingThird")} AMC.`;
  return invoice.AmcPayingThird ? `${start}<strong> + TP AMC</strong>.` : `${start}.`;
}

function ask({ schema, invoice }: Control, payers: readonly Payer[], failure: CdcSvRuleException): void {
  const buttons = [
    goOnButton(`Pratiquer le TP ${payers === amoAndAmc ? "AMO+AMC" : "AMO"}`, Yes),
    goOnButton("Ne pas pratiquer ce TP", No),
    giveUpButton("Annuler", Cancel),
  ];
  schema._askQuestion(failure, buttons, (answer) => {
    // Cancel saves nothing, so the question stays open for a later run.
    if (answer !== Yes && answer !== No) return schema._ManageCdcSvRuleApplyResult(Cancelled, failure);
    for (const payer of payers) {
      schema._saveQuestionResult(SharedQuestion[payer], answer);
      // Yes turns the flag on before the retry, which then finds this right used. After No the
      // flag is untouched: the retry meets the same right, reads the saved refusal and returns.
      if (answer === Yes) invoice[payer] = true;
    }
    schema._ManageCdcSvRuleApplyResult(RetryThisInvoice, failure);
  });
}

/** A fund that manages both parts pays them to the same person. */
export function r29_200_002({ invoice }: Control): void {
  if (!invoice.isAmcThirdPayingInSigleManagementForbidden()) return;
  throw prescriptionFailure(
    invoice,
    invoice.getForbiddenAmcThirdPayingInSigleManagementTitle(),
    invoice.getForbiddenAmcThirdPayingInSigleManagementMessageHtml(),
  );
}
