import { describe, expect, test } from "vitest";
import { Host, type Meddler, type Message } from "./Host.js";
import { InvoicingRoad, isEndView, type RoadEnd } from "./InvoicingRoad.js";
import type { Json } from "./json.js";
import { NodePage } from "./NodePage.js";
import { invoicesScreen, summary, User } from "./User.js";

interface Exchange extends Pick<Message, "name" | "subject"> {
  readonly index: number;
  readonly isAtInvoices: boolean;
}

type Filter = (exchange: Exchange) => boolean;

interface Fault {
  readonly name: string;
  /** Without it, any exchange. */
  readonly befalls?: Filter;
  meddle(host: Host, ...exchange: Parameters<Meddler>): ReturnType<Meddler>;
}

const requests: Filter = ({ name }) => name === "PerformPost";
const views: Filter = ({ name }) => name === "ShowUi";
const screens: Filter = ({ name }) => name === "JumpToUiStep";

const replying = (name: string, reply: unknown, befalls?: Filter): Fault => ({
  name,
  befalls,
  meddle: async () => [reply],
});

/** The server has done the work, but the engine doesn't hear of it. */
const losing = (name: string, reply: unknown): Fault => ({
  name: `${name} after the server's work`,
  befalls: ({ subject }) => /^Invoice\/(Save|Lock)/.test(subject),
  meddle: (_host, _message, properReply) => properReply().then(() => [reply]),
});

/** A phone shows no wait popup, so the invoices screen can be used while a reply is due. */
const pressing = (button: keyof typeof invoicesScreen): Fault => ({
  name: `${button} on the invoices screen meanwhile`,
  befalls: (exchange) => exchange.isAtInvoices && !screens(exchange),
  async meddle(host, _message, properReply) {
    const reply = await properReply();
    await host.run(invoicesScreen[button]);
    return [reply];
  },
});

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
];

async function openPhone() {
  const host = await Host.open(new NodePage());
  const user = new User(host);
  const patient = await user.admit();
  // After the card, so that the road itself has to load every table.
  await user.signIn();
  host.messages.length = 0;
  return { host, user, patient, road: new InvoicingRoad(user, patient) };
}

type Phone = Awaited<ReturnType<typeof openPhone>>;

/** The messages of the undisturbed road, in the order in which the host replies to them. */
async function listExchanges(): Promise<Exchange[]> {
  const { host, user, road } = await openPhone();
  const exchanges: Exchange[] = [];
  host.meddler = async ({ name, subject }, properReply) => {
    exchanges.push({ name, subject, index: exchanges.length, isAtInvoices: await user.isAtInvoices() });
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

async function expectSoundEnd({ host, user, patient }: Phone, end: RoadEnd, isLeftByHost = false): Promise<void> {
  if (!isLeftByHost) expect(host.subjects().filter(isEndView), `after ${host.subjects().slice(-3)}`).toEqual([end]);
  expect(await host.read("TheWaitPopupManager.isOpen()")).toBe(false);
  const { invoices, orphaning } = host.server;
  if (end === "PW_PrescriptionSaved") {
    expect(invoices).toHaveLength(1);
    expect(host.subjects().slice(-2)).toEqual(["Invoice/AssertInvoicesExistence", end]);
  }

  const count = invoices.length;
  expect(await new InvoicingRoad(user, patient, { firstDay: 15 }).play()).toBe("PW_PrescriptionSaved");
  expect(invoices).toHaveLength(count + 1);
  expect(invoices.at(-1)).toMatchObject({ TotalAmc: 16.3 });
  expect(await host.read("[TheStepJumper, UiProvider.singleton.engine2ui.peekModel()].some(Boolean)")).toBe(false);

  const acts = invoices.flatMap(actsOf);
  const numbers = invoices.map(({ InvoiceNumber }) => InvoiceNumber);
  expect([acts, numbers]).toEqual([[...new Set(acts)], [...new Set(numbers)]]);
  expect(invoices.map(({ TotalAmount }) => TotalAmount)).toEqual(invoices.map(() => 43.36));
  expect([orphaning, host.page.errors]).toEqual([[], []]);
}

describe.each(await listExchanges())("reply $index, to $subject", (exchange) => {
  const { subject, index } = exchange;
  test.each(faults.filter(({ befalls }) => befalls?.(exchange) ?? true))("$name", async ({ name, meddle }) => {
    const phone = await openPhone();
    const { host } = phone;
    let count = 0;
    host.meddler = async (message, properReply) =>
      count++ === index ? meddle(host, message, properReply) : [await properReply()];
    // These answers tell the engine that the host has closed the wizard itself.
    const isLeftByHost = name === "Cancel" || (name === "Back" && subject === summary);
    const end = await phone.road.play();
    await expectSoundEnd(phone, end, isLeftByHost);
  });
});

const { confirm, goBack, cancel } = invoicesScreen;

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
