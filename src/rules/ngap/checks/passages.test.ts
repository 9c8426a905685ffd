/*
 * Tests the NGAP checks that look at whole passages, called through NgapRules: IFI limits,
 * advanced-practice acts, analgesia with a dressing, and the remote-care codes. The tests bill
 * acts with the practice fixture, run a check, then look at the failure it raised, the alerts it
 * showed or the arguments its callbacks received. Where a check asks a question, the test answers
 * by pressing a button by its label.
 */
import { describe, expect, it, onTestFinished, vi } from "vitest";
import { stubEngine } from "../../../../test/stubEngine.fixture.js";
import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import { first } from "../../../foundation/lists/elements.js";
import { day } from "../../../records/acts/acts.fixture.js";
import { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { openStackedWaitPopup, resetWaitPopup } from "../../../services/popups/WaitPopupMessageStackManager.js";
import { type engine, globals } from "../../../shared.js";
import { failureOf, openNgapPractice } from "../driver.fixture.js";
import { NgapRules } from "../NgapRules.js";

const { Restart } = CdcSvRuleApplyResult;

describe("IFI", () => {
  // passages(4) gives one IFI at 10:00, 11:00, 12:00 and 13:00.
  const passages = (count: number) =>
    Object.fromEntries(Array.from({ length: count }, (_, i) => [`${10 + i}:00`, ["IFI"]]));

  it("may be in four passages a day, however many each holds", async () => {
    const { bill, rulesOver } = openNgapPractice();
    const done = vi.fn();
    // The two invoices overlap on the first day, which makes six acts but still four passages,
    // because acts at the same time share one.
    rulesOver(await bill(passages(4), { days: 2 }), await bill(passages(2))).ngapCheckIFILimit(done);
    expect(done.mock.calls).toEqual([[true]]);
  });

  it.each([
    [1, "de la journée du <strong>01/03/21</strong>"],
    [6, "des jours suivants :\n\n<strong>01/03/21\n02/03/21\n03/03/21\n04/03/21\n05/03/21\nEt 1 autres jours</strong>"],
  ])("stops the invoicing in a fifth, on %i days", async (days, ending) => {
    const { bill, rulesOver, alert, host } = openNgapPractice();
    const done = vi.fn();
    rulesOver(await bill(passages(5), { days })).ngapCheckIFILimit(done);
    expect(alert().title).toBe("Erreur sur le nombre d'actes IFI");
    // The breaks in the displayed markup are turned back into newlines, to match the text as the
    // check wrote it.
    expect(alert().message.replaceAll("<br />", "\n")).toContain(`les séances de soins ${ending}`);
    host.press(first(alert().buttonsText));
    expect(done.mock.calls).toEqual([[false]]);
  });

  // Only the low coefficient before 01/01/2021 is refused. The other two rows change one condition
  // each: the start date itself is accepted, and so is a coefficient of 1.
  it.each([
    [0.01, "31/12/2020", NgapRules.checkIfiMultiPatientsMessage],
    [0.01, "01/01/2021", undefined],
    [1, "31/12/2020", undefined],
  ])("of coefficient %d on %s", async (coefficient, from, message) => {
    const { bill, rulesOver } = openNgapPractice();
    const invoice = await bill({ "23:00": ["IFI"] }, { from });
    first(invoice.InvoiceItems).OriginalCoefficient = coefficient;
    expect(failureOf(() => rulesOver(invoice).checkIfiMultiPatients(() => {}))?.message).toBe(message);
  });
});

it("a passage holds one advanced-practice act", async () => {
  const { bill, rulesOver } = openNgapPractice();
  const done = vi.fn();
  rulesOver(await bill({ "08:00": ["FPAE"], "18:00": ["FPAS"] })).controlUseOfIpa(done);
  const together = rulesOver(await bill({ "08:00": ["FPAE", "FPAS"] }));
  expect(failureOf(() => together.controlUseOfIpa(done))?.message).toBe(NgapRules.controlUseOfIpaMessage);
  // The single call comes from the acts in separate passages; the refused run never reaches its
  // callback.
  expect(done.mock.calls).toEqual([[true]]);
});

describe("an analgesia", () => {
  async function associate(visits: Record<string, string[]>) {
    const practice = openNgapPractice();
    for (const name of ["ATPLE", "ATPLU"]) practice.addAct(name);
    const done = vi.fn();
    practice.rulesOver(await practice.bill(visits)).checkAssociation(done);
    return { ...practice, done };
  }

  it("passes with its own dressing", async () => {
    expect((await associate({ "08:00": ["ATPLU", "PLU"] })).done.mock.calls).toEqual([[true]]);
  });

  it.each([
    ["Poursuivre", true],
    ["Annuler la facturation", false],
  ])("with another dressing, in any passage, is warned of: %s", async (button, goesOn) => {
    // The acts are almost ten hours apart and still conflict, since the check pools all the
    // passages.
    const { alert, host, done } = await associate({ "08:05": ["ATPLE"], "18:00": ["PLU"] });
    expect(alert().title).toBe(NgapRules.associationMessageTitle);
    expect(alert().message).toMatch(
      /saisir <strong>PLE<\/strong> et non <strong>PLU.*<\/strong> à <b>08h05<\/b>\.<\/p>$/,
    );
    host.press(button);
    // The wait popup must be open exactly when the user chose to go on.
    expect([done.mock.calls, globals.TheWaitPopupManager.isOpen()]).toEqual([[[goesOn]], goesOn]);
  });
});

it("TLL is refused beside care, from the day that TLS exists", async () => {
  const { bill, rulesOver, editingContext } = openNgapPractice();
  const done = vi.fn();
  const check = async (...acts: string[]) => {
    const rules = rulesOver(await bill({ "08:00": acts }));
    return failureOf(() => rules.controlUseOfTldAndTll(done))?.message;
  };
  expect(await check("TLL", "IM")).toContain("utiliser des actes <strong>TLS</strong> à la place");
  // TLS doesn't count as care, so a TLL beside it passes and gives the first of the two calls
  // expected below.
  await check("TLL", "TLS");
  // Puts the start of TLS one day after the billed day, 01/03/2021, so the TLL and IM refused
  // above now pass.
  first(editingContext.allowances, (row) => row.AllowanceCode === "TLS").StartApplicationDate = day("02/03/2021");
  await check("TLL", "IM");
  expect(done.mock.calls).toEqual([[true], [true]]);
});

describe("TLS", () => {
  async function control(acts = ["TLS"]) {
    const practice = openNgapPractice();
    const invoice = await practice.bill({ "08:00": acts }, { days: 2 });
    const [done, restart] = [vi.fn(), vi.fn()];
    onTestFinished(resetWaitPopup);
    // The check runs with a wait popup already open. That popup is global state, so its reset is
    // registered beforehand and runs even if the test fails.
    openStackedWaitPopup(null, () => practice.rulesOver(invoice).controlUseOfTls(done, restart));
    // Pairs the two callbacks, so that one comparison shows which was called and that the other
    // wasn't.
    return { ...practice, invoice, outcome: () => ({ done: done.mock.calls, restart: restart.mock.calls }) };
  }

  // Replaces just the path of the engine that leads to startPrescription, so each test decides how
  // the wizard ends.
  function stubWizard(startPrescription: (end: (...result: unknown[]) => void, patientId: string) => void): void {
    stubEngine({ Factory: { build: () => ({ getPrescriptionEditingWizard: () => ({ startPrescription }) }) } });
  }

  const stopped = { done: [[false]], restart: [] };

  it("passes beside care", async () => {
    expect((await control(["TLS", "IM"])).outcome()).toEqual({ done: [[true]], restart: [] });
  });

  it.each([
    ["Oui", "Je souhaite facturer un TLS", "Annuler la facturation"],
    ["Non", "Je ne souhaite pas facturer un TLS", "Arrêter"],
  ])("alone is asked about once, and the user may stop: %s", async (answer, title, stop) => {
    const { host, alerts, outcome } = await control();
    host.press(answer);
    host.press(stop);
    // The bill covers two days, hence two passages with a lone TLS. Two alerts in all, the
    // question and its follow-up, show that the second passage isn't asked about.
    expect(alerts().map((alert) => alert.title)).toEqual([NgapRules.tlsWithoutCareMessageTitle, title]);
    expect(outcome()).toEqual(stopped);
  });

  it.each([
    [[true, { Id: "second" }], { done: [], restart: [[Restart, "second"]] }],
    [[false, null], stopped],
  ])("takes in a second prescription if the wizard saves one: %j", async (result, expected) => {
    const { host, invoice, outcome } = await control();
    const start = vi.fn();
    stubWizard(start);
    host.press("Oui");
    host.press("Créer une seconde prescription");
    expect(start.mock.calls).toEqual([[expect.any(Function), invoice.PatientId]]);
    // The stub only recorded the call, so nothing goes on until its first argument, the end
    // callback, is called here with the result. The popup must then be open whether the wizard
    // saved or not.
    start.mock.calls[0]?.[0](...result);
    expect([outcome(), globals.TheWaitPopupManager.isOpen()]).toEqual([expected, true]);
  });

  it("stops when the wizard can't start", async () => {
    const { host, alert, outcome } = await control();
    // The error becomes an alert, and after it is dismissed the outcome is the same as when the
    // user stops.
    stubWizard(() => {
      throw new Error("Patient introuvable");
    });
    host.press("Oui");
    host.press("Créer une seconde prescription");
    host.press(first(alert().buttonsText));
    expect([alert().message, outcome()]).toEqual(["<p>Patient introuvable</p>", stopped]);
  });

  // With "copy" the stub calls onSaved and the id reaches restart. With null it never calls
  // onSaved, yet it returns true, so the invoicing restarts without a new prescription.
  it.each([null, "copy"])("restarts once the prescription is corrected, with what is stored: %s", async (Id) => {
    const { host, outcome } = await control();
    const editPrescriptionFromRtcId: typeof engine.KelmToolsPrescriptionHelper.editPrescriptionFromRtcId = async (
      _careId,
      _isForInvoicing,
      onSaved,
    ) => {
      if (Id) onSaved?.(Object.assign(new Prescription(), { Id }));
      return true;
    };
    stubEngine({ KelmToolsPrescriptionHelper: { editPrescriptionFromRtcId } });
    host.press("Non");
    host.press("Modifier la prescription");
    // The stub is asynchronous, so the assertion is repeated until the restart has come through.
    await vi.waitFor(() => expect(outcome()).toEqual({ done: [], restart: [[Restart, Id]] }));
  });
});
