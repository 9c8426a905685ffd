import { readFileSync } from "node:fs";
import { runInNewContext } from "node:vm";
import { expect, test } from "vitest";
import { Host } from "./Host.js";
import { NodePage } from "./NodePage.js";

/** Each holds one move of the host, and the messages that follow from it. */
const paragraphs = readFileSync("docs/host.md", "utf8").split("```js\n")[1]?.split("```")[0]?.split("\n\n") ?? [];

async function play(host: Host, code: string): Promise<void> {
  const { subject = "", request } = host.screen ?? {};
  if (/^reply\(/m.test(code)) {
    const reply = (answer: object) => host.answer(subject, answer);
    return runInNewContext(code, { reply, shown: request.data });
  }
  if (code.includes("startInvoicing")) {
    const ui2engine = { startInvoicing: (patient: object) => host.server.savePatient(patient) };
    runInNewContext(code, { MobileUiProvider: { singleton: { ui2engine } } });
  }
  return host.run(code);
}

test("the invoicing of the host's guide brings the messages that it lists, and stores the invoice", async () => {
  const host = await Host.open(new NodePage());
  for (const code of paragraphs) {
    const start = host.messages.length;
    await play(host, code);
    const sent = host.messages.slice(start).map(({ name, subject }) => `// ← ${name} ${subject}`);
    expect(sent, host.screen?.json).toEqual(code.match(/^\/\/ ← .*/gm) ?? []);
  }
  expect(host.page.errors).toEqual([]);
  expect(host.server.invoices).toMatchObject([{ TotalAmount: 7, TotalAmo: 4.2, TotalPatient: 2.8 }]);
});
