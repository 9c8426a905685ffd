/*
 * Runs the data checks on invoices built from fixtures and reads each outcome as a box's title, a
 * box's message or a thrown exception. `boxOf` drives the checks that can show a box: it opens a
 * practice, runs the check, closes the box if there is one and verifies the callback, so every
 * test that goes through it also tests that protocol. The defaults of `nurse` and `invoice`
 * describe a paper invoice that passes, and a test overrides just the values it is about.
 * `requireFreeCareAmount` has no callback and is called directly.
 */
import { describe, expect, it, vi } from "vitest";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { eHadPsiadInvoicingMode } from "../../../codes/invoices/eHadPsiadInvoicingMode.js";
import { InvoicingFlowType } from "../../../codes/invoices/InvoicingFlowType.js";
import { ConventionalCode } from "../../../codes/people/professionals/ConventionalCode.js";
import { eSubstituteInvoiceMode } from "../../../codes/people/substitutes/eSubstituteInvoiceMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { Amo } from "../../../records/amo/Amo.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { aLine, anAmoSupport, anInvoice, march } from "../../../records/invoices/invoices.fixture.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { aNurse, aPatient, aPrescriber } from "../../../records/people/people.fixture.js";
import { HpExecute } from "../../../records/people/professionals/HpExecute.js";
import { CdcSvRulePrescriptionException } from "../../../records/ruleFailures/CdcSvRulePrescriptionException.js";
import { CdcSvRulePrescriberException } from "../../../records/ruleFailures/ruleFailureKinds.js";
import { newPractice } from "../../../records/settings/settings.fixture.js";
import { requireFreeCareAmount, validateAmoRecipientCode, validateInvoicesDatas } from "./dataChecks.js";

const { Paper, HadSsiad, HorsNomenclature, SV_Degraded, SV_Vitale } = SecureType;

/**
 * The card is unread by default. That doesn't matter on paper, but it gives an electronic invoice
 * of this nurse a reason to be refused.
 */
const nurse = (values: Parameters<typeof aNurse>[0] = {}) =>
  aNurse({ ConventionalCode: ConventionalCode.Contracted, SmartcardRead: false, ...values });
const hospital = { IsHadSsiad: true, HadInvoicingMode: eHadPsiadInvoicingMode.AllFull };

/**
 * The line gets an `NgapId` because a line without one may stand beside a HAD invoice, which would
 * hide the refusal. `line` is spread last, so a test can set it back to null.
 */
const invoice = (values: Partial<Invoice> = {}, line: Partial<InvoiceItem> = {}) =>
  anInvoice([aLine({ NgapId: "act", ...line })], { SecureType: Paper, Hp: nurse(), ...values });
const hadInvoice = (prescriber: object = hospital) =>
  invoice({ SecureType: HadSsiad, Prescriber: aPrescriber(prescriber) });

/** The box that the check shows, or null. Either way it calls back once. */
function boxOf(invoices: Invoice[], check = validateInvoicesDatas) {
  // A new practice for each call keeps the boxes of an earlier call out of `alerts()`.
  const { host, alerts } = newPractice();
  const callback = vi.fn();
  check(invoices, callback);
  const [box = null] = alerts();
  // The check calls back false once its box has been read, so without this press the next
  // expectation would find no call at all.
  if (box) host.press("Ok");
  // One call with one argument: `[[true]]` without a box, `[[false]]` with one. A check that
  // throws never gets here, which is why the tests of exceptions wrap the whole of `boxOf`.
  expect(callback.mock.calls).toEqual([[!box]]);
  return box;
}

describe("the data of the invoices", () => {
  // Months count from zero in `new Date`, so the first row is 11 March at 19:00. It clashes with
  // the HAD invoice by its day. The last two rows keep the fixture's date and are let through by
  // the line itself, not by the calendar.
  it.each<[string, Partial<InvoiceItem>, boolean]>([
    ["an act of the same day", { RdvDate: new Date(2024, 2, 11, 19) }, true],
    ["an act of the next day", { RdvDate: march(12) }, false],
    ["a line without an NGAP act", { NgapId: null }, false],
    ["an act that its prescription allows there", { isParallelPrescriptionHadAuthorized: true }, false],
  ])("beside a HAD invoice, %s", (_name, line, isRefused) => {
    // An undefined title means that no box came up, so the accepted rows also prove that the
    // checks after this one are satisfied.
    const box = boxOf([hadInvoice(), invoice({}, line)]);
    expect(box?.title).toBe(isRefused ? "Combinaison de factures incompatibles" : undefined);
  });

  it("lists the invoices without a patient", () => {
    // The text starts at the end of the heading to show that the faulty invoice opens the list. Of
    // the two breaks, one closes the heading and the other comes from the separator that joins the
    // problems.
    expect(boxOf([invoice({ Patient: null }), invoice()])?.message).toContain(
      "manquantes :<br/><br/>     - La facture du <strong>01/03/2024</strong> <strong>n'est pas liée</strong> à un patient.",
    );
  });

  // Each row holds a function, so that every run gets a newly built invoice. The last two rows
  // fail one after the other in the same check: the first prescriber isn't a HAD at all, the
  // second is one but has no invoicing mode.
  it.each([
    [() => invoice({ Prescriber: null }), CdcSvRulePrescriptionException, "à un prescripteur"],
    [() => invoice({ RiskType: RiskType.None }), CdcSvRulePrescriptionException, "type de risque"],
    [() => hadInvoice({}), CdcSvRulePrescriberException, "n'est pas de type HAD-SSIAD"],
    [() => hadInvoice({ IsHadSsiad: true }), CdcSvRulePrescriberException, "mode de facturation renseigné"],
  ])("throws for what the user can correct (%#)", (faulty, Kind, text) => {
    // `toThrow` tests either the class or the text, hence the two runs.
    expect(() => boxOf([faulty()])).toThrow(Kind);
    expect(() => boxOf([faulty()])).toThrow(text);
  });

  it("asks nothing of an invoice outside the nomenclature", () => {
    // Everything that the other modes insist on is taken away at once: patient, prescriber and the
    // professional's codes. `boxOf` still expects a callback with true.
    const Hp = nurse({ ConventionalCode: null, SpecialityCode: null, InvoicingNumber: "" });
    expect(boxOf([invoice({ SecureType: HorsNomenclature, Patient: null, Prescriber: null, Hp })])).toBeNull();
  });

  it("refuses a regime that no longer exists", () => {
    // Patient, prescriber and nurse are in order here, because the regime is looked at last and an
    // earlier refusal would hide it.
    expect(boxOf([invoice({ AmoSupport: anAmoSupport({}, "097510001") })])?.title).toBe("Régime dissous");
  });
});

it.each([
  [eSubstituteInvoiceMode.Secured, true],
  [eSubstituteInvoiceMode.Paper, false],
])("free care needs its amount where the invoice ends up electronic: substitute mode %i", (mode, isRefused) => {
  // Two different ids make the act a substitute's, so the holder's mode decides the final type.
  // Secured leaves `SV_Degraded` electronic and the missing amount is refused; Paper turns it into
  // a care sheet, which needs none.
  const pair = Object.assign(new HpExecute(), { HolderHpId: "holder", PhysicalHpId: "substitute" });
  const Hp = nurse({ SmartcardRead: true, SubstituteInvoiceMode: mode });
  const AmoSupport = anAmoSupport({ SmgAmount: null });
  const freeCare = invoice(
    { SecureType: SV_Degraded, RiskType: RiskType.FreeCare, Hp, AmoSupport },
    { HpExecute: pair },
  );
  // Nothing runs yet: the function is called by the matcher, once in either branch.
  const check = expect(() => requireFreeCareAmount(freeCare));
  if (isRefused) check.toThrow("montant de prise en charge");
  else check.not.toThrow();
});

describe("the professional's file", () => {
  it("lists once what each lacks for a care sheet, and names every patient", () => {
    // An undefined convention counts as lacking, just as a null code does for the second nurse.
    // With the empty invoicing number this nurse lacks two items, which must share one entry
    // although two invoices are hers.
    const first = nurse({ Id: "1", Initials: "AA", ConventionalCode: ConventionalCode.Undefined, InvoicingNumber: "" });
    const second = nurse({ Id: "2", Initials: "BB", SpecialityCode: null });
    const other = aPatient({ Id: "patient-2", LastName: "ROUX", FirstName: "Paul" });
    // The prescriptions come as 10, 1 and 3 March, and the message must sort them. The electronic
    // invoice at the end must add neither a nurse nor a patient to the text about paper.
    const box = boxOf([
      invoice({ Hp: first, PrescriptionDate: march(10) }),
      invoice({ Hp: first }),
      invoice({ Hp: second, Patient: other, PrescriptionDate: march(3) }),
      invoice({ SecureType: SV_Vitale }),
    ]);
    expect(box?.title).toBe("Fiche infirmier incomplète");
    expect(box?.message).toBe(
      "<p>Pour établir des factures dans <strong>le mode Papier</strong>, vous devez <strong>compléter les fiches</strong> des infirmiers suivants depuis <strong>Réglages</strong> :" +
        `<br />- ${first.getFullName()} (AA) : compléter <strong>Code Convention et N° de facturation</strong>,` +
        `<br />- ${second.getFullName()} (BB) : compléter <strong>Code Spécialité</strong>` +
        "<br /><br /><u>Note</u>:<br />Cela concerne les prescription du <strong>01/03/24, 03/03/24 et 10/03/24</strong>" +
        ` pour les patients <strong>${aPatient().getFullName()} et ROUX Paul</strong>.</p>`,
    );
  });

  // The second row is entered as electronic but ends on paper because of the type chosen for the
  // run. The third stays electronic by its type, and its flow is what spares it the card.
  it.each<[Partial<Invoice>, boolean]>([
    [{ SecureType: SV_Degraded }, true],
    [{ SecureType: SV_Vitale, invoicingSecureType: Paper }, false],
    [{ SecureType: SV_Vitale, FlowType: InvoicingFlowType.Dr_HadSsiad }, false],
  ])("needs the card only for an invoice that ends up electronic: %j", (values, isRefused) => {
    expect(boxOf([invoice(values)])?.message.includes("lire la carte PS") ?? false).toBe(isRefused);
  });
});

describe("the recipient code", () => {
  // The `Amo` is built from its code alone, so that no recipient code is found for it.
  const without = (type: SecureType, code = "017510001") => [
    invoice({ SecureType: type, AmoSupport: anAmoSupport({ Amo: new Amo(code) }) }),
  ];

  // The first text runs to the closing tag, which proves that no paragraph follows the advice
  // about the card. The second code belongs to a regime that gets the further paragraphs on the
  // codification table.
  it.each([
    [SV_Vitale, "017510001", "<br /><br />Invitez le patient à mettre sa carte Vitale à jour.</p>"],
    [SV_Degraded, "037510001", "dans la fiche AMO.<br /><br />La table de codification AMO"],
  ])("is needed in mode %i", (type, code, text) => {
    expect(boxOf(without(type, code), validateAmoRecipientCode)?.message).toContain(text);
  });

  it("is not needed on paper", () => {
    expect(boxOf(without(Paper), validateAmoRecipientCode)).toBeNull();
  });
});
