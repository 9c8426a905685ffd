/*
 * Checks the questions that hold an invoicing back until the price location and the TPi ACS flow
 * are set, and then the form's own validation. Each test starts from a new practice, presses
 * buttons on its fake host and answers the requests by hand, so a step such as a failure or a late
 * reply can be observed before the next one. The order of presses and replies matters: a reply
 * goes to the latest request. The callback's calls are compared as a whole list, which also
 * catches an answer given twice.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { Mutnum } from "../../codes/amc/Mutnum.js";
import { ResultStatus } from "../../foundation/requests/ResultStatus.js";
import type { ModelInputsValidationResult } from "../../services/popups/ModelInputsValidationResult.js";
import { pushAndOpenWaitPopup } from "../../services/popups/WaitPopupMessageStackManager.js";
import { globals } from "../../shared.js";
import { patientSupport, rightsOfYear } from "../amc/amcSupports.fixture.js";
import { aCoveredInvoice } from "../invoices/invoices.fixture.js";
import { InvoicingParameter } from "./InvoicingParameter.js";
import { PopupDouble } from "./PopupDouble.fixture.js";
import { newPractice, type Practice, verdict } from "./settings.fixture.js";

let practice: Practice;
const done = vi.fn();
const settings = (values: object) => Object.assign(new InvoicingParameter(), values);

beforeEach(() => {
  practice = newPractice();
  // Resetting also drops the implementation that one test gives to this shared mock; clearing its
  // calls alone would let it leak into the next test.
  done.mockReset();
});

describe("the price location", () => {
  test("is asked again after a failed save, and is the server's record after a success", () => {
    const { config, host, request, alert, alerts } = practice;
    // A fresh record has the location 0, which counts as not set, so the check has to ask.
    config.invoicingParams = new InvoicingParameter();
    InvoicingParameter.checkAllowanceLocationPriceSettingDone(done);
    expect(alert()).toMatchObject({
      title: "Quels tarifs ?",
      buttonsText: ["Tarifs de la Métropole", "Tarifs des DOM-TOM", "Annuler"],
    });

    host.press("Tarifs des DOM-TOM");
    expect(request()).toMatchObject({
      url: "Parameter/SaveInvoicingParameter",
      params: { _parameter: { AllowancePriceLocation: 2 } },
    });
    request().fail(500, "Panne");
    // The refused choice is already taken back while the error is still on screen: 0 again, not 2.
    expect(config.invoicingParams.AllowancePriceLocation).toBe(0);
    host.press("Ok");
    // Closing the error runs the whole check again, hence the same question a second time and
    // still no answer to the caller.
    expect(alerts().filter(({ title }) => title === "Quels tarifs ?")).toHaveLength(2);
    expect(done).not.toHaveBeenCalled();

    // A success replaces the configuration's record by the server's item instead of merging into
    // it, so a reference taken earlier no longer points at the current settings.
    const former = config.invoicingParams;
    host.press("Tarifs des DOM-TOM");
    request().reply({ Item: { Id: "I", TimeStampDatas: "v2", AllowancePriceLocation: 2 } });
    expect(config.invoicingParams).not.toBe(former);
    expect(config.invoicingParams).toBeInstanceOf(InvoicingParameter);
    expect(config.invoicingParams).toMatchObject({ TimeStampDatas: "v2", AllowancePriceLocation: 2 });
    expect(done.mock.calls).toEqual([[true]]);
  });

  test("is saved on the settings that somebody else has saved meanwhile, once the former ones were refused", () => {
    const { config, host, request } = practice;
    config.invoicingParams = settings({ Id: "I", TimeStampDatas: "v1" });
    InvoicingParameter.checkAllowanceLocationPriceSettingDone(done, true);
    host.press("Tarifs de la Métropole");
    // The refusal says that the stored record is newer. Closing its message triggers a reload,
    // which brings the stamp v2 but still the location 0, so the question comes back and the
    // second choice is sent with v2.
    request().reply({ Status: ResultStatus.ConcurrencyAccessUpdated });
    host.press("Ok");
    request().reply({ Data: { Id: "I", TimeStampDatas: "v2", AllowancePriceLocation: 0 } });
    host.press("Tarifs de la Métropole");
    expect(request().params).toMatchObject({ _parameter: { TimeStampDatas: "v2", AllowancePriceLocation: 1 } });
  });

  test("is kept without a former record and without an item in the reply", () => {
    // A mandatory answer removes the cancel button, and the given title and text replace the
    // default ones.
    InvoicingParameter.checkAllowanceLocationPriceSettingDone(done, true, "Titre", "Texte");
    expect(practice.alert()).toMatchObject({ title: "Titre", message: "<p>Texte</p>" });
    expect(practice.alert().buttonsText).not.toContain("Annuler");
    practice.host.press("Tarifs de la Métropole");
    // With no item in the reply, the record that was created for the save and already holds the
    // chosen location is kept, so the next check answers true.
    practice.request().reply({});
    expect(InvoicingParameter.checkAllowanceLocationPriceSettingDone()).toBe(true);
    expect(done.mock.calls).toEqual([[true]]);
  });

  test("can be tested without a question, and the question cancelled", () => {
    // Without a callback the check returns its answer and shows nothing.
    expect(InvoicingParameter.checkAllowanceLocationPriceSettingDone()).toBe(false);
    expect(practice.alerts()).toEqual([]);
    InvoicingParameter.checkAllowanceLocationPriceSettingDone(done);
    // Cancelling answers false and sends no request.
    practice.host.press("Annuler");
    expect(done.mock.calls).toEqual([[false]]);
    expect(practice.server.sent).toEqual([]);
  });
});

describe("the TPi ACS flow", () => {
  function check(isOpened: boolean) {
    // Rights of 2024 are open for the covered invoice, those of 2020 aren't.
    const AmcSupport = patientSupport({ mutnum: Mutnum.AcsTpiA, ...rightsOfYear(isOpened ? 2024 : 2020) });
    InvoicingParameter.checkAcsTpiFlowTypeSettingDone(aCoveredInvoice({ AmcSupport }), done);
  }

  // Either reason is enough to go on: with closed rights the flow 0 doesn't matter, and with open
  // rights the flow 1 is already a setting.
  test.each([
    [false, 0],
    [true, 1],
  ])("isn't asked for with open rights %s and the flow %i", (isOpened, AcsTpiFlow) => {
    practice.config.invoicingParams = settings({ AcsTpiFlow });
    check(isOpened);
    expect(done.mock.calls).toEqual([[true]]);
    expect(practice.alerts()).toEqual([]);
  });

  test("is asked for until the user stops, which leaves the wait popup closed", () => {
    globals.TheWaitPopupManager.openPopup();
    check(true);
    practice.host.press("Accéder au réglage");
    // No popup double is installed here, so the settings page is replaced by a message that can
    // only be cancelled. Giving up the edit leads back to the question, not to an answer.
    practice.host.press("Annuler");
    expect(practice.alert().title).toBe("Réglage du dispositif du TPi ACS requis");
    practice.host.press("Arrêter");
    expect(done.mock.calls).toEqual([[false]]);
    expect(globals.TheWaitPopupManager.isOpen()).toBe(false);
  });

  test("lets the invoicing go on under its wait popup once it is saved", () => {
    const popups = PopupDouble.install();
    globals.TheWaitPopupManager.openPopup();
    check(true);
    // The wait popup has to make way while the question is on screen; it is open again at the end,
    // once the check has answered true.
    expect(globals.TheWaitPopupManager.isOpen()).toBe(false);
    practice.host.press("Accéder au réglage");
    popups.save({ AcsTpiFlow: 1 });
    practice.request().reply({ Item: { AcsTpiFlow: 1 } });
    expect(done.mock.calls).toEqual([[true]]);
    expect(InvoicingParameter.isAcsTpiFlowByCoordinatedPayment()).toBe(true);
    expect(InvoicingParameter.isAcsTpiFlowBySvStandard()).toBe(false);
    expect(globals.TheWaitPopupManager.isOpen()).toBe(true);
  });

  test("can be saved by a page whose requests share the wait popup", () => {
    const popups = PopupDouble.install();
    const isWaiting = () => globals.TheWaitPopupManager.isOpen();
    // onSaved returns whether the wait popup is open at the moment it is called, which the test
    // reads back later.
    const [onInvoiced, onSaved] = [vi.fn(), vi.fn(isWaiting)];
    pushAndOpenWaitPopup("Facturation...", onInvoiced, (close) => {
      // The answer of the check ends the outer wait, so onInvoiced receives the same true.
      done.mockImplementation(close);
      check(true);
    });
    practice.host.press("Accéder au réglage");
    // A request of the settings page ends while the invoicing is still waiting beneath. Its end
    // must not bring the invoicing's wait popup back over the page that the user is editing, hence
    // the false below.
    pushAndOpenWaitPopup("Enregistrement...", onSaved, (close) => close());
    expect(onSaved).toHaveLastReturnedWith(false);
    popups.save({ AcsTpiFlow: 1 });
    practice.request().reply({ Item: { AcsTpiFlow: 1 } });
    expect([onInvoiced.mock.calls, isWaiting()]).toEqual([[[true]], false]);
  });
});

describe("the form", () => {
  // One problem is reported at a time, the flow before the location: 0 and 0 names the flow alone.
  // A missing value counts as 0.
  test.each([
    [0, 0, "AcsTpiFlow: Type de TPi ACS requis"],
    [undefined, 1, "AcsTpiFlow: Type de TPi ACS requis"],
    [1, 0, "AllowancePriceLocation: Tarifs à appliquer requis"],
    [1, null, "AllowancePriceLocation: Tarifs à appliquer requis"],
    [2, 1, "valid"],
  ])("with the flow %s and the location %s", (AcsTpiFlow, AllowancePriceLocation, expected) => {
    expect(verdict(settings({ AcsTpiFlow, AllowancePriceLocation }))).toBe(expected);
  });

  test.each([
    ["Oui", true],
    ["Non", false],
  ])("asks before only done acts are invoiced: %s", (button, success) => {
    const results: ModelInputsValidationResult[] = [];
    // The callback runs twice. The first result fails and carries the question, which appears
    // because the callback shows it; the second one comes with the answer.
    settings({ AcsTpiFlow: 1, AllowancePriceLocation: 1, InvoiceOnlyDoneRdv: true }).validateInputs((result) => {
      results.push(result);
      if (!result.success) result.showInvalidMsgBox();
    });
    expect(practice.alert().message).toContain(`facturé par ${practice.config.softwareName}`);
    practice.host.press(button);
    // "Non" gives a failure without a message, so nothing more is shown after the refusal.
    expect(results).toMatchObject([{ success: false }, { success, invalidMsgBoxInfo: null }]);
  });
});
