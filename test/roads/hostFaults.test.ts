/*
 * Plays the invoicing road again and again, disturbs one reply in each run, and checks that the
 * engine ends soundly and can still invoice afterwards. The undisturbed short and long roads are
 * played first, while the module loads, and the lists of their messages become the tables of the
 * tests. A fault is then put at one index of such a list by means of meddleAt, on a fresh phone.
 * Further tests start another patient's run while a reply is due, press the buttons of the
 * invoices screen twice or in pairs, and break the list of conventions.
 */
import { describe, expect, test } from "vitest";
import { PhaseAmcAction } from "../../src/codes/amcPhase/PhaseAmcAction.js";
import type { Host, Meddler, Message } from "./Host.js";
import { InvoicingRoad, isEndView, type RoadEnd } from "./InvoicingRoad.js";
import type { Json } from "./json.js";
import { expectInvoicesToMatchFse, openPhone, type Phone } from "./phone.js";
import { invoicesScreen, summary } from "./User.js";

/**
 * One message of an undisturbed road. Its index counts from 0 in the order of the replies, and a
 * later run finds the same message by it.
 */
interface Exchange extends Pick<Message, "name" | "subject"> {
  readonly index: number;
  /**
   * True as well while the mutual of an invoice is being corrected.
   */
  readonly isAtInvoices: boolean;
}

type Filter = (exchange: Exchange) => boolean;

interface Fault {
  readonly name: string;
  /** Without it, any exchange. */
  readonly befalls?: Filter;
  /**
   * Gives the list of replies to hand to the engine: one as a rule, two to answer the same message
   * twice, none to leave it waiting.
   */
  meddle(host: Host, ...exchange: Parameters<Meddler>): ReturnType<Meddler>;
}

const requests: Filter = ({ name }) => name === "PerformPost";
const views: Filter = ({ name }) => name === "ShowUi";
const screens: Filter = ({ name }) => name === "JumpToUiStep";

/** Those that can be slow. */
const replies: Filter = (exchange) => requests(exchange) || exchange.name === "SV-Api";

const replying = (name: string, reply: unknown, befalls?: Filter): Fault => ({
  name,
  befalls,
  // properReply is never called here, so the server doesn't do the work that was asked of it,
  // unlike in losing.
  meddle: async () => [reply],
});

/** The server has done the work, but the engine doesn't hear of it. */
const losing = (name: string, reply: unknown): Fault => ({
  name: `${name} after the server's work`,
  // Matches the requests that change something on the server, such as Invoice/SaveInvoices or
  // Invoice/LockNextInvoiceCount, but not Invoice/GetInvoicesContext. For the others a lost reply
  // would be no different from a wrong one.
  befalls: ({ subject }) => /^Invoice\/(Save|Lock)/.test(subject),
  meddle: (_host, _message, properReply) => properReply().then(() => [reply]),
});

/** A phone shows no wait popup, so the invoices screen can be used while a reply is due. */
const pressing = (button: keyof typeof invoicesScreen): Fault => ({
  name: `${button} on the invoices screen meanwhile`,
  // Messages that open a screen are left out, because another screen then lies over the buttons.
  befalls: (exchange) => exchange.isAtInvoices && !screens(exchange),
  async meddle(host, _message, properReply) {
    // The server's work is done before the press, but the engine gets the reply only after it, so
    // it has to handle the button while it still waits.
    const reply = await properReply();
    await host.run(invoicesScreen[button]);
    return [reply];
  },
});

/** She types an AMC total, if the engine lets her. A save then fails, and she sends it again. */
const correcting: Fault = {
  name: "a correction meanwhile",
  befalls: (exchange) => exchange.isAtInvoices && replies(exchange),
  async meddle(host, { subject }, properReply) {
    const reply = subject === "Invoice/SaveInvoices" ? { status: "KO" } : await properReply();
    const result = await host.ask("openSelectEditStsActionOnInvoice", [0], async () => {
      // When the engine refuses the action, no screen opens and there is nothing to answer.
      if (host.screen?.subject !== "SelectEditStsAction") return;
      const action = PhaseAmcAction.ForceTotalRefoundableAmountByTyping;
      await host.answer("SelectEditStsAction", { success: true, action });
      await host.answer("EditAmcAmount", { success: true, amount: 3 });
    });
    // False is expected whether the engine refuses the action at once or drops the amount later.
    // The check is soft because a throw here would keep the reply from being returned; the test
    // still fails, but the road goes on to its end.
    expect.soft(result).toBe(false);
    return [reply];
  },
};

const failures = [
  ["a status KO", { status: "KO" }],
  ["data that are no JSON", { status: "OK", data: "<html>" }],
  ["the data {}", { status: "OK", data: "{}" }],
] as const;

const faults: readonly Fault[] = [
  replying("a bare KO", "KO"),
  replying("null", null),
  replying("a text that is no JSON", "<html>"),
  replying("{}", {}),
  ...failures.flatMap(([name, reply]) => [replying(name, reply, requests), losing(name, reply)]),
  { name: "two replies", meddle: (_host, _message, properReply) => properReply().then((reply) => [reply, reply]) },
  replying("Back", { action: "Back" }, views),
  replying("Cancel", { action: "Cancel" }, views),
  replying("a cancel", { success: false }, screens),
  pressing("confirm"),
  pressing("goBack"),
  pressing("cancel"),
  correcting,
];

/** Two prescriptions are invoiced together, and the user changes the mutual of the first invoice. */
async function openLongRoad(): Promise<Phone> {
  const phone = await openPhone({ hasStoredPrescription: true });
  phone.road.lastMoves.push(invoicesScreen.openActions);
  return phone;
}

/** The messages of the undisturbed road, in the order in which the host replies to them. */
async function listExchanges({ host, user, road }: Phone): Promise<Exchange[]> {
  const exchanges: Exchange[] = [];
  host.meddler = async ({ name, subject }, properReply) => {
    // Read before the reply is made, so it tells where the user was when the message came.
    const isAtInvoices = (await user.isAtInvoices()) || (await user.isCorrectingMutual());
    exchanges.push({ name, subject, index: exchanges.length, isAtInvoices });
    return [await properReply()];
  };
  expect(await road.play()).toBe("PW_PrescriptionSaved");
  return exchanges;
}

/** Each building of the invoices gives the acts new identifiers, so they are told by their time and their kind. */
const actsOf = ({ InvoiceItems }: Json): string[] =>
  InvoiceItems.filter(({ MainLineNumber }: Json) => !MainLineNumber).map(
    (act: Json) => `${act.RdvDate} ${act.AllowanceCode} ${act.OriginalCoefficient}`,
  );

/**
 * Checks how the disturbed run has ended, then plays a whole second run with the same user and
 * patient. That second run shows whether the first has left a popup, a screen's model or a lock
 * behind that would stop the next invoicing.
 */
async function expectSoundEnd({ host, user, patient }: Phone, end: RoadEnd, isLeftByHost = false): Promise<void> {
  // Comparing with a list of one catches a second end view as well as a missing or different one.
  // The subjects in the message show where the run stopped.
  if (!isLeftByHost) expect(host.subjects().filter(isEndView), `after ${host.subjects().slice(-3)}`).toEqual([end]);
  expect(await host.read("TheWaitPopupManager.isOpen()")).toBe(false);
  const { invoices, orphaning } = host.server;
  if (end === "PW_PrescriptionSaved") {
    expect(invoices).toHaveLength(1);
    expect(host.subjects().slice(-2)).toEqual(["Invoice/AssertInvoicesExistence", end]);
  }

  const count = invoices.length;
  // The other first day gives this run's acts other dates. With the same dates, actsOf would give
  // equal texts for both runs, and the check for repeats below would fail.
  expect(await new InvoicingRoad(user, patient, { firstDay: 15 }).play()).toBe("PW_PrescriptionSaved");
  expect(invoices).toHaveLength(count + 1);
  expect(invoices.at(-1)).toMatchObject({ TotalAmc: 16.3 });
  expect(await host.read("[TheStepJumper, UiProvider.singleton.engine2ui.peekModel()].some(Boolean)")).toBe(false);

  const acts = invoices.flatMap(actsOf);
  const numbers = invoices.map(({ InvoiceNumber }) => InvoiceNumber);
  // A repeated act or invoice number makes the list longer than its set: [a, b, a] is compared
  // with [a, b]. So nothing may be billed twice, even if the fault made the engine send a save
  // again.
  expect([acts, numbers]).toEqual([[...new Set(acts)], [...new Set(numbers)]]);
  expect(invoices.map(({ TotalAmount }) => TotalAmount)).toEqual(invoices.map(() => 43.36));
  expect([orphaning, host.page.errors]).toEqual([[], []]);
  expectInvoicesToMatchFse(host);
}

/**
 * Counting starts at 0 when the meddler is installed, not when the run starts, and the fault
 * strikes a single message. The rest get their proper reply.
 */
function meddleAt(host: Host, index: number, meddle: Fault["meddle"]): void {
  let count = 0;
  host.meddler = async (message, properReply) =>
    count++ === index ? meddle(host, message, properReply) : [await properReply()];
}

/**
 * These roads must be finished before describe.each is called below, since it needs its rows while
 * the tests are being collected.
 */
const undisturbed = await openPhone();
const shortRoad = await listExchanges(undisturbed);
const longRoad = await listExchanges(await openLongRoad());
/** Up to the save of the prescription the two roads are the same, and the second invoice's calls are like the first's. */
const endOfLongRoad = longRoad
  .slice(longRoad.findIndex(({ subject }) => subject === "Invoice/SavePrescription"))
  .filter(({ subject, index }) => subject !== longRoad[index - 1]?.subject);

// A fresh phone gets the same messages up to the fault, so an index from the undisturbed road
// meets the same message here.
describe.each(shortRoad)("reply $index, to $subject", (exchange) => {
  const { subject, index } = exchange;
  test.each(faults.filter(({ befalls }) => befalls?.(exchange) ?? true))("$name", async ({ name, meddle }) => {
    const phone = await openPhone();
    meddleAt(phone.host, index, meddle);
    // These answers tell the engine that the host has closed the wizard itself.
    const isLeftByHost = name === "Cancel" || (name === "Back" && subject === summary);
    const end = await phone.road.play();
    await expectSoundEnd(phone, end, isLeftByHost);
  });
});

describe.each(endOfLongRoad.filter((exchange) => correcting.befalls?.(exchange)))(
  "through step 350, reply $index, to $subject",
  ({ index }) => {
    test(correcting.name, async () => {
      const { host, road } = await openLongRoad();
      meddleAt(host, index, correcting.meddle);
      expect(await road.play()).toBe("PW_PrescriptionSaved");
      const mutuals = host.server.invoices.map(({ AmcSupport, TotalAmc }) => [AmcSupport.MembershipNumber, TotalAmc]);
      // The typed total of 3 must not be left on either invoice. The first carries the new mutual
      // from the long road's last move, the second the one it had, and both keep 17.34.
      expect(mutuals).toEqual([
        ["NEW", 17.34],
        ["", 17.34],
      ]);
      expectInvoicesToMatchFse(host);
      expect(host.page.errors).toEqual([]);
    });
  },
);

/** Whether a run asks for these depends on the runs before it. */
const withoutTables = (subjects: string[]) =>
  subjects.filter(
    (subject) => !/Get(TreatmentEditingContext|AmoRateGettingContext|AmcNormedTablesManager)/.test(subject),
  );

describe.each([
  ["on the short road", () => openPhone(), shortRoad.filter(replies)],
  ["through step 350", openLongRoad, endOfLongRoad.filter(replies)],
])("%s the host starts another patient's run", (_name, open, exchanges) => {
  test.each(exchanges)("while reply $index, to $subject, is due", async ({ index }) => {
    const { host, user, road, nextRoad, otherPatient } = await open();
    let deliver: (() => Promise<void>) | undefined;
    // The server answers now, but the empty list keeps the engine waiting. The reply is kept in
    // deliver, to be handed over during the next patient's run.
    meddleAt(host, index, async (_host, message, properReply) => {
      const reply = await properReply();
      deliver = () => host.deliver(message, [reply]);
      return [];
    });
    await road.start();
    await road.goOn(() => deliver !== undefined);
    const [start, storedCount] = [host.messages.length, host.server.invoices.length];

    // The host drops the first patient's screens without answering them.
    host.screens.length = 0;
    await nextRoad.start();
    // The reply comes while the next run's invoices are on show, unless that run waits for it too.
    await nextRoad.goOn(() => user.isAtInvoices());
    await deliver?.();
    expect(await nextRoad.goOn()).toBe("PW_PrescriptionSaved");

    // From start on, the messages must be those of an undisturbed run. A late reply that woke the
    // first run would add some of its own.
    expect(withoutTables(host.subjects().slice(start))).toEqual(withoutTables(undisturbed.host.subjects()));
    // The first run may have stored its invoice already, when the delayed reply is the one to the
    // save itself. Only what came later is compared, and it must be exactly one invoice, for the
    // other patient.
    expect(host.server.invoices.slice(storedCount)).toMatchObject([{ PatientId: otherPatient.Id, TotalAmc: 16.3 }]);
    expectInvoicesToMatchFse(host);
    const isOpen =
      "[TheStepJumper, UiProvider.singleton.engine2ui.peekModel(), TheWaitPopupManager.isOpen()].some(Boolean)";
    expect([await host.read(isOpen), host.page.errors]).toEqual([false, []]);
  });
});

const { confirm, goBack, cancel } = invoicesScreen;

// Paired presses stand in one script, so the second doesn't wait for what the first has set going.
// A cancel wins over a confirm before it, while a step back after a confirm changes nothing about
// the end.
test.each([
  ["confirms twice", `${confirm}; ${confirm}`, "PW_PrescriptionSaved"],
  ["goes back", goBack, "PW_PrescriptionSaved"],
  ["goes back twice", `${goBack}; ${goBack}`, "PW_PrescriptionSaved"],
  ["confirms and goes back", `${confirm}; ${goBack}`, "PW_PrescriptionSaved"],
  ["cancels", cancel, "PW_PrescriptionCanceled"],
  ["cancels twice", `${cancel}; ${cancel}`, "PW_PrescriptionCanceled"],
  ["confirms and cancels", `${confirm}; ${cancel}`, "PW_PrescriptionCanceled"],
])("on the invoices screen the user %s", async (_name, script, expected) => {
  const phone = await openPhone();
  phone.road.lastMoves.push(script);
  const end = await phone.road.play();
  expect(end).toBe(expected);
  await expectSoundEnd(phone, end);
});

// Both values make a reply with status OK and readable JSON, so the fault shows only when the
// engine uses the list.
test.each(["x", { conventions: [null] }])(
  "back and confirm still work after conventions that can't be listed: %j",
  async (Data) => {
    const phone = await openPhone();
    const { host, user, road } = phone;
    const showConventions = () =>
      host.ask("openSelectEditStsActionOnInvoice", [0], async () => {
        const action = PhaseAmcAction.ShowAmcConventionsList;
        await host.answer("SelectEditStsAction", { success: true, action });
        // The subject is taken from the screen on show, because the broken list may bring another
        // screen than the usual one.
        await host.answer(`${host.screen?.subject}`, { selectedIndex: 0 });
      });
    await road.start();
    await road.goOn(() => user.isAtInvoices());
    // The list is loaded anew once the user has left it.
    await showConventions();
    // The count starts anew here: the action screen is message 0, and the request for the
    // conventions is message 1.
    meddleAt(host, 1, async () => [{ status: "OK", data: JSON.stringify({ Data }) }]);
    await showConventions();
    await host.run(invoicesScreen.goBack);
    expect(host.screen?.subject).toBe(summary);
    await expectSoundEnd(phone, await road.goOn());
  },
);
