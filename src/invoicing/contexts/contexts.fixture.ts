import { toObservable } from "../../foundation/model/Observable.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import type { Alert, HostDouble } from "../../shell/bridge/HostDouble.fixture.js";
import { BillingContext } from "./BillingContext.js";
import { InvoicingInvoiceContext } from "./invoicingRun/InvoicingInvoiceContext.js";

/** The context of a run over these invoices. It holds observable copies of them: read them with `getInvoices`. */
export function aContextOf(invoices: Invoice[], billingContext = new BillingContext()): InvoicingInvoiceContext {
  const context = new InvoicingInvoiceContext();
  context.setBillingContext(billingContext);
  context.getInvoices().push(...toObservable(invoices));
  return context;
}

/** The host's alerts without the paragraph around each message. */
export const alertsOf = (host: HostDouble): Alert[] =>
  host.alerts().map((alert) => ({ ...alert, message: alert.message.replace(/^<p>|<\/p>$/g, "") }));

/** The server requests that the host was asked to send. Without data, `reply` answers "KO". */
export const postsOf = (host: HostDouble) =>
  host.sentTo("PerformPost").map(({ request, reply }) => ({
    ...(request as { url: string; params: Record<string, unknown> }),
    reply: (data?: object) => reply(data ? { status: "OK", data: JSON.stringify(data) } : { status: "KO" }),
  }));

/** Answers the newest server request. */
export const answerPost = (host: HostDouble, data?: object): void => postsOf(host).at(-1)?.reply(data);
