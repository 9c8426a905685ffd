/*
 * Builds care sessions from small passages of acts and checks what the session's methods answer:
 * consistency questions, line order, totals, application periods and over-invoicing. Each case
 * opens its own passage, bills or stores invoices in it, then groups them into one session. Stored
 * invoices stand for what is already invoiced, billed ones for what is being added. Where a method
 * needs an answer from the user, the case presses a button on the host and then reads the
 * callback's calls.
 */
import { describe, expect, it, vi } from "vitest";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { first } from "../../../foundation/lists/elements.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { day } from "../../../records/acts/acts.fixture.js";
import { aLine } from "../../../records/invoices/invoices.fixture.js";
import { CdcSvRuleAllowanceOutOfApplicationDateException } from "../../../records/ruleFailures/ruleFailureKinds.js";
import { failureOf } from "../driver.fixture.js";
import { NgapOverInvoicingPreviousResponses } from "../overInvoicing/NgapOverInvoicingPreviousResponses.js";
import { NgapCareSession } from "./NgapCareSession.js";
import { type Act, attach, forced, openPassage } from "./session.fixture.js";

const nameless = { Ngap: null, NgapId: null };
const full = forced(Ratio.Full);

describe("the check of how acts were entered", () => {
  const refusal = "Impossible d'appliquer correctement la NGAP";
  const question = "Risque de facturation incorrecte";

  // Each row gives the acts already stored, the acts being billed, and the title of the expected
  // message. An undefined title means that no box comes back at all.
  it.each<[string, Act[], Act[], string | undefined]>([
    ["refuses a nameless act beside a named one", [], ["IM", ["PLU", { ...nameless, ...full }]], refusal],
    [
      "bears nameless acts alone",
      [],
      [
        ["IM", nameless],
        ["PLU", nameless],
      ],
      undefined,
    ],
    ["bears a nameless DI", [], ["IM", ["DI 1", nameless]], undefined],
    ["asks about mixed ratios", [], ["IM", ["PLU", full]], question],
    [
      "bears ratios that are all forced",
      [],
      [
        ["IM", full],
        ["PLU", full],
      ],
      undefined,
    ],
    ["bears a forced BSx", [], ["IM", ["BSA", forced(Ratio.Free)]], undefined],
    ["bears whatever is invoiced", [["PLU", { ...nameless, ...full }]], ["IM"], undefined],
  ])("%s", async (_, earlier, acts, title) => {
    const { bill, stored, sessionOf } = openPassage();
    // The stored invoice is made only when a row has earlier acts, and it goes before the new one.
    const invoices = [...(earlier.length ? [await stored(earlier)] : []), await bill(acts)];
    expect(sessionOf(...invoices).validateNgapConsistency(false, () => {})?.title).toBe(title);
  });

  // The last column is the whole argument list that the callback must receive for that button, so
  // "Ok" on a nameless act has to give false and null, not false twice.
  it.each<[Act, string, unknown[]]>([
    [["PLU", nameless], "Ok", [false, null]],
    [["PLU", full], "Arrêter pour corriger la prescription", [false, false]],
    [["PLU", full], "Continuer, je vérifierai avant d'enregistrer la facture", [true, true]],
  ])("names the passage, and reports the answer %#", async (act, button, outcome) => {
    const { bill, sessionOf, patient, host, alert } = openPassage();
    // The ampersand in the name proves that patient data is escaped before it enters the HTML
    // message.
    const session = sessionOf(await bill(["IM", act], { patient: patient({ LastName: "A&B" }) }));
    const callback = vi.fn();
    const box = session.validateNgapConsistency(false, callback);
    if (box) showAndCallback(box);
    expect(alert().message).toContain(
      "rendez-vous du <strong>15/03/2021</strong> à <strong>08:00</strong> pour le patient <strong>A&amp;B",
    );
    host.press(button);
    // Comparing the full list of calls also proves that the callback ran exactly once.
    expect(callback.mock.calls).toEqual([outcome]);
  });

  it("lists each time once, day by day", async () => {
    const { bill, sessionOf } = openPassage();
    // The hours come unsorted, with 21 twice and the next day first, so the expected text holds
    // only if the times are sorted, grouped by day and stripped of repeats.
    const times = [day("16/03/2021", 0), ...[23, 21, 22, 21].map((hour) => day("15/03/2021", hour))];
    const lines = times.map((RdvDate) => aLine({ RdvDate }));
    const text = sessionOf(await bill(["IM"])).buildInvoiceItemTimesByRdvDatesTextHtml(lines);
    expect(text.replace(/<\/?strong>/g, "*")).toBe(
      "*15/03/2021* à *21:00*, *22:00* et *23:00* et *16/03/2021* à *00:00*",
    );
  });
});

describe("the order of lines", () => {
  it("is DI, packages, ranked acts by rank, travel, increases", async () => {
    const { bill, ranked, patient } = openPassage();
    const invoice = await bill(["AMI 2", "AIS 1", "AMI 5", ["SAP", full], "BSI1"], {
      patient: patient({ kilometers: 10 }),
    });
    // The increase is attached to AMI 2, yet must end up last, behind the travel lines, and not
    // beside its act.
    attach(invoice, "MCI", "AMI 2");
    const session = ranked(invoice);
    // Without this step the travel lines of several acts would remain, and the expected list has a
    // single IFI and a single IK.
    session.removeDuplicateTravelAllowances();
    session.orderCareSessionItems();
    // Lines without a nomenclature act, such as IFI, IK and MCI, show their allowance code
    // instead.
    const names = session.careSessionItems.map(({ ngap, allowanceCode }) => ngap?.NgapName ?? allowanceCode);
    expect(names.join()).toBe("BSI1,SAP,AMI 5,AMI 2,AIS 1,IFI,IK,MCI");
  });

  it("needs the session of each act", async () => {
    const { bill, sessionOf } = openPassage();
    const session = sessionOf(await bill(["IM"]));
    // The instance method passes its own session along; here the list of sessions is empty, so no
    // session can be found for the act.
    expect(() => NgapCareSession.orderCareSessionItems(session.careSessionItems, [])).toThrow();
  });
});

it("a session tells what it holds", async () => {
  const { bill, stored, settled } = openPassage();
  const session = settled(await stored(["PLU"]), await bill(["IM"]));
  session.orderCareSessionItems();
  // Italics mark the stored lines. The one IFA left is the stored one, and the new injection is
  // down to half.
  expect(session.getCareSessionCotationDescription()).toBe("<i>AMI 4</i> + AMI 1/2 + <i>IFA</i>");
  expect(session.getInvoiceItemsTotalAmountSum()).toBe(18.25);
  expect([session.isOnlyDsiCares(), settled(await bill(["DI 1"])).isOnlyDsiCares()]).toEqual([false, true]);
});

describe("the period of a code", () => {
  // The session is on 15/03/2021. A period that starts that day covers it, but one that ends that
  // day doesn't. Empty dates set no limit, and a null period expects no failure.
  it.each<[Date | null, Date | null, string | null]>([
    [day("15/03/2021"), day("16/03/2021"), null],
    [emptyDate(), emptyDate(), null],
    [day("16/03/2021"), null, "à partir du 16/03/2021"],
    [day("01/01/2020"), day("15/03/2021"), "du 01/01/2020 au 15/03/2021"],
  ])("case %#", async (StartApplicationDate, EndApplicationDate, period) => {
    const { stored, sessionOf } = openPassage();
    const session = sessionOf(await stored(["IM"]));
    // The dates are written into the allowance that the act itself holds, so the check reads them
    // from there.
    Object.assign(first(session.careSessionItems).allowance, { StartApplicationDate, EndApplicationDate });
    const failure = failureOf(() => session.controlUtilisationOfAllowance());
    if (!period) return expect(failure).toBeNull();
    expect(failure).toBeInstanceOf(CdcSvRuleAllowanceOutOfApplicationDateException);
    // The closing "<" right after the period makes sure that no end date follows "à partir du
    // 16/03/2021".
    expect(failure?.message).toContain(
      `<strong>AMI</strong> » en dehors de sa période d'application <strong>${period}<`,
    );
  });

  it("decides whether TLS is on offer", async () => {
    const { bill, sessionOf } = openPassage();
    const session = sessionOf(await bill(["IM"]));
    const tls = session.getTlsControlApplicable();
    expect(tls?.AllowanceCode).toBe("TLS");
    // Ending the returned row the day before the session is enough to make the next call give
    // null, so the answer isn't remembered between calls.
    Object.assign(tls ?? {}, { EndApplicationDate: day("14/03/2021") });
    expect(session.getTlsControlApplicable()).toBeNull();
  });
});

describe("over-invoicing", () => {
  it.each([
    ["Ne pas facturer les actes ajoutés", true],
    ["Arrêter", false],
  ])("asks about whole acts first, and keeps the answer « %s » unless it is to stop", async (button, goesOn) => {
    const { bill, stored, ranked, host, alerts } = openPassage();
    const responses = new NgapOverInvoicingPreviousResponses();
    const callback = vi.fn();
    // A lone act raises no question: the result is true at once, and the callback stays unused.
    expect(ranked(await bill(["NUR1"])).validateOverInvoicings(responses, callback)).toBe(true);

    // The package includes the injection, and would also cost it its MAU.
    const session = ranked(await stored(["IM"], { increases: true }), await bill(["SAP"]));
    // False here means that a question is open; the decision arrives through the callback once a
    // button is pressed.
    expect(session.validateOverInvoicings(responses, callback)).toBe(false);
    expect(alerts().map(({ title }) => title)).toEqual(["Surfacturation d'actes inclus"]);
    host.press(button);
    // The same responses object is passed again. A kept answer lets the check pass without a new
    // question, while after "Arrêter" it gives false once more.
    expect(session.validateOverInvoicings(responses, callback)).toBe(goesOn);
    // One call in all: neither the check that passed at once nor the repeated one adds another.
    expect(callback.mock.calls).toEqual([[goesOn]]);
  });
});
