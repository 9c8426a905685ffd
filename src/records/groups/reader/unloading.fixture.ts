import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import { aLine, anInvoice, priced } from "../../invoices/invoices.fixture.js";
import { Group72 } from "./Group72.js";
import { TraduireFSEContent } from "./TraduireFSEContent.js";

type Json = Record<string, unknown>;

/** The translation of the FSE of an AMI 4, with some groups replaced. The services write null for a missing group. */
export function aTranslation(changes: Json = {}, invoice: Invoice = priced(anInvoice([aLine()]))): TraduireFSEContent {
  const groups = { G6: { P01: "CRL  " }, G1213: null, G1512: null, ...asSent(invoice.toFsvGroups()), ...changes };
  return buildWithProperties(groups, TraduireFSEContent);
}

export const anUnloadedFse = (values: Partial<Group72> = {}): Group72 =>
  Object.assign(new Group72(), { P01: "B2", P02: "", P04: "756123451", P05: "01", P06: "751", P07: "0001" }, values);
