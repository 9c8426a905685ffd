/*
 * Runs four invoices through the support checker and expects it to stop at the third, the first
 * with a faulty complementary. Both kinds of refusal are covered: a complementary AME, and data
 * that contradict the AMO service.
 */
import { expect, it, vi } from "vitest";
import { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { Mutnum } from "../../../codes/amc/Mutnum.js";
import { amoService, attestationSupport, rightsOfYear } from "../../../records/amc/amcSupports.fixture.js";
import { practiceWithTables, singleSupport } from "../conventions/conventions.fixture.js";
import { InvoiceAmcSupportChecker } from "./InvoiceAmcSupportChecker.js";

/**
 * An AME complementary beside a CMU service of the mandatory insurer, each with its own data, so
 * that only their combination is inconsistent.
 */
const ameBesideCmu = () =>
  attestationSupport(
    { mutnum: Mutnum.Ame, CmuOrAmeType: CmuOrAmeType.AmeB, ...rightsOfYear(2024) },
    amoService(BeneficiaryAmoServiceCode.CmuOperatedByAmo),
  );

it.each([
  ["Facturation d'AME complémentaire interdite", () => singleSupport({ CmuOrAmeType: CmuOrAmeType.AmeC })],
  ["Données de la complémentaire incohérentes", ameBesideCmu],
])("stops at the first faulty complementary and names its invoice: %s", (title, faulty) => {
  const { invoiceWith, host, alerts } = practiceWithTables();
  // The fourth is faulty too: a second alert would show that the run had gone on after the
  // failure.
  const supports = [null, singleSupport(), faulty(), faulty()];
  const callback = vi.fn();
  new InvoiceAmcSupportChecker().processInvoices(
    supports.map((support, i) => invoiceWith(support, { InvoiceNumber: i + 1, AmoSupport: support?.getAmoSupport() })),
    callback,
  );
  host.press("Ok");
  const message = expect.stringMatching(
    /(<br ?\/?>){2}Le problème est survenu <strong>sur la facture n° 3<\/strong>\.<\/p>$/,
  );
  expect([alerts(), callback.mock.calls]).toMatchObject([[{ title, message }], [[false]]]);
});
