/*
 * Checks how forcing letters add up on an invoice, which pairs are merged or refused, what remains
 * once the AMC letters are removed, and that the STS buffer follows each change.
 */
import { expect, it } from "vitest";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { anInvoice, answerAsSts, aVisit, priced } from "../invoices.fixture.js";
import type { Invoice } from "./Invoice.js";

/**
 * Enters the letters one by one, as their order matters; "_" stands for the empty text that clears
 * the indicator. A stored code is set without its pair.
 */
function forced(letters: string, stored = ""): Invoice {
  const invoice = anInvoice(aVisit(), { AmoForcingCode: stored });
  for (const letter of letters) invoice.setAmoForcing_1(letter === "_" ? "" : letter);
  return invoice;
}

// In MDW, M and D merge into O, then O pairs with W and is sent as O again. A further D changes
// nothing, as O already contains it.
it.each([
  ["MD", "O", "DM"],
  ["MDM", "O", "DM"],
  ["MDW", "O", "OW"],
  ["MDWD", "O", "OW"],
  ["ZT", "T", "TZ"],
  ["AY", "Y", "Y"],
  ["YA", "Y", "Y"],
  ["Y_", "", ""],
])("the letters %s are sent as %j", (letters, code, pair) => {
  expect(forced(letters)).toMatchObject({ AmoForcingCode: code, amoForcingCodes: pair });
});

it("refuses a merged letter, and a pair that can't be sent", () => {
  expect(() => forced("O")).toThrow(InvalidEnumException);
  expect(() => forced("WT")).toThrow("Le code de forçage AMO de niveau facture T+W n'est pas supporté.");
});

// A stored O has no pair beside it, so it is expanded to D and M; D is dropped and M is entered
// again.
it.each([
  ["DS", "", "S"],
  ["N", "", ""],
  ["MW", "", "M"],
  ["TZ", "", "T"],
  ["Y", "", "Y"],
  ["MDW", "", "M"],
  ["", "O", "M"],
  ["", "R", "R"],
])("without the AMC letters, %j on a stored %j leaves %j", (letters, stored, expected) => {
  const invoice = forced(letters, stored);
  invoice.setAmcForcing_2("D");
  invoice.removeInvoiceLevelAmcDomainForcingIndicators();
  expect([invoice.AmoForcingCode, invoice.AmcForcingCode]).toEqual([expected, ""]);
  expect(invoice.getForcingInfos()).not.toContain("AMC");
});

// The buffer is obtained before the letters change, so the setters themselves must update its
// group. Clearing both indicators must drop the group from what is sent.
it("keeps group 1440 of the STS buffer in step", () => {
  const invoice = priced(anInvoice());
  const buffer = answerAsSts(invoice);
  invoice.setAmoForcing_1("Y");
  invoice.setAmcForcing_2("D");
  expect(buffer.G1440).toMatchObject({ P01: "Y", P02: "D" });
  expect(invoice.getForcingInfos()).toBe("AMO : Code Y = Tiers-payant AMO / AMC : Code D = Période de droits AMC");
  invoice.setAmoForcing_1("");
  invoice.setAmcForcing_2("");
  expect(asSent(buffer)).not.toHaveProperty("G1440");
});
