/**
 * The AMC phase on a phone, over invoices of an AMI 4 (12.60, AMO 7.56) and its IFA (2.75, AMO 1.65):
 *
 *     const p = openAmcPhase();                       // { sts: false } has the engine price the convention
 *     const invoice = p.decided();                    // or `p.undecided()`, which asks for its convention
 *     const results = p.runPhase([invoice]);
 *     p.answerSts({ amounts: [5.04, 1.1] });
 *     await settled();                                // results is ["Success"]
 */
import { vi } from "vitest";
import { AmcConventionSelectionAction } from "../../../codes/amcPhase/AmcConventionSelectionAction.js";
import { AmcFormulaParamCode } from "../../../codes/amcPhase/AmcFormulaParamCode.js";
import type { PhaseAmcAction } from "../../../codes/amcPhase/PhaseAmcAction.js";
import { PhaseAmcApplyResult } from "../../../codes/amcPhase/PhaseAmcApplyResult.js";
import { PhaseAmcMode } from "../../../codes/amcPhase/PhaseAmcMode.js";
import { InvoicingFlowType } from "../../../codes/invoices/InvoicingFlowType.js";
import { first, last } from "../../../foundation/lists/elements.js";
import { sum } from "../../../foundation/lists/ordering.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { aContextOf, alertsOf } from "../../../invoicing/contexts/contexts.fixture.js";
import { AmcFormula } from "../../../records/amc/formulas/AmcFormula.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import { toLineAmountField, toTotalField } from "../../../records/groups/items/amountFields.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { aVisit, priced } from "../../../records/invoices/invoices.fixture.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import type { HostDouble } from "../../../shell/bridge/HostDouble.fixture.js";
import { getPmsses } from "../../../simulation/referenceData/amcFormulas.js";
import { aCardHolder } from "../../securing/securing.fixture.js";
import { conventionOf, fseRow, practiceWithTables, singleSupport } from "../conventions/conventions.fixture.js";
import { EditFormulaParamsModel } from "../pricing/EditFormulaParamsModel.js";
import { PhaseAmcManager } from "./PhaseAmcManager.js";

type Groups = Record<string, unknown>;
type StsGroups = Groups & { G16X0: Groups[]; G1910: Groups };

interface StsAnswer {
  /** For each line; null leaves it unpriced. */
  amounts?: (number | null)[];
  /** Further groups of each line, and of the invoice. */
  lines?: Groups[];
  invoice?: Groups;
}

const formulas = () => [
  { Code: "060", Expression: "TR" },
  {
    Code: "052",
    Expression: "%TM",
    AmcFormulaParams: [{ Code: AmcFormulaParamCode.TM, ValueType: "P", DefaultValue: 100 }],
  },
];

/** Diagnoses of these codes, such as "3U0413", about a line or, with 0, the invoice. */
export const diagnoses = (lineNumber: number, codes: string[], message = "Refus"): Groups => ({
  G3750: codes.map((P01) => ({ P01, P02: message, P03: String(lineNumber) })),
});

/** Formulas of these codes, without parameters, offered for a line or, with 0, the invoice. */
export const offers = (lineNumber: number, ...codes: string[]): Groups => ({
  G3760: codes.map((P02) => ({ P01: String(lineNumber), P02, P03: "Formule", P04: "TM", P05: "0" })),
});

export const amcParts = (invoice: Invoice): number[] => Array.from(invoice.InvoiceItems, (line) => line.TotalAmc);

export const formulaCodes = (invoice: Invoice) =>
  Array.from(invoice.InvoiceItems, (line) => line.amcFormula?.Code ?? null);

export const actOf = (invoice: Invoice): InvoiceItem => first(invoice.InvoiceItems);

/** The field of a line's group that holds its complementary part. */
export const amcFieldOf = (line: Groups): string => (line.Id === 1610 ? "P15" : "P10");

/** Of a line as the STS receive it. A free act has a basis, but no fees. */
export function ticketModerateurOf(line: Groups): number {
  const fields = line.Id === 1610 ? ["P06", "P12", "P14"] : [line.Id === 1620 ? "P04" : "P05", "P07", "P09"];
  const [fees = 0, basis = 0, amo = 0] = fields.map((field) => Number(line[field]));
  return (Math.min(fees, basis) - amo) / 100;
}

/** The STS behind a host. */
export function stsOf(host: HostDouble) {
  const sent = () => host.sentTo("SV-Api");

  const stsCalls = () =>
    sent().map(({ request }) => {
      const { action, data: values } = request as { action: string; data: unknown[] };
      const groups: StsGroups = JSON.parse(Buffer.from(String(last(values)), "base64").toString());
      return { action, reason: values[0], scope: values.length > 2 ? values[1] : null, groups };
    });

  /** The STS hand back the groups of the newest call, with these changes. They only fill the amounts that are empty. */
  function answerSts({ amounts = [], lines = [], invoice = {} }: StsAnswer = {}): void {
    const { groups } = last(stsCalls());
    for (const [i, line] of groups.G16X0.entries()) {
      const amount = amounts[i];
      if (amount != null) {
        line[amcFieldOf(line)] ||= toLineAmountField(amount);
        line.G3790 = { P01: "16" };
      }
      Object.assign(line, { G3750: null, G3760: null }, lines[i]);
    }
    const total = toTotalField(sum(groups.G16X0, (line) => Number(line[amcFieldOf(line)])) / 100);
    groups.G1910.P05 ||= total;
    groups.G1910.P06 ||= total;
    last(sent()).reply({ Result: 0, ApiResult: 0, Data: { ...groups, G3750: null, G3760: null, ...invoice } });
  }

  return { stsCalls, answerSts };
}

export function openAmcPhase({ sts = true, mode = PhaseAmcMode.Invoicing } = {}) {
  const row = fseRow({ StsDeactivated: !sts, StsSwitchCode: "M" });
  const practice = practiceWithTables({ conventions: [row] });
  const { billingContext, screens, host } = practice;
  billingContext.pmsses = getPmsses();
  billingContext.amcFormulas = formulas().map((formula) => buildWithProperties(formula, AmcFormula));
  const context = aContextOf([], billingContext);
  const manager = new PhaseAmcManager(context, mode);
  const mutual = toObservable(singleSupport());
  const Patient = toObservable(aCardHolder());

  /** A further invoice of the run, numbered from 57 on. */
  function undecided(support: AmcSupportBase | null = mutual, values: Partial<Invoice> = {}): Invoice {
    const InvoiceNumber = 57 + context.getInvoices().length;
    const InvoiceItems = aVisit().slice(0, 2);
    const plain = practice.invoiceWith(support, { Patient, InvoiceNumber, InvoiceItems, ...values });
    const invoice = toObservable(priced(plain));
    context.getInvoices().push(invoice);
    return invoice;
  }

  /** The same, in the FSE under the convention. */
  function decided(support: AmcSupportBase = mutual, values: Partial<Invoice> = {}): Invoice {
    const invoice = undecided(support, { FlowType: InvoicingFlowType.Fse_Only, ...values });
    const convention = Object.assign(conventionOf(row), {
      validatedStsSwitchCode: "M",
      ssvGroup1330_OperatorCode: "00123456",
    });
    invoice.applyAmcConventionSelectionAction(AmcConventionSelectionAction.Selected, convention);
    return invoice;
  }

  /** The list takes an entry for each call of the phase's callback. */
  function runPhase(invoices: Invoice[] = context.getInvoices(), asksFirst = false): string[] {
    const results: string[] = [];
    manager.applyPhaseAmc(invoices, true, asksFirst, (result) => results.push(PhaseAmcApplyResult[result]));
    return results;
  }

  function validate(invoices: Invoice[] = context.getInvoices()): boolean[] {
    const results: boolean[] = [];
    manager.validateInvoicesBeforeFormatting(invoices, (success) => results.push(success));
    return results;
  }

  function act(action: PhaseAmcAction, invoice: Invoice, line: InvoiceItem | null = null): boolean[] {
    const results: boolean[] = [];
    manager.applyPhaseAmcAction(action, invoice, line, (isDone) => results.push(isDone));
    return results;
  }

  function listedFormulas(): AmcFormula[] {
    const model = screens.peekModel();
    if (!Array.isArray(model)) throw new Error("No list of formulas is open");
    return model;
  }

  function paramsScreen(): EditFormulaParamsModel {
    const model = screens.peekModel();
    if (model instanceof EditFormulaParamsModel) return model;
    throw new Error("No parameters are being edited");
  }

  /** Types the value of the first parameter, and confirms it or leaves the screen. */
  function enterParam(value: number, isConfirmed = true): void {
    const model = paramsScreen();
    first(model.allParams).val = value;
    screens.answer(isConfirmed, model);
  }

  function chooseFormula(code: string, value?: number): void {
    screens.answer(
      true,
      first(listedFormulas(), ({ Code }) => Code === code),
    );
    if (value !== undefined) enterParam(value);
  }

  return {
    ...practice,
    context,
    manager,
    done: vi.fn(),
    alerts: () => alertsOf(host),
    /** The newest box, with its line breaks as the engine wrote them. */
    alert: () => ({ ...last(alertsOf(host)), message: last(alertsOf(host)).message.replace(/<br ?\/?>/g, "\n") }),
    press: (button: string) => host.press(button),
    ...{ undecided, decided, runPhase, validate, act },
    ...stsOf(host),
    ...{ listedFormulas, paramsScreen, enterParam, chooseFormula },
  };
}

export type AmcPhasePractice = ReturnType<typeof openAmcPhase>;
