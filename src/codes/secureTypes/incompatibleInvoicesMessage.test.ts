/*
 * Checks the text of the box about incompatible invoices and what closing it reports. The popup
 * managers and the engine are stubs, so showFor can catch the context given to openPopup and
 * return its message cut into lines. Each test varies only the list of allowed acts.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { stubEngine } from "../../../test/stubEngine.fixture.js";
import { closeNothing } from "../../foundation/messages/clickHandlers.js";
import { SecureType } from "./SecureType.js";
import { SecureTypeHelper } from "./SecureTypeHelper.js";

const openPopup = vi.fn();
// The mock is shared by the tests. Without the reset, lastCall could still hold the context of an
// earlier test.
beforeEach(() => {
  openPopup.mockReset();
  vi.stubGlobal("TheConfirmPopupManager", { openPopup });
  vi.stubGlobal("TheWaitPopupManager", { isOpen: () => false });
});

/**
 * Months count from zero in Date, so month 1 is February and the period reads 03/02/20 to
 * 09/02/20.
 */
const invoice = (type: SecureType, prescriber: string) => ({
  SecureType: type,
  Patient: { getFullName: () => "Ada BERNARD" },
  PeriodBegin: new Date(2020, 1, 3, 8, 30),
  PeriodEnd: new Date(2020, 1, 9, 18, 0),
  getPrescriptionDateText: () => "01/02/2020",
  getPrescriberFullName: () => prescriber,
});

function showFor(allowedActs: string[]) {
  const SpecificRules = { getInvoicableWithHadSsiadPrescriptionNgapNames: () => allowedActs };
  stubEngine({ NgapEngine: { SpecificRules } });
  const callback = vi.fn();
  const { SV_Vitale, HadSsiad, Paper } = SecureType;
  // The HAD/SSIAD invoice stands between the two others, so the expected lines prove that the
  // message regroups them and keeps Dr A before Dr C.
  SecureTypeHelper.showInvalideTypeSecureCombinaisonMessage(
    [invoice(SV_Vitale, "Dr A"), invoice(HadSsiad, "Dr B"), invoice(Paper, "Dr C")],
    callback,
  );
  const context = openPopup.mock.lastCall?.[0];
  // The message begins with a break, which is why the tests read from index 1. Non-breaking spaces
  // become plain ones to keep the expected lines readable.
  return { callback, context, lines: context.message.replaceAll("&nbsp;", " ").split("<br/>") };
}

test("the message sets the HAD/SSIAD invoices apart from the others", () => {
  const { lines } = showFor(["Pansement", "Injection"]);
  const period = "pour les soins du 03/02/20 à 08:30 au 09/02/20 à 18:00";
  expect(lines.slice(1, 10)).toEqual([
    "Les factures pour le patient <strong>Ada BERNARD</strong> ne peuvent pas être établies sur la période facturée, il existe 3 factures ayant des modes de facturations incompatibles :",
    "",
    "1 facture en mode HAD-SSIAD :",
    `      - Facture du 01/02/2020 prescrite par Dr B ${period} (<strong>HAD / SSIAD</strong>)`,
    "",
    "2 factures hors mode HAD-SSIAD :",
    `      - Facture du 01/02/2020 prescrite par Dr A ${period} (<strong>CPS+Vitale</strong>)`,
    `      - Facture du 01/02/2020 prescrite par Dr C ${period} (<strong>Papier</strong>)`,
    "",
  ]);
  expect(lines[10]).toContain("hors HAD-SSIAD (hormis celles contenant uniquement des actes Pansement, Injection) sur");
});

test("without an allowed act there is no exception, and closing the box stops the invoicing", () => {
  const { lines, context, callback } = showFor([]);
  expect(lines[10]).toContain("des prescriptions hors HAD-SSIAD sur une même période");
  expect(callback).not.toHaveBeenCalled();
  // Plays the click on OK. Until then the callback must not have run.
  context.onOk(closeNothing);
  expect(callback.mock.calls).toEqual([[false]]);
});
