/*
 * Serves dist/ locally, opens its test page and runs one scenario there, named by the first
 * argument or else examples/ordinaryWeek.js. The page reports steps through printStep and hands
 * back invoices as plain data, which invoiceTable lays out. The run races against page errors, two
 * console messages and a time limit. Browser and server are closed whichever way it ends.
 */
import type { Page } from "playwright-core";
import type { Invoice } from "../src/records/invoices/invoice/Invoice.js";
import { launchBrowser } from "./browser.js";
import { invoiceTable, type PrintedInvoice } from "./invoiceTable.js";
import { addressOf, serve } from "./serve.js";

/** What a scenario script defines in the page. */
declare function playScenario(onStep: (name: string) => void): Promise<Invoice[]>;
declare function printStep(name: string): void;

const patienceInSeconds = 60;

/**
 * Replaced in a single pass, so "&amp;lt;" becomes "&lt;" and not "<". An entity that isn't listed
 * stays as it is.
 */
const entities: Record<string, string> = { "&lt;": "<", "&gt;": ">", "&quot;": '"', "&nbsp;": " ", "&amp;": "&" };

/** An alert's message is markup. */
const plainText = (markup: string) =>
  markup
    .replace(/<(br|li)\b[^>]*>/g, "\n")
    .replace(/<\/?[a-z][^>]*>/g, "")
    .replace(/&\w+;/g, (entity) => entities[entity] ?? entity)
    .trim();

/** A run that waits for an answer which the scenario lacks would never end by itself. The simulation's log tells. */
const failureOf = (page: Page) =>
  new Promise<never>((_, fail) => {
    page.on("pageerror", ({ message }) => fail(new Error(plainText(message))));
    page.on("console", (line) => {
      const text = line.text();
      if (text.startsWith("Unanswered: ")) fail(new Error(plainText(text)));
      if (text === "Process stopped") fail(new Error("The last step has refused what the scenario entered."));
    });
    const stalled = () => fail(new Error(`The run hasn't ended after ${patienceInSeconds} seconds.`));
    // Without unref, the pending timer would keep the process alive after a run that ended early.
    setTimeout(stalled, patienceInSeconds * 1000).unref();
  });

/**
 * The callback runs in the page, where the invoices still have their methods; only its plain
 * result crosses over. Dates are therefore formatted in the page's time zone, set to Europe/Paris
 * below.
 */
const savedInvoices = (page: Page): Promise<PrintedInvoice[]> =>
  page.evaluate(async () =>
    (await playScenario(printStep)).map((invoice) => ({
      title: `Invoice ${invoice.InvoiceNumber} for ${invoice.Patient?.getFullName()}, in euros`,
      TotalAmo: invoice.TotalAmo,
      TotalAmc: invoice.TotalAmc,
      TotalPatient: invoice.TotalPatient,
      TotalAmount: invoice.TotalAmount,
      lines: invoice.InvoiceItems.map((line) => ({
        date: line.RdvDate.toLocaleDateString("en-GB", { weekday: "short", day: "2-digit", month: "2-digit" }),
        act: [line.ngapName, line.toCotationDescription()].filter(Boolean).join(": "),
        coefficient: line.isSecondaryAllowance() ? 0 : line.InvoiceCoefficient,
        ReimbursableBasis: line.ReimbursableBasis,
        TotalAmo: line.TotalAmo,
        TotalAmc: line.TotalAmc,
        TotalPatient: line.TotalPatient,
        TotalAmount: line.TotalAmount,
      })),
    })),
  );

/** Plays a scenario script on the built package, and prints its steps and the invoices that it saved. */
async function play(page: Page, script: string): Promise<void> {
  // Must exist before savedInvoices passes it to the scenario as a page global.
  await page.exposeFunction("printStep", (name: string) => console.log(`> ${name}`));
  await page.addScriptTag({ path: script });
  const invoices = await savedInvoices(page);
  if (!invoices.length) throw new Error("No invoice was saved.");
  for (const invoice of invoices) console.log(`\n${invoiceTable(invoice)}`);
}

const browser = await launchBrowser();
const server = await serve("dist");
try {
  const page = await browser.newPage({ timezoneId: "Europe/Paris" });
  await page.goto(`${addressOf(server)}bridge/mob.index.html`);
  await Promise.race([play(page, process.argv[2] ?? "examples/ordinaryWeek.js"), failureOf(page)]);
} catch (error) {
  console.error(`The scenario failed: ${error instanceof Error ? error.message : error}`);
  // Calling process.exit here would skip the closing in the finally block.
  process.exitCode = 1;
} finally {
  await browser.close();
  server.close();
}
