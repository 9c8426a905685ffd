/*
 * Tests the models behind the amount, abatement and action screens directly, without opening a
 * screen. The amount models are built on a line or an invoice, fed amounts, and compared on the
 * three parts that must add up to the total. The abatement model is checked for its preview and
 * for what its validation resolves to, and the action model for the order of its list.
 */
import { describe, expect, test, vi } from "vitest";
import { PhaseAmcAction } from "../../codes/amcPhase/PhaseAmcAction.js";
import { first, last } from "../../foundation/lists/elements.js";
import { alertsOf } from "../../invoicing/contexts/contexts.fixture.js";
import { aCoveredInvoice, aLine, anInvoice, sharesOf } from "../../records/invoices/invoices.fixture.js";
import { HostDouble } from "../../shell/bridge/HostDouble.fixture.js";
import { EditInvoiceItemAmcModel } from "./EditInvoiceItemAmcModel.js";
import { EditInvoiceItemAmoModel } from "./EditInvoiceItemAmoModel.js";
import { EditInvoiceItemIkAbatementRateModel } from "./EditInvoiceItemIkAbatementRateModel.js";
import { EditStsModel } from "./EditStsModel.js";

/**
 * The arguments are the basis, the total, the AMO part and the AMC part. What is left of the total
 * falls to the patient: 20, 25, 12 and 3 leave 10.
 */
const lineOf = (ReimbursableBasis: number, TotalAmount: number, TotalAmo: number, TotalAmc: number) =>
  aLine({ ReimbursableBasis, TotalAmount, TotalAmo, TotalAmc });

const partsOf = (model: EditInvoiceItemAmcModel) => [model.totalAmo, model.totalAmc, model.totalPatientToPay];

describe("the AMO part", () => {
  // With the AMO part brought to 10, the first line gives 30 - 10 = 20 to the complementary and
  // the second 20 - 10 = 10. In the third, 3 was neither the rest (13) nor the ticket modérateur
  // (8), so it stays 3. Without a flow the 8 stays too, and the patient pays 25 - 10 - 8 = 7.
  test.each([
    ["all the rest", lineOf(25, 30, 15, 15), true, [10, 20, 0]],
    ["the ticket modérateur", lineOf(20, 25, 12, 8), true, [10, 10, 5]],
    ["any other amount", lineOf(20, 25, 12, 3), true, [10, 3, 12]],
    ["no flow", lineOf(20, 25, 12, 8), false, [10, 8, 7]],
  ])("a complementary that took %s follows from the amounts at opening", (_name, line, hasComplementary, parts) => {
    const model = new EditInvoiceItemAmoModel(line, hasComplementary);
    // Going through 20 and 0 first shows that the last result depends on the amounts at opening
    // and not on the previous attempt.
    expect([20, 0, 10].map((amount) => model.recalculateAmValues(amount))).toEqual([true, true, true]);
    expect(partsOf(model)).toEqual(parts);
  });

  test("an invoice has no basis, so nothing is accepted and nothing is said", () => {
    const model = new EditInvoiceItemAmoModel(aCoveredInvoice(), true);
    // The message stays undefined, whereas an accepted amount sets it to an empty string.
    expect([model.recalculateAmValues(1), model.validationMessage]).toEqual([false, undefined]);
  });
});

// The line has a basis of 20, a total of 25 and parts of 12.50, 3 and 9.50. The AMO part may go up
// to the basis, the AMC part up to what the AMO part leaves of the total: 25 - 12.50 = 12.50. A
// refused amount keeps the three parts as they were, and `NaN` is refused with the message for the
// upper limit.
test.each([
  [EditInvoiceItemAmoModel, 20.01, "Veuillez saisir une part AMO inférieure ou égale à 20.00 €.", [12.5, 3, 9.5]],
  [EditInvoiceItemAmoModel, -0.01, "Veuillez saisir une part AMO positive ou nulle.", [12.5, 3, 9.5]],
  [EditInvoiceItemAmoModel, 0, "", [0, 3, 22]],
  [EditInvoiceItemAmcModel, 12.51, "Veuillez saisir une part AMC inférieure ou égale à 12.50 €.", [12.5, 3, 9.5]],
  [EditInvoiceItemAmcModel, Number.NaN, "Veuillez saisir une part AMC inférieure ou égale à 12.50 €.", [12.5, 3, 9.5]],
  [EditInvoiceItemAmcModel, -1, "Veuillez saisir une part AMC positive ou nulle.", [12.5, 3, 9.5]],
  [EditInvoiceItemAmcModel, 12.5, "", [12.5, 12.5, 0]],
  [EditInvoiceItemAmcModel, 0, "", [12.5, 0, 12.5]],
])("%o with the amount %d says %j", (Model, amount, message, parts) => {
  const model = new Model(lineOf(20, 25, 12.5, 3), true);
  expect(model.recalculateAmValues(amount)).toBe(!message);
  expect([model.validationMessage, partsOf(model)]).toEqual([message, parts]);
});

test("the AMC part of an invoice starts from what the insurer really pays", () => {
  const invoice = anInvoice([], { TotalAmount: 20, TotalAmo: 12, TotalAmc: 8, TotalAmcMax: 5 });
  // The maximum of 5 takes the place of the 8, so the patient is left with 20 - 12 - 5 = 3.
  expect(new EditInvoiceItemAmcModel(invoice, true)).toMatchObject({ totalAmc: 5, totalPatientToPay: 3 });
});

describe("the abatement of kilometres", () => {
  function open() {
    const invoice = aCoveredInvoice();
    const line = last(invoice.InvoiceItems);
    return { line, model: new EditInvoiceItemIkAbatementRateModel(invoice, line) };
  }

  test("each rate is previewed without touching the line", async () => {
    const { line, model } = open();
    const listener = vi.fn();
    model.bind("change", listener);
    expect(model.uiWhatToDoTitle).toContain("<strong>11/03/24 à 08:30</strong> (12 IK facturés)");
    // The last abatement on offer brings the amount to 0.00 and the first halves 4.20 to 2.10.
    model.onAllowanceIkAbatementSelected(last(model.allowanceIkAbatements));
    expect(model.uiGetIkInvoicedAmountHtml()).toMatch(/<strong>0\.00 €<\/strong> \(indemnités gratuites\)$/);
    model.onAllowanceIkAbatementSelected(first(model.allowanceIkAbatements));
    expect(model.uiGetIkInvoicedAmountHtml()).toMatch(/<strong>2\.10 €<\/strong>$/);
    // Observers are told the method's name with its parentheses, so a binding to that expression
    // can refresh.
    expect(listener).toHaveBeenLastCalledWith({ field: "uiGetIkInvoicedAmountHtml()" });
    // The line still has its full 4.20 and an empty qualifier: the model only gives back the rate,
    // and applying it is left to the caller.
    expect([...sharesOf(line), line.QualifierCode]).toEqual([4.2, 2.52, 1.68, ""]);
    expect(await model.validateInput()).toBe(50);
  });

  test.each([
    [0, "Taux d'abattement non autorisé"],
    [null, "Taux d'abattement incorrect"],
  ])("the rate %s is refused", async (ikAbatementRate, title) => {
    const host = HostDouble.install();
    // The rate is set directly, past the selection. The promise isn't awaited yet because the
    // alert has to be answered first; after that it resolves to null.
    const outcome = Object.assign(open().model, { ikAbatementRate }).validateInput();
    expect(alertsOf(host)).toMatchObject([{ title }]);
    host.press("Ok");
    expect(await outcome).toBeNull();
  });
});

test("the actions come in the screen's order, whatever their numbers", () => {
  const model = new EditStsModel(aLine(), "Actions");
  expect(model.isAnyActionVisible()).toBe(false);
  // The flags are set in the reverse of the expected order. The list follows the table in
  // `EditStsModel`, where the standard procedure comes before the correction of the formula.
  model.CorrectAmcFormulaParamIsVisible = true;
  model.AcsStandardSvProcedureVisible = true;
  expect(model.getDataSource()).toMatchObject([
    { value: PhaseAmcAction.AcsTpiFlowByStandardSvProcedure, text: expect.stringContaining("Procédure standard") },
    { value: PhaseAmcAction.CorrectAmcFormulaParam },
  ]);
});
