/*
 * Checks how `setFinalSecureType` turns a secured invoice into the type it is really sent with.
 * Each row varies the holder's card and substitute mode, who gave the care, who signs, or the type
 * chosen for the run. The result is read from `realSecureType`.
 */
import { expect, it } from "vitest";
import { eExecutePracticeMode } from "../../../codes/people/substitutes/eExecutePracticeMode.js";
import { eSubstituteInvoiceMode } from "../../../codes/people/substitutes/eSubstituteInvoiceMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { aLine, anInvoice } from "../../../records/invoices/invoices.fixture.js";
import { aNurse } from "../../../records/people/people.fixture.js";
import type { Hp } from "../../../records/people/professionals/Hp.js";
import { HpExecute } from "../../../records/people/professionals/HpExecute.js";
import { setFinalSecureType } from "./finalisation.js";

const { Paper, SV_Degraded, SV_Vitale, None } = SecureType;
const degrades = { SubstituteInvoiceMode: eSubstituteInvoiceMode.Degraded };
/**
 * A substitute who signs with a card of their own, so the holder's degraded mode has no say.
 */
const withOwnCard = { Id: "other", SmartcardRead: true, ExecutePracticeMode: eExecutePracticeMode.SubstituteWithCPS };

// The same degraded mode gives `SV_Vitale` when the holder gave the care and `SV_Degraded` when a
// substitute did. In the second row a chosen type of `None` counts as no choice.
it.each<[string, Partial<Hp>, "holder" | "substitute", Partial<Invoice>, SecureType]>([
  ["no card was read", { SmartcardRead: false }, "holder", {}, Paper],
  ["the holder gave the care", degrades, "holder", { invoicingSecureType: None }, SV_Vitale],
  ["the holder degrades a substitute's", degrades, "substitute", {}, SV_Degraded],
  ["or wants them on paper", { SubstituteInvoiceMode: eSubstituteInvoiceMode.Paper }, "substitute", {}, Paper],
  ["or secures them", { SubstituteInvoiceMode: eSubstituteInvoiceMode.Secured }, "substitute", {}, SV_Vitale],
  ["the holder is a health centre", { ...degrades, InvoicingNumber: "340000009" }, "substitute", {}, SV_Vitale],
  ["the substitute signs", degrades, "substitute", { SignatoryHp: aNurse(withOwnCard) }, SV_Vitale],
  ["the run was started without the patient's card", {}, "holder", { invoicingSecureType: SV_Degraded }, SV_Degraded],
])("the final type of a secured invoice when %s", (_name, holder, carer, values, expected) => {
  // The carer is a substitute when this id differs from the holder's.
  const pair = Object.assign(new HpExecute(), { HolderHpId: "holder", PhysicalHpId: carer });
  const Hp = aNurse({ SmartcardRead: true, ...holder });
  const invoice = anInvoice([aLine({ HpExecute: pair })], { Hp, ...values });
  setFinalSecureType(invoice);
  expect(invoice.realSecureType).toBe(expected);
  // The entered type must survive, as the change goes to the real type alone.
  expect(invoice.SecureType).toBe(SV_Vitale);
});
