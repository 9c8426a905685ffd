/*
 * Runs the first JavaScript sample of docs/host.md one paragraph at a time, and compares the
 * messages that follow each paragraph with the arrow comments written in it. The paragraphs build
 * on one another, so they are played in the guide's order on one host. The second sample builds
 * the invoices that the host shows, and the second row puts its result in place of the server's.
 */
import { readFileSync } from "node:fs";
import { runInNewContext } from "node:vm";
import { expect, test } from "vitest";
import { Host } from "./Host.js";
import type { Json } from "./json.js";
import { NodePage } from "./NodePage.js";

const [invoicing = "", builtInvoices] = Array.from(
  readFileSync("docs/host.md", "utf8").matchAll(/```js\n(.*?)```/gs),
  ([, code]) => code,
);
/** Each holds one move of the host, and the messages that follow from it. */
const paragraphs = invoicing.split("\n\n");

async function play(host: Host, code: string): Promise<void> {
  const { subject = "", request } = host.screen ?? {};
  if (/^reply\(/m.test(code)) {
    const reply = (answer: object) => host.answer(subject, answer);
    return runInNewContext(code, { reply, shown: request.data });
  }
  if (code.includes("startInvoicing")) {
    // This paragraph runs twice: first with a ui2engine that hands the patient to the server, then
    // through host.run, where the engine gets the call.
    const ui2engine = { startInvoicing: (patient: object) => host.server.savePatient(patient) };
    runInNewContext(code, { MobileUiProvider: { singleton: { ui2engine } } });
  }
  return host.run(code);
}

test.each([
  ["the server's invoices", (built: Json) => built],
  ["the invoices that it shows", (built: Json) => runInNewContext(`${builtInvoices}; Context`, built)],
])("the host's guide brings the messages that it lists, and stores the invoice, with %s", async (_name, build) => {
  const host = await Host.open(new NodePage());
  host.meddler = async ({ subject }, properReply) => {
    const reply: Json = await properReply();
    if (subject !== "Invoice/GetInvoicesContext") return [reply];
    const { Context } = JSON.parse(reply.data);
    return [{ ...reply, data: JSON.stringify({ Context: build(Context) }) }];
  };
  for (const code of paragraphs) {
    const start = host.messages.length;
    await play(host, code);
    const sent = host.messages.slice(start).map(({ name, subject }) => `// ← ${name} ${subject}`);
    // A paragraph without arrow lines must bring no message at all.
    expect(sent, host.screen?.json).toEqual(code.match(/^\/\/ ← .*/gm) ?? []);
  }
  expect(host.page.errors).toEqual([]);
  expect(host.server.invoices).toMatchObject([{ TotalAmount: 7, TotalAmo: 4.2, TotalPatient: 2.8 }]);
});
