/*
 * Checks how typed, refused and abated amounts survive or change when complementary parts are
 * priced again. The scenarios build an invoice, run or validate the phase, feed it an STS answer
 * or a formula, and then read the parts per act and the total.
 */
import { expect, it } from "vitest";
import { last } from "../../../foundation/lists/elements.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { aVisit } from "../../../records/invoices/invoices.fixture.js";
import { actOf, amcParts, diagnoses, openAmcPhase } from "./amcPhase.fixture.js";

it("a formula that is chosen for one invoice leaves the total that was typed on the next", () => {
  const p = openAmcPhase({ sts: false });
  const [one, next] = [p.decided(), p.decided()];
  next.applyAmcAmount(4, true, null, false);
  p.validate();
  p.chooseFormula("052", 50);
  // The first total is the sum of its parts, 2.52 + 0.55 = 3.07. The typed 4 stays although the
  // parts beneath it still add up to 3.07.
  expect([one.TotalAmc, next.TotalAmc, amcParts(next)]).toEqual([3.07, 4, [2.52, 0.55]]);
});

it("after a formatting that failed, a typed 0 goes to the STS, and the sum of the other lines doesn't", () => {
  const p = openAmcPhase();
  const invoice = p.decided(undefined, { InvoiceItems: aVisit() });
  p.runPhase();
  p.answerSts({ amounts: [5.04, 1.1, 1.68] });
  invoice.toFsvGroups();
  invoice.applyAmcAmount(0, true, invoice.getInvoiceItem(2), false);
  invoice.applyEditedAmoAmount(5, actOf(invoice));
  p.validate();
  // Amounts travel as seven digits in cents: the typed 0 becomes "0000000", which differs from the
  // blank sent for a line without a typed amount, and 1.68 becomes "0000168".
  expect(last(p.stsCalls()).groups).toMatchObject({
    G16X0: [{ P15: "" }, { P10: "0000000" }, { P10: "0000168" }],
    G1910: { P05: "", P06: "" },
  });
});

it("the total of an answer that refuses an act doesn't count that act", () => {
  const p = openAmcPhase();
  const invoice = p.decided();
  p.runPhase();
  p.answerSts({ amounts: [5.04, 1.1], lines: [{}, diagnoses(2, ["3U0413"])] });
  p.press("Non");
  expect([amcParts(invoice), invoice.TotalAmc]).toEqual([[5.04, 0], 5.04]);
});

it("the engine's formula follows an abatement at once, also when it is taken back", () => {
  const p = openAmcPhase({ sts: false });
  const invoice = p.decided(undefined, { InvoiceItems: aVisit() });
  p.runPhase();
  p.chooseFormula("052", 50);
  const groups = asSent(invoice.toFsvGroups());
  // The kilometres weigh 0.84 unabated: 3.07 + 0.42 = 3.49 at 50, 3.07 at 100, and 3.91 again at
  // 0.
  const totals = [50, 100, 0].map((rate) => {
    invoice.applyIkAbatementRate(rate, invoice.getInvoiceItem(3));
    return invoice.TotalAmc;
  });
  expect(totals).toEqual([3.49, 3.07, 3.91]);
  expect(asSent(invoice.toFsvGroups())).toEqual(groups);
});

it("the STS price abated kilometres anew, though their old amount would still fit", () => {
  const p = openAmcPhase();
  const invoice = p.decided(undefined, { InvoiceItems: aVisit() });
  p.runPhase();
  p.answerSts({ amounts: [2.52, 0.55, 0.84] });
  invoice.applyIkAbatementRate(50, invoice.getInvoiceItem(3));
  p.validate();
  p.answerSts({ amounts: [2.52, 0.55, 0.42] });
  expect(amcParts(invoice)).toEqual([2.52, 0.55, 0.42]);
});
