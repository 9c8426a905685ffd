/*
 * Checks the over-invoicing rules at two levels: through the whole AMO phase, where buttons are
 * pressed, and on single passages handed straight to a validator. The phase tests store an invoice
 * first, build new care for the same patient and time, and run both together until a box halts the
 * run. The passage tests hand the answer in with the check, so they show no box. The last test
 * leaves passages aside and only counts how often answers serve from one pass to the next.
 */
import { describe, expect, it, vi } from "vitest";
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { describeLines } from "../../../simulation/practice/practice.fixture.js";
import { asStored } from "../driver.fixture.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import { atNight, attach, extras, lineOf, onHoliday, openPassage, paid } from "../sessions/session.fixture.js";
import { openInvoicedPractice } from "./earlierInvoicing.fixture.js";
import { eNgapOverInvoicingResponse } from "./eNgapOverInvoicingResponse.js";
import { eNgapOverInvoicingType } from "./eNgapOverInvoicingType.js";
import { NgapOverInvoicingMauValidator } from "./NgapOverInvoicingMauValidator.js";
import { NgapOverInvoicingMciValidator } from "./NgapOverInvoicingMciValidator.js";
import { NgapOverInvoicingMmnValidator } from "./NgapOverInvoicingMmnValidator.js";
import { NgapOverInvoicingNightValidator } from "./NgapOverInvoicingNightValidator.js";
import { NgapOverInvoicingPackageIncludedValidator } from "./NgapOverInvoicingPackageIncludedValidator.js";
import { NgapOverInvoicingPreviousResponses } from "./NgapOverInvoicingPreviousResponses.js";
import { NgapOverInvoicingResponse } from "./NgapOverInvoicingResponse.js";
import type { NgapOverInvoicingValidatorAbs } from "./NgapOverInvoicingValidatorAbs.js";

const { None, RemoveCare, MakeCareFree, AllowOverInvoicing } = eNgapOverInvoicingResponse;

/**
 * These must match the button texts to the letter, since the tests press a button by its text.
 */
const remove = "Ne pas facturer les actes ajoutés";
const makeFree = "Rendre gratuit les actes ajoutés";
const allow = "Facturer les actes ajoutés à mes risques";
const success = [{ step: "Finish", result: "Success" }];

// The invoiced injection was alone in its passage and so earned the increase for a single act. Any
// further act of care at 08:00 takes that ground away.
describe("acts that are added to an invoiced MAU", () => {
  // Stores one injection a day with its increase, then bills the given acts for the same patient,
  // days and hour, so that both invoices meet in the same passages. It returns with the run under
  // way, before any button is pressed.
  async function open(acts: string[], days = 1) {
    const practice = openInvoicedPractice();
    const patient = practice.patient({ LastName: "Dupont & Fils", FirstName: "Anne" });
    const stored = await practice.store({ "08:00": ["IM"] }, { patient, days, increases: true });
    const built = await practice.build({ "08:00": acts }, { patient, days });
    // An act outside the nomenclature gets its price by hand here, which gives the totals below a
    // known 20 for each.
    for (const line of built.invoice.InvoiceItems) if (line.AllowanceCode === "HN") line.AllowancePrice = 20;
    // Taken before the run, so that a later comparison shows any change the phase or an answer
    // makes to the stored invoice.
    const saved = JSON.stringify(stored);
    const run = await practice.runBeside(built, stored);
    return { ...practice, ...built, run, isStoredUntouched: () => JSON.stringify(stored) === saved };
  }

  it("raise the question", async () => {
    // No ending is there yet, because the phase waits for the answer.
    const { alert, messageLines, run } = await open(["AMI 4"]);
    expect(run.endings).toEqual([]);
    expect(alert()).toMatchObject({
      title: "Surfacturation de MAU",
      buttonsText: [remove, makeFree, allow, "Arrêter"],
    });
    // The ampersand of the name arrives as an entity, which shows that the name is escaped before
    // it goes into the HTML. The added act reads AMI 4/2 because it is at half rate beside the
    // invoiced one.
    expect(messageLines()).toEqual([
      "<strong>Une MAU (Majoration pour Acte Unique)</strong> a été facturée pour le passage du <strong>01/03/21 à 08:00</strong> lors de l'établissement de la facture n° <strong>7 du 10/03/21</strong> pour la prescription du <strong>01/03/21</strong> du patient <strong>Anne Dupont &amp; Fils</strong>.",
      "Lors de l'établissement de cette facture, cette majoration était autorisée car il n'y avait que l'acte <strong>AMI 1</strong> (acte unique).",
      "",
      "La facturation de la prescription ajoute un acte <strong>AMI 4/2</strong> à ce passage générant une surfacturation car le passage contient dans ce cas plusieurs actes au lieu de 1 seul.",
      "En cas de contrôle, la sécurité sociale peut vous demander de rembourser tout ou partie des actes (indu sur prestations).",
      "",
      "<strong>Pour éviter cette surfacturation, il est recommandé de ne pas facturer cet acte AMI 4/2.</strong>",
      "",
      "<strong>Conseil</strong> : Assurez-vous d'avoir saisi <strong>toutes</strong> les prescriptions <strong>avant</strong> de facturer la période souhaitée.",
      "",
      "Que désirez-vous faire lorsque des « Surfacturations de MAU » surviennent pour cette facturation ?",
    ]);
  });

  // Each row gives the button, the lines that remain and their fees. Removing leaves an empty
  // invoice, making free keeps the line at 0, and allowing bills the half rate of 6.3.
  it.each([
    [remove, [], []],
    [makeFree, ["AMI 4 4 G"], [0]],
    [allow, ["AMI 4 2"], [6.3]],
  ])("after « %s » are %j for %j", async (button, lines, fees) => {
    const { press, run, invoice, invoices, alerts, isStoredUntouched } = await open(["AMI 4"]);
    await press(button);
    expect(run.endings).toEqual(success);
    expect([paid(invoice), invoice.InvoiceItems.map((line) => line.TotalAmount)]).toEqual([lines, fees]);
    // The stored invoice was pushed into this list for the run and is out of it again at the end.
    expect(invoices).toEqual([invoice]);
    // Applying the answer checks the passage again, and that must not bring up a second box.
    expect(alerts()).toHaveLength(1);
    expect(isStoredUntouched()).toBe(true);
  });

  it("stop the invoicing where the user says so", async () => {
    const { press, run, isStoredUntouched } = await open(["AMI 4"]);
    await press("Arrêter");
    // The ending names the step that was halted, and the later steps don't run.
    expect(run.endings).toEqual([{ step: "ValidateOverInvoicings", result: "Stopped" }]);
    expect(isStoredUntouched()).toBe(true);
  });

  it("take one answer for all the days, which leaves an act outside the nomenclature its fee", async () => {
    // Three days give three passages with the same fault, and two added acts in each, hence the
    // plural in the message.
    const { press, run, invoice, alerts, alert } = await open(["HN", "AMI 4"], 3);
    expect(alert().message).toContain("ajoute des actes <strong>");
    expect(alert().message).toContain("ne pas facturer les actes ajoutés à ces passages.");
    await press(makeFree);
    // Each HN keeps its 20 and each AMI 4 falls to 0, so three days come to 3 × 20 = 60. The
    // single alert shows that the first answer served for the other two days.
    expect([run.endings, alerts().length, invoice.TotalAmount]).toEqual([success, 1, 60]);
    expect(paid(invoice).filter((line) => line === "AMI 4 4 G")).toHaveLength(3);
  });

  it("raise nothing where they are only an assessment", async () => {
    const { stored, bill, settled } = openPassage();
    const session = settled(await stored(["IM"], { increases: true }), await bill(["BSI1"]));
    // Makes sure that the increase and the assessment really share the passage. Without this the
    // success below could come from a passage with nothing to find.
    expect(session.getCareSessionCotationDescription()).toMatch(/MAU.*DI|DI.*MAU/);
    expect(check(new NgapOverInvoicingMauValidator(), session).success).toBe(true);
  });

  // The injection is invoiced beside the assessment, whose invoice then drops out of the list.
  // When the assessment is billed again, the passage holds the same acts as before, but now the
  // injection is the invoiced one.
  it("raise nothing where an assessment and its IFI come back after their invoice was deleted", async () => {
    const { store, build, runBeside, alerts, patient } = openInvoicedPractice();
    const options = { patient: patient({ Birthday: "01/01/1930" }), increases: true };
    const deleted = await store({ "08:00": ["BSI1"] }, options);
    const kept = await build({ "08:00": ["IM"] }, options);
    await runBeside(kept, deleted);
    const again = await build({ "08:00": ["BSI1"] }, options);
    const run = await runBeside(again, asStored(kept.invoice));
    expect([run.endings, alerts()]).toEqual([success, []]);
    expect(again.invoice.InvoiceItems.map((line) => line.AllowanceCode)).toEqual(["DI", "IFI"]);
  });
});

/**
 * Runs one validator on a passage with a fresh response, so a count of 1 means that this very
 * check applied the answer. With None it gets the question instead, if there is one. The type is
 * MAU for every validator, which does no harm: it is only copied into the response that goes to
 * the callback, and that is a mock here.
 */
function check(validator: NgapOverInvoicingValidatorAbs, session: NgapCareSession, answer = None) {
  const response = new NgapOverInvoicingResponse(eNgapOverInvoicingType.MAU, answer);
  const { success, messageBoxInfo: box } = validator.validateOverInvoicing(session, response, vi.fn());
  const buttons = box?.dialogResultTextButtons?.map(({ buttonText }) => buttonText);
  return { success, title: box?.title, message: box?.message, buttons, count: response.getTreatedOverInvoicingCount() };
}

describe("increases that exclude each other", () => {
  // Puts an invoiced injection and an added AMI 4 into one passage. An object holds the fields of
  // a line, such as a night increase, while a name stands for an increase that has a line of its
  // own: the MAU comes from the option for increases, and the MCI or MM is attached to the added
  // act.
  async function open(invoiced: object | "MAU", added: object | "MCI" | "MM") {
    const { stored, bill, sessionOf } = openPassage();
    const line = (increase: object | string) => (typeof increase === "string" ? {} : increase);
    const earlier = await stored([["IM", line(invoiced)]], { increases: invoiced === "MAU" });
    const invoice = await bill([["AMI 4", line(added)]]);
    if (typeof added === "string") attach(invoice, added, "AMI 4");
    return { earlier, invoice, session: sessionOf(earlier, invoice) };
  }

  const [mci, mm, night] = [
    new NgapOverInvoicingMciValidator(),
    new NgapOverInvoicingMmnValidator(),
    new NgapOverInvoicingNightValidator(),
  ];

  // In each pair the first increase is invoiced and the second added. The night row offers one
  // button fewer, as a night increase is part of its act's line and can't be made free by itself.
  it.each([
    {
      validator: mci,
      increases: ["MAU", "MCI"],
      title: "Surfacturation de MCI",
      offers: ["Ne pas facturer les MCI", "Rendre gratuit les MCI"],
      added: "MCI (Majoration de Coordination Infirmière)",
      both: "une MAU et une MCI",
    },
    {
      validator: mm,
      increases: [atNight, "MM"],
      title: "Surfacturation de MM (Majorations de Milieu de nuit)",
      offers: ["Ne pas facturer les MM", "Rendre gratuit les MM"],
      added: "MM (Majoration de Milieu de Nuit)",
      both: "une majoration de Nuit et une MM",
    },
    {
      validator: night,
      increases: [onHoliday, atNight],
      title: "Surfacturation de Majorations de Nuit",
      offers: ["Ne pas facturer les majorations de Nuit"],
      added: "majoration de Nuit",
      both: "une majoration de Dimanche et jours fériés et une majoration de Nuit",
    },
  ] as const)("$title", async ({ validator, increases: [invoiced, increase], title, offers, added, both }) => {
    const result = check(validator, (await open(invoiced, increase)).session);
    // The count stays 0, since raising the question applies nothing.
    expect(result).toMatchObject({ success: false, title, buttons: [...offers, allow, "Arrêter"], count: 0 });
    expect(result.message).toContain(
      `ajoute une <strong>${added}</strong> à ce passage générant une surfacturation car il n'est pas autorisé de facturer ${both} pour un même passage.`,
    );
    expect(result.message).toContain(`ne pas facturer cette ${added}.`);
  });

  // Gives the code of a line, then its increase and qualifier, such as "AMI N" for an act at night
  // or "MM G" for a free line. Trimming leaves a bare "AMI" where it has neither.
  const increasesOf = ({ InvoiceItems }: Invoice) =>
    InvoiceItems.map((line) => `${line.AllowanceCode} ${line.IncreaseCode}${line.QualifierCode}`.trim());

  // The AMI and its IFA survive each answer, because only the increase gives way. For the night
  // increase, removing and making free come to the same result.
  it.each([
    ["a removed MCI", mci, "MAU", "MCI", RemoveCare, ["AMI", "IFA"]],
    ["a free MM", mm, onHoliday, "MM", MakeCareFree, ["AMI", "IFA", "MM G"]],
    ["a removed night increase", night, onHoliday, atNight, RemoveCare, ["AMI", "IFA"]],
    ["a night increase that was to be free", night, onHoliday, atNight, MakeCareFree, ["AMI", "IFA"]],
    ["a night increase at the user's risk", night, onHoliday, atNight, AllowOverInvoicing, ["AMI N", "IFA"]],
  ] as const)("%s leaves its act", async (_name, validator, invoiced, added, answer, lines) => {
    const { session, invoice } = await open(invoiced, added);
    // Success together with a count of 1 tells an applied answer from a passage where nothing was
    // found, which would leave the count at 0.
    expect(check(validator, session, answer)).toMatchObject({ success: true, count: 1 });
    expect(increasesOf(invoice)).toEqual(lines);
  });

  it("are no concern where both are for the night, or where a HAD pays the whole passage", async () => {
    expect(check(night, (await open(atNight, atNight)).session).success).toBe(true);
    const { session, earlier, invoice } = await open(onHoliday, atNight);
    // With only the earlier invoice paid by the HAD, the added act still concerns the insurance,
    // so the question comes. Once both are, the check ends before it looks for an act, and even
    // RemoveCare is left unapplied with a count of 0.
    earlier.SecureType = SecureType.HadSsiad;
    expect(check(night, session).success).toBe(false);
    invoice.SecureType = SecureType.HadSsiad;
    expect(check(night, session, RemoveCare)).toMatchObject({ success: true, count: 0 });
  });
});

describe("an invoiced act that an added one makes free", () => {
  const included = new NgapOverInvoicingPackageIncludedValidator();

  // The AMI 4 comes first but was invoiced free, so nothing is owed back for it. The search has to
  // go on to the AMI 2, which was paid.
  it("is found behind one that was invoiced free", async () => {
    const { stored, bill, ranked } = openPassage();
    const earlier = await stored([["AMI 4", { QualifierCode: QualifierCode.ActeGratuit }], "AMI 2"]);
    const added = await bill(["NUR1"]);
    const { title, message } = check(included, ranked(earlier, added));
    expect(title).toBe("Surfacturation d'actes inclus");
    expect(message).toContain("<strong>Un AMI 2</strong> a été facturé pour");
    expect(message).toContain(
      "l'acte <strong>AMI 2</strong> aurait dû être gratuit puisqu'il est inclus dans l'acte ajouté.",
    );

    // With both invoiced acts free, nothing in the passage has been invoiced wrongly any more.
    lineOf(earlier, "AMI 2").QualifierCode = QualifierCode.ActeGratuit;
    expect(check(included, ranked(earlier, added)).success).toBe(true);
  });

  // Only the package causes the over-invoicing. The PLU is added in the same passage, but must
  // keep its fee and its travel.
  it("makes the added package free, without its travel, and leaves the other added acts", async () => {
    const { stored, bill, ranked } = openPassage();
    const added = await bill(["NUR1", "PLU"]);
    const session = ranked(await stored(["AMI 2"]), added);
    // Shows that the travel hangs on the package at first, so that its absence below is the work
    // of the answer.
    expect(extras(added)).toContain("IFA of NUR1");
    expect(check(included, session, MakeCareFree).count).toBe(1);
    expect(paid(added).filter((line) => line.endsWith("G"))).toEqual(["NUR1 3 G"]);
    expect(extras(added)).toEqual(["IFA of PLU"]);
    // Checks the same passage again without an answer. A free package no longer raises the
    // question, so an applied answer settles it for good.
    expect(check(included, session).success).toBe(true);
  });

  it("is asked about through the AMO phase where the two are incompatible", async () => {
    const { store, build, runBeside, press, alert } = openInvoicedPractice();
    const stored = await store({ "08:00": ["TLL"] });
    // The evening injection lies in another passage, so the answer must not touch it.
    const built = await build({ "08:00": ["TLD"], "18:00": ["IM"] });
    const run = await runBeside(built, stored);
    expect(alert().title).toBe("Surfacturation d'actes incompatibles");
    expect(alert().message).toContain("aurait dû être gratuit à cause de son incompatibilité avec l'acte ajouté.");
    await press(remove);
    // The TLD is gone, and with it everything new at 08:00. What remains is the 18:00 injection
    // with its travel.
    expect([run.endings, describeLines(built.invoice)]).toEqual([success, ["AMI 1", "IFA >1"]]);
  });
});

it("only an answer that changes acts, and serves otherwise than at the last pass, asks for another", () => {
  const responses = new NgapOverInvoicingPreviousResponses();
  const freeing = new NgapOverInvoicingResponse(eNgapOverInvoicingType.MAU, MakeCareFree);
  const allowing = new NgapOverInvoicingResponse(eNgapOverInvoicingType.MCI, AllowOverInvoicing);
  for (const response of [freeing, allowing]) responses.saveResponse(response);
  // Plays one pass. The counts must be backed up before they are reset, or each pass would be
  // compared with 0 instead of with the pass before.
  const pass = (...applied: NgapOverInvoicingResponse[]) => {
    responses.backupTreatedOverInvoicingCounts();
    responses.resetTreatedOverInvoicingCounts();
    for (const response of applied) response.incrementTreatedOverInvoicingCount();
    return responses.isAnyTreatedOverInvoicingCountChanged();
  };
  const served = () => [responses.isAnyAvoidOverInvoicingResponse(), responses.isAnyAllowOverInvoicingResponse()];
  // The allowing answer goes from 0 to 1, yet no new pass is asked for, as it changes no act. The
  // freeing one is saved but has not served, so it doesn't show among those applied.
  expect([pass(allowing), served()]).toEqual([false, [false, true]]);
  // The count of the freeing answer runs 1, 1, 0, 0 after a start at 0, so it differs from the
  // pass before at the first and third pass only.
  expect([pass(freeing), pass(freeing), pass(), pass()]).toEqual([true, false, true, false]);
  // Both still count as having served after two empty passes, because a reset clears the count but
  // not the mark that an answer was applied.
  expect(served()).toEqual([true, true]);
});
