import { expect, test } from "vitest";
import { eShowInvoiceMode, eShowInvoiceModeHelper } from "./eShowInvoiceMode.js";

test.each([
  [eShowInvoiceMode.HadSsiadInvoice, false, null, "Facture HAD / SSIAD"],
  [eShowInvoiceMode.HorsNomenclatureInvoice, true, null, "Vos factures Hors Nomenclature"],
  [eShowInvoiceMode.TrackingInvoice, false, "12", "Suivi du paiement de la facture n° 12"],
  [eShowInvoiceMode.UnclosedRsp, true, "12", "RSP non-rapproché de vos factures"],
  [eShowInvoiceMode.UnclosedRsp, false, null, "RSP non-rapproché "],
])("the title of screen %i, several invoices %j, number %j", (mode, several, invoiceNumber, title) => {
  expect(eShowInvoiceModeHelper.toShowInvoiceTitle(mode, several, invoiceNumber)).toBe(title);
});
