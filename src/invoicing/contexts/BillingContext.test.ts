/*
 * Checks how a billing context takes in the server's tables, picks prices and ceilings by date,
 * and loads the AMC conventions on demand. A fresh host double before each test records alerts and
 * server requests, which the tests answer by hand. This lets them check what happens between a
 * request, its reply and the user's click. One mock callback serves the whole file and is cleared
 * each time, so its calls can be counted.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { SpecialityCode } from "../../codes/people/professionals/SpecialityCode.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { AmoRefusingAvpFse } from "../../records/amo/accidents/AmoRefusingAvpFse.js";
import { anInvoice } from "../../records/invoices/invoices.fixture.js";
import { globals } from "../../shared.js";
import { HostDouble } from "../../shell/bridge/HostDouble.fixture.js";
import { ScreenDouble } from "../../wizard/screens/ScreenDouble.fixture.js";
import { BillingContext } from "./BillingContext.js";
import { alertsOf, answerPost, postsOf } from "./contexts.fixture.js";

let host: HostDouble;
const callback = vi.fn();
beforeEach(() => {
  host = HostDouble.install();
  callback.mockClear();
});

const { Infirmier, MasseurKine, Orthoptiste } = SpecialityCode;
const since = (year: number) => ({ ApplicationDate: `${year}-01-01T00:00:00` });

test("the server's names lead to the tables, also through a copy", () => {
  // These are the server's names, not the fields' own. The second build starts from an object that
  // already has the fields' names, and must not lose the tables.
  const received = { amoesRefusingAvpFse: [{ RegimeCode: "02" }], amcNormedTablesManager: {} };
  const copy = buildWithProperties(buildWithProperties(received, BillingContext), BillingContext);
  expect(copy.amoRefusingAvpFse).toEqual([expect.any(AmoRefusingAvpFse)]);
  expect(copy.getLoadedAmcNormedTablesManager()).not.toBeNull();
});

// For the nurse on 1 January 2024 the latest price is AMI 2024, as a price counts from its very
// first day. AMK 2024 starts on the same date and joins it despite its other speciality. A day
// earlier only AMI 2020 is in force. The expected order is latest first, the reverse of the rows
// given below.
test.each([
  [new Date(2024, 0, 1), Infirmier, ["AMK 2024", "AMI 2024"]],
  [new Date(2023, 11, 31), Infirmier, ["AMI 2020"]],
  [new Date(2024, 0, 1), Orthoptiste, []],
])("the prices of %s for speciality %i are %j", (date, speciality, expected) => {
  const allowancePrices = [
    { AllowanceCode: "AMI", SpecialityCode: Infirmier, ...since(2020) },
    { AllowanceCode: "AMI", SpecialityCode: Infirmier, ...since(2024) },
    { AllowanceCode: "AMK", SpecialityCode: MasseurKine, ...since(2024) },
  ];
  const prices = buildWithProperties({ allowancePrices }, BillingContext).getAllowancePrices(date, speciality);
  expect(prices.map((price) => `${price.AllowanceCode} ${price.ApplicationDate?.getFullYear()}`)).toEqual(expected);
});

test("an invoice gets the ceiling of its reference date, or the user hears that there is none", () => {
  const invoice = anInvoice(undefined, { pmssAmount: null });
  // Fixes the date at 1 March 2024, as months count from 0.
  vi.spyOn(invoice, "getAmcRightsReferenceDate").mockReturnValue(new Date(2024, 2, 1));
  const later = { Amount: 3925, ...since(2025) };
  buildWithProperties({ pmsses: [later] }, BillingContext).initPmssAmount(invoice, callback);
  expect(alertsOf(host)).toMatchObject([{ message: expect.stringContaining("à la date du 01/03/2024.") }]);
  // The callback gets false only once the box is closed.
  host.press("Ok");
  expect(invoice.pmssAmount).toBeNull();

  // The 2025 ceiling starts after the reference date and is passed over, which leaves 3864.
  const pmsses = [later, { Amount: 3864, ...since(2024) }];
  buildWithProperties({ pmsses }, BillingContext).initPmssAmount(invoice, callback);
  expect(invoice.pmssAmount).toBe(3864);
  expect(callback.mock.calls).toEqual([[false], [true]]);
});

test("the conventions are loaded once, and again after the user has seen their list", () => {
  const screens = ScreenDouble.install();
  const context = new BillingContext();
  // Without a callback this only looks, and sends no request.
  expect(context.getAmcNormedTablesManager()).toBeNull();
  context.getAmcNormedTablesManager(() => {});
  answerPost(host, { Data: { conventions: [{ Id: "RO" }] } });
  context.showAmcConventionsList(callback);
  // A single request: the list used the tables that were already held.
  expect(postsOf(host)).toMatchObject([{ url: "Invoice/GetAmcNormedTablesManager" }]);
  expect(screens.peekModel()).toMatchObject([{ Id: "RO" }]);
  expect(callback).not.toHaveBeenCalled();
  screens.answer();
  expect(callback).toHaveBeenCalledOnce();
  // Leaving the list dropped the tables, so the next call with a callback loads them again.
  expect(context.getLoadedAmcNormedTablesManager()).toBeNull();
});

// Undefined makes the host answer "KO", while the other reply succeeds but holds no data. In both
// cases the caller goes on although nobody has closed the alert.
test.each([undefined, { Data: null }])("after the reply %j the list is skipped, and the caller goes on", (reply) => {
  const screens = ScreenDouble.install();
  new BillingContext().showAmcConventionsList(callback);
  answerPost(host, reply);
  expect(alertsOf(host)).toHaveLength(1);
  expect(screens.opened).toEqual([]);
  expect(callback).toHaveBeenCalledOnce();
});

test("the invoicing goes on before the user has read that they are missing: no wait popup comes back after it", () => {
  // Inherits the other settings and overrides one, without changing the shared configuration.
  vi.stubGlobal("KelmConfig", Object.assign(Object.create(globals.KelmConfig), { isInHtml: true }));
  globals.TheWaitPopupManager.openPopup();
  new BillingContext().getAmcNormedTablesManager(callback);
  answerPost(host);
  // Checked before Ok is pressed: the caller doesn't wait for the user.
  expect(callback.mock.calls).toEqual([[false, null]]);
  host.press("Ok");
  expect(globals.TheWaitPopupManager.isOpen()).toBe(false);
});
