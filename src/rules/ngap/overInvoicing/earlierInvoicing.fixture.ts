import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { openPhasePractice } from "../../amo/phase/amoPhase.fixture.js";
import { asStored } from "../driver.fixture.js";

/** The AMO phase over new care, beside what earlier invoicings have stored. */
export function openInvoicedPractice(...options: Parameters<typeof openPhasePractice>) {
  const practice = openPhasePractice(...options);
  const build = async (...care: Parameters<typeof practice.prescribe>) =>
    practice.invoice(await practice.prescribe(...care));
  type Built = Awaited<ReturnType<typeof build>>;

  /** Priced, and saved on 10/03/2021 as number 7. */
  async function store(...care: Parameters<typeof build>): Promise<Invoice> {
    const built = await build(...care);
    await practice.runPhase(built);
    return Object.assign(asStored(built.invoice), { InvoiceNumber: 7, InvoiceDate: new Date(2021, 2, 10) });
  }

  function runBeside(built: Built, ...stored: Invoice[]) {
    built.invoices.push(...stored);
    return practice.runPhase(built);
  }

  const titles = () => practice.alerts().map(({ title }) => title);

  /** Of the last box, with "(?)" for a tooltip. */
  const messageLines = () =>
    practice
      .alert()
      .message.replace(/<\/?p>/g, "")
      .replace(/<i class.*<\/span>/, "(?)")
      .split("<br />");

  return { ...practice, build, store, runBeside, titles, messageLines };
}
