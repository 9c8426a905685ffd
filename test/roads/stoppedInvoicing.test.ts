/*
 * Plays invoicings that are interrupted by a rule, a missing card, an empty result or a bad reply,
 * and checks that care is neither lost nor billed twice. Each test leads a road to the
 * interruption, presses what the nurse would press, and compares the closing message with what the
 * host's server has stored. Bad replies come from `host.meddler`. Whether it calls `properReply`
 * before it answers decides if the server has acted on the request, so a lost reply and a lost
 * request can be told apart.
 */
import { describe, expect, test } from "vitest";
import { AmoCoverageText } from "../../src/codes/amo/AmoCoverageText.js";
import { AmoRightsDocumentType } from "../../src/codes/amo/AmoRightsDocumentType.js";
import { CareLocationType } from "../../src/codes/prescriptions/CareLocationType.js";
import { SecureType } from "../../src/codes/secureTypes/SecureType.js";
import { FseDreContentType } from "../../src/codes/transmission/FseDreContentType.js";
import { FseDreState } from "../../src/codes/transmission/FseDreState.js";
import { ResultStatus } from "../../src/foundation/requests/ResultStatus.js";
import { InvoicingRoad } from "./InvoicingRoad.js";
import type { Json } from "./json.js";
import { openPhone, type Phone } from "./phone.js";
import { reachRefusedConsultation } from "./refusedConsultation.js";
import { invoicesScreen, summary } from "./User.js";

/**
 * The closing messages of a road. They tell what she was told, which is why the tests check the
 * server's records beside them.
 */
const [saved, canceled] = ["PW_PrescriptionSaved", "PW_PrescriptionCanceled"];

/**
 * Replaces the cares of the first treatment by a single act at 08:00. The treatment's id is passed
 * along so that this one is edited.
 */
const changeAct = ({ user }: Phone, act: string) =>
  user.fill("PW_EditTreatment", { cares: [user.care("08:00", act)] }, user.view.treatments[0].id);

const codesOf = ({ InvoiceItems }: Json) => InvoiceItems.map(({ AllowanceCode }: Json) => AllowanceCode);

describe("a rule stops the invoicing", () => {
  // With other care due, the server already holds one prescription, so 2 are expected at the end,
  // and otherwise 1. A correction stored as a further record would give 3 or 2.
  test.each([false, true])("and what she corrects is stored and billed once (other care is due: %s)", async (isDue) => {
    const phone = await reachRefusedConsultation({ hasStoredPrescription: isDue });
    const { host, user, road } = phone;
    await user.press("Arrêter");
    // With other care she is back at the step that says what is invoiced.
    if (isDue) {
      expect(await user.isAtInvoicingEntry()).toBe(true);
      await host.run(invoicesScreen.goBack);
    }
    expect(host.screen?.subject).toBe(summary);
    await changeAct(phone, "TLD");
    expect(await road.goOn()).toBe(saved);
    expect(host.server.prescriptions.size).toBe(isDue ? 2 : 1);
    // The invoices may hold other lines, so only the TLD codes are kept. A list of exactly one
    // shows that the corrected act is neither missing nor doubled.
    const acts = host.server.invoices.flatMap(codesOf).filter((code) => code === "TLD");
    expect(acts).toEqual(["TLD"]);
  });

  // The prescription is already on the server when the rule stops the invoicing, so the cancel has
  // to remove it. No other was stored before, hence 0.
  test("and a cancel then deletes what was saved for it", async () => {
    const { host, user } = await reachRefusedConsultation();
    await user.press("Arrêter");
    await host.run(invoicesScreen.cancel);
    expect([host.subjects().at(-1), host.server.prescriptions.size]).toEqual([canceled, 0]);
  });

  // Here the cancel gives up only the correction: she returns to the summary and the record stays.
  // The save that follows must replace that record, so the count remains 1 instead of growing to
  // 2.
  test("also where she gives up the correction that the alert has offered", async () => {
    const { host, user } = await reachRefusedConsultation();
    await user.press("Modifier la prescription");
    await host.run(invoicesScreen.cancel);
    expect([host.screen?.subject, host.server.prescriptions.size]).toEqual([summary, 1]);
    await user.save();
    expect([host.subjects().includes("Invoice/ReplacePrescription"), host.server.prescriptions.size]).toEqual([
      true,
      1,
    ]);
  });

  // The corrected prescription is saved and meets the same question again, hence the second "Non".
  // Stopping now ends the road with the saved message and no open screen, whereas in the first
  // test it leads back to a step where she can go on.
  test("after such a correction, which she is told to be stored", async () => {
    const phone = await reachRefusedConsultation();
    const { host, user } = phone;
    await user.press("Modifier la prescription");
    await user.fill("PW_EditTreatment", { careLocation: CareLocationType.Cabinet }, user.view.treatments[0].id);
    await user.save();
    await user.press("Non");
    await user.press("Arrêter");
    expect(host.screen?.request.message).toContain("la prescription reste enregistrée");
    await user.press("Ok");
    expect([host.subjects().at(-1), host.screens, host.server.prescriptions.size]).toEqual([saved, [], 1]);
  });
});

test("care that was stored without its coverage is completed at an alert, and invoiced with the other care", async () => {
  const { host, user, patient, road } = await openPhone();
  // The road is only started, and the treatment is filled in and saved by hand, so the steps after
  // it, the coverage among them, are not played.
  await new InvoicingRoad(user, patient).start("createPrescription");
  await user.fill("PW_CreateTreatment", user.treatment({ "08:00": ["IM"] }, 1, 8));
  await user.save();
  expect(host.subjects().at(-1)).toBe(saved);
  host.server.offersStoredPrescriptions = true;
  await road.start();
  await road.goOn(() => host.subjects().includes("Invoice/GetInvoicesContext"));
  await user.press("Modifier la prescription");
  expect(await road.goOn()).toBe(saved);
  const lines = host.server.invoices.flatMap(({ InvoiceItems }) => InvoiceItems);
  // An invoice can have several lines for one day, so the set keeps each day once. The 8th comes
  // from the stored care, the 1st and 2nd from the road's own, and all three must be billed.
  const days = new Set(lines.map(({ RdvDate }: Json) => RdvDate.slice(0, 10)));
  expect([...days].sort()).toEqual(["2021-03-01", "2021-03-02", "2021-03-08"]);
});

test("care that was stored before its patient's card was read gets its secure type at an alert, and is invoiced", async () => {
  const { host, user, patient, road } = await openPhone();
  // Leaves the card's data out of a copy, so the first road works with a patient without a card
  // while `patient` still has it for the second.
  const { __vitale, VitaleRead, ...typed } = patient;
  await new InvoicingRoad(user, typed, { firstDay: 8 }).play("createPrescription");
  host.server.offersStoredPrescriptions = true;
  expect(await road.play()).toBe(saved);
  expect(host.subjects()).toContain("Alert: Problème de facturation");
  // Two invoices are expected, one for the stored care and one for the new, and both must have the
  // secure type of a read card.
  expect(host.server.invoices.map(({ SecureType }) => SecureType)).toEqual([
    SecureType.SV_Visite,
    SecureType.SV_Visite,
  ]);
});

test("care of a patient whose card was never read is invoiced, and secured at the teletransmission", async () => {
  const { host, user, patient } = await openPhone();
  const { __vitale, VitaleRead, ...typed } = patient;
  // The copy of the patient is shallow, so this also changes the AmoSupport of `patient`. The
  // rights are filled in by hand because no card supplies them.
  Object.assign(typed.AmoSupport, {
    AmoCoverageText: AmoCoverageText.NoExemption,
    AmoRightsDocumentType: AmoRightsDocumentType.SocialInsuranceCard,
  });
  expect(await new InvoicingRoad(user, typed).play()).toBe(saved);
  expect(host.subjects()).toContain("Alert: Report de la sécurisation");
  // The single invoice must have exactly these two records in this order, both still waiting to be
  // finalized.
  const records = [FseDreContentType.FSE, FseDreContentType.DRE].map((ContentType) => ({
    ContentType,
    Status: FseDreState.ToFinalizeDegraded,
  }));
  expect(host.server.invoices).toMatchObject([{ SecureType: SecureType.SV_Degraded, FseDres: records }]);
});

// A message from the server is shown in an alert of its own before the closing one, which makes 2.
// With an empty result or null there is only the closing alert.
test.each([
  [{ Message: "Rien à facturer." }, 2],
  [{}, 1],
  [null, 1],
])(
  "where the server builds no invoice, she is told that the prescription is stored: %j",
  async (invoicesGettingResult, alertCount) => {
    const { host, road } = await openPhone();
    const data = JSON.stringify({ Context: { invoices: [], invoicesGettingResult } });
    // Only the request for the invoices gets the prepared reply. The others reach the server, so
    // the prescription is really stored and the final count is 1.
    host.meddler = async ({ subject }, properReply) => [
      subject === "Invoice/GetInvoicesContext" ? { status: "OK", data } : await properReply(),
    ];
    expect(await road.play()).toBe(saved);
    // `openPhone` has emptied the messages after the sign-in, so only alerts of this road are
    // counted.
    const alerts = host.messages.filter(({ name }) => name === "AlertOpen").map(({ request }) => request.message);
    expect(alerts).toHaveLength(alertCount);
    expect(alerts.at(-1)).toContain("la prescription reste enregistrée");
    expect([host.server.prescriptions.size, host.page.errors]).toEqual([1, []]);
  },
);

// A lost reply leaves open whether the invoices were stored, and the message must say so. A
// refusal arrives with status OK and its error inside the data, so the outcome is known and that
// sentence must be absent.
test.each([
  ["lost", { status: "KO" }, true],
  ["refused", { status: "OK", data: JSON.stringify({ Status: ResultStatus.Error, Error: "Refusée." }) }, false],
])(
  "once she has given up a %s save of the invoices, she is told where their care is",
  async (_name, reply, isUnknown) => {
    const { host, user, road } = await openPhone();
    host.meddler = async ({ subject }, properReply) => [
      subject === "Invoice/SaveInvoices" ? reply : await properReply(),
    ];
    await road.start();
    // Stops at the alert that offers another try. There may be no open screen, or one without
    // buttons, hence the optional steps.
    await road.goOn(() => host.screen?.request.buttonsText?.includes("Recommencer"));
    await user.press("Annuler");
    const { message } = host.screen?.request ?? {};
    expect(message).toContain("La prescription reste enregistrée. Ne la saisissez pas à nouveau");
    expect(message.includes("ils ont été facturés malgré l'erreur")).toBe(isUnknown);
    await user.press("Ok");
    // The road ends as canceled although the prescription is still on the server, so the message
    // before it is what keeps her from entering the care again.
    expect([host.subjects().at(-1), host.server.prescriptions.size]).toEqual([canceled, 1]);
  },
);

test.each([true, false])(
  "the reply to the save of the invoices is lost: another try stores them once (stored by the first: %s)",
  async (isStored) => {
    const { host, road } = await openPhone();
    const save = "Invoice/SaveInvoices";
    host.meddler = async ({ subject }, properReply) => {
      // The request is already recorded when the meddler runs, so the first save sees a length of
      // 1 and only it loses its reply.
      if (subject !== save || host.requestsOf(save).length > 1) return [await properReply()];
      if (isStored) await properReply();
      return [{ status: "KO" }];
    };
    expect(await road.play()).toBe(saved);
    // If the first save was stored, no second may be sent: 1 request, 1 invoice. If it never
    // reached the server, a second is needed: 2 requests, 1 invoice.
    expect([host.requestsOf(save).length, host.server.invoices.length]).toEqual([isStored ? 1 : 2, 1]);
  },
);

/**
 * The status is OK although the request was denied, so only the text of the data shows that it
 * answers nothing.
 */
const expiredLogin = { status: "OK", data: '{"Message":"Authorization has been denied for this request."}' };

// An unanswered question must count neither as yes nor as no. In the first case the invoices are
// stored, and a no would save them twice. In the second they are not, and a yes would leave them
// out.
test.each([
  ["lost", { status: "KO" }, true],
  ["refused for an expired login", expiredLogin, false],
])(
  "and where the question whether they are stored is %s, none is doubled or left out",
  async (_name, reply, isStored) => {
    const { host, road } = await openPhone();
    const [save, question] = ["Invoice/SaveInvoices", "Invoice/AssertInvoicesExistence"];
    host.meddler = async ({ subject }, properReply) => {
      // Counted for each subject, so the first save and the first question both go wrong, while
      // later ones get the server's own reply.
      const isFirst = host.requestsOf(subject).length === 1;
      if (subject === question && isFirst) return [reply];
      if (subject !== save || !isFirst) return [await properReply()];
      if (isStored) await properReply();
      return [{ status: "KO" }];
    };
    expect(await road.play()).toBe(saved);
    expect([host.requestsOf(save).length, host.server.invoices.length]).toEqual([isStored ? 1 : 2, 1]);
  },
);

describe("the reply to the save of a prescription is lost, and she cancels", () => {
  const save = "Invoice/SavePrescription";

  // The server handles every save before its reply is replaced, so the prescription is stored
  // though the phone hears otherwise. The first save gets KO, and later ones get `laterReply` if
  // there is one.
  async function loseReply(operation: string, laterReply?: object) {
    const phone = await openPhone();
    const { host, user, road } = phone;
    host.meddler = async ({ subject }, properReply) => {
      const reply = await properReply();
      if (subject !== save) return [reply];
      return [host.requestsOf(save).length > 1 && laterReply ? laterReply : { status: "KO" }];
    };
    await road.start(operation);
    await road.goOn(() => host.subjects().includes(save));
    await user.press("Ok");
    return phone;
  }

  /** Told of a cancel alone, she would enter it again, and it would be billed twice. */
  async function expectWarning({ host, user }: Phone): Promise<void> {
    await host.run(invoicesScreen.cancel);
    expect(host.screen?.request.message).toContain("Elle est peut-être enregistrée");
    await user.press("Ok");
    expect([host.subjects().at(-1), host.page.errors]).toEqual([canceled, []]);
  }

  test.each(["createPrescription", "startInvoicing"])("%s: she is told that it may be stored", async (operation) => {
    await expectWarning(await loseReply(operation));
  });

  const refusal = { status: "OK", data: JSON.stringify({ Status: ResultStatus.Error, Error: "Refusée." }) };

  // The refusal speaks only for the second try. The first is still undecided, so the warning has
  // to remain.
  test("also after another try, which the server has refused", async () => {
    const phone = await loseReply("startInvoicing", refusal);
    await phone.user.save();
    await phone.user.press("Ok");
    await expectWarning(phone);
  });

  // Here the save is refused without reaching the server, so nothing is in doubt. The cancel must
  // end the road at once, with no warning to confirm in between.
  test("but not after a refusal alone, which has stored nothing", async () => {
    const { host, user, road } = await openPhone();
    host.meddler = async ({ subject }, properReply) => [subject === save ? refusal : await properReply()];
    await road.start();
    await road.goOn(() => host.subjects().includes(save));
    await user.press("Ok");
    await host.run(invoicesScreen.cancel);
    expect(host.subjects().at(-1)).toBe(canceled);
  });
});
