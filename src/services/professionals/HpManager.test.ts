/*
 * Exercises the requests about professionals, the check of an invoicing number and the reading of
 * a card, through the functions that HpManager gathers. A fresh practice double records requests
 * and alerts, and a test replies to them or presses a button itself, so it can look at the state
 * in between. That is how the tests show that a callback waits until an error box is closed. Card
 * tests put a card into a stubbed reader with insertCps before they read.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { stubEngine } from "../../../test/stubEngine.fixture.js";
import { HpSmartcardType } from "../../codes/people/professionals/HpSmartcardType.js";
import { eExecutePracticeMode } from "../../codes/people/substitutes/eExecutePracticeMode.js";
import { eCndaMode } from "../../codes/runtime/eCndaMode.js";
import { closeNothing } from "../../foundation/messages/clickHandlers.js";
import { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import { aNurse } from "../../records/people/people.fixture.js";
import { Hp } from "../../records/people/professionals/Hp.js";
import { HpExecute } from "../../records/people/professionals/HpExecute.js";
import { PopupDouble } from "../../records/settings/PopupDouble.fixture.js";
import { newPractice, type Practice } from "../../records/settings/settings.fixture.js";
import { engine } from "../../shared.js";
import { insertCps } from "./cps.fixture.js";
import * as HpManager from "./HpManager.js";
import type { HpSmartcardContextPageContext } from "./HpSmartcardContextPageContext.js";

let p: Practice;
const done = vi.fn();
beforeEach(() => {
  p = newPractice();
  // The mock is shared by the whole file, so calls left by one test would count in the next.
  done.mockReset();
  vi.stubGlobal("tracer", { log: vi.fn(), error: vi.fn() });
});

describe("requests", () => {
  test("lists come typed, and a failure as a box that isn't shown", () => {
    HpManager.getAllHp(null, null, done);
    // Flags given as null are sent as false.
    expect(p.request()).toMatchObject({ url: "Hp/GetAllHp", params: { _withInactif: false, _withSmartcard: false } });
    p.request().reply({ Data: [{ Id: "a" }] });
    HpManager.getAllHpExecute(true, done);
    expect([p.request().url, p.request().params]).toEqual(["Hp/GetAllHpExecute", { _withInactif: true }]);
    p.request().reply({ Data: [{ Id: "b" }] });
    HpManager.getHps(["a"], true, done);
    p.request().fail(500, "Panne");
    // The callback takes the failure first and the data second, and one of them is null. The box
    // is handed over for the caller to show, hence no alert.
    expect(done.mock.calls).toEqual([
      [null, [expect.any(Hp)]],
      [null, [expect.any(HpExecute)]],
      [expect.any(MessageBoxInfo), null],
    ]);
    expect(p.alerts()).toEqual([]);
  });

  test.each([
    [false, null],
    [true, "Récupération des informations des infirmiers..."],
    ["Patience", "Patience"],
  ])("getHps with %s waits with %s", (wait, text) => {
    // The wait argument comes before the callback; the test above leaves it out and passes the
    // callback in its place.
    HpManager.getHps(["a"], false, wait, done);
    expect(p.request().request.waitPopupMessage).toBe(text);
    p.request().reply({ Data: [] });
    expect(done).toHaveBeenCalledWith(null, []);
  });

  test("a saved record takes back its identity, and a reply without it is a failure", () => {
    const hp = new Hp();
    const onError = vi.fn();
    HpManager.saveHpInDB(hp, done, onError);
    p.request().reply({ Item: { Id: "hp-9", TimeStampDatas: "v1" } });
    HpManager.saveHpInDB(hp, done, onError);
    // The second save must send the identifier and the version of the first reply, or the server
    // couldn't tell that it is the same record.
    expect(p.request().params._toSave).toMatchObject({ Id: "hp-9", TimeStampDatas: "v1" });
    // The request succeeded but holds no Item, which goes to onError and leaves the count of done
    // at one.
    p.request().reply({});
    expect([done.mock.calls.length, onError.mock.calls.length]).toEqual([1, 1]);
  });

  test("a lookup by situation sends the number with its key, and shows its failure first; one by id shows none", () => {
    HpManager.getById("a", done);
    p.request().fail(500, "Panne");
    expect([done.mock.lastCall?.slice(0, 2), p.alerts()]).toEqual([[false, null], []]);
    done.mockReset();

    HpManager.getByInvoicingNumber(aNurse().HpSmartcard?.HpSmartcardContext ?? "", done);
    expect(p.request().params).toEqual({ _invoicingNumber: "756123451" });
    p.request().fail(500, "Panne");
    // The callback waits for the box: it comes after the press on Ok, not with the failed reply.
    expect(done).not.toHaveBeenCalled();
    p.host.press("Ok");
    expect(done).toHaveBeenCalledWith(false, null);
  });
});

describe("an invoicing number that may be taken", () => {
  test("is that of the card's situation, where there is one", () => {
    // The record says "000", yet the number of the card's situation is sent. Type 0 is a real card
    // type here, as _withSmartcard is true.
    HpManager.checkExistenceInDatabase(aNurse({ InvoicingNumber: "000" }), done);
    expect(p.request().params).toEqual({ _invoicingNumber: "756123451", _withSmartcard: true, _hpSmartcardType: 0 });
    p.request().reply({ Data: { Id: "other" } });
    expect(p.alert().message).toContain("<strong>756123451</strong> pour lequel la <strong>CPS</strong> a été lue.");
    p.host.press("Ok");
    expect(done.mock.calls).toEqual([[false]]);
  });

  test("is encoded in the message, and must be there", () => {
    // Without a card the record's own number is used. It may be anything the user typed, so its
    // markup must come out as text.
    HpManager.checkExistenceInDatabase(aNurse({ InvoicingNumber: "<b>", HpSmartcard: null }), done);
    p.request().reply({ Data: { Id: "other" } });
    expect(p.alert().message).toMatch(/<strong>&lt;b&gt;<\/strong>\..*saisir un autre numéro/);
    // With neither a card nor a number there is nothing to look up, which throws at once instead
    // of calling back.
    expect(() => HpManager.checkExistenceInDatabase(new Hp(), done)).toThrow("n'est pas renseigné");
  });
});

// Being the logged user isn't enough: the professional must also be active, no substitute and
// outside a health centre. The last row's number, 750123457, has 0 as its third digit, which marks
// a centre.
test.each([
  ["an active titular", {}, true],
  ["an inactive one", { IsInactive: true }, false],
  ["a substitute", { ExecutePracticeMode: eExecutePracticeMode.Substitute }, false],
  ["a health centre", { InvoicingNumber: "750123457" }, false],
])("the logged user is the default professional as %s: %j %s", (_case, values, isDefault) => {
  p.config.logedHpId = "hp-1";
  const hp = aNurse(values);
  // The other record comes first in the list, so taking the first one would fail.
  expect(HpManager.getDefaultLogedHp([aNurse({ Id: "hp-0" }), hp])).toBe(isDefault ? hp : null);
});

describe("reading a card", () => {
  const doctor = { P14: "01" };

  test("gives the card and its situations, none of them chosen", () => {
    insertCps([{}, { P09: "75612346" }]);
    HpManager.readCps(done);
    const [success, card, situations, resource] = done.mock.lastCall ?? [];
    // The situation stays undefined because reading and choosing are separate steps. The resource
    // name comes with this callback but not with that of readCpsAndSelectContext.
    expect([success, card.LastName, card.HpSmartcardContext, resource]).toEqual([true, "DURAND", undefined, "CPS-1"]);
    expect(situations).toMatchObject([{ InvoicingNumber: "75612345" }, { InvoicingNumber: "75612346" }]);
  });

  // One failure comes from the card's content, the other from a platform whose factory gives no
  // card dialogs. Both must end in the same way for the caller.
  test.each([
    ["without a situation", () => insertCps([])],
    ["on a phone", () => stubEngine({ Factory: { build: () => new engine.MobileBridgeFactory() } })],
  ])("%s fails once the error is read", (_case, prepare) => {
    prepare();
    HpManager.readCpsAndSelectContext(done);
    expect(done).not.toHaveBeenCalled();
    p.host.press("Ok");
    expect(done.mock.calls).toEqual([[false, null, null]]);
  });

  // The last two columns are fromInvoicing and the expected outcome. The same CPE is accepted
  // outside an invoicing and refused for one, and a substitute passes without a speciality but not
  // with a doctor's. The row without identifiers checks that missing values are refused rather
  // than throwing.
  test.each([
    ["a nurse", {}, {}, true, true],
    ["a doctor", doctor, {}, false, false],
    ["a doctor without identifiers", { ...doctor, P06: null }, { P03: null }, false, false],
    ["a doctor's test card", doctor, { P03: "99001234565" }, true, true],
    ["a doctor in a health centre", { ...doctor, P06: "750123457" }, {}, true, true],
    ["a doctor's CPE", doctor, { P01: "02" }, false, true],
    ["a doctor's CPE, for an invoicing", doctor, { P01: "02" }, true, false],
    ["a substitute without a speciality", { P02: "04", P14: "99" }, {}, true, true],
    ["a doctor's substitute", { ...doctor, P02: "04" }, {}, true, false],
  ])("the speciality of %s", (_case, situation, holder, fromInvoicing, isAccepted) => {
    insertCps([situation], holder);
    HpManager.readCpsAndSelectContext(done, fromInvoicing);
    if (!isAccepted) {
      expect(p.alert().message).toMatch(/« Médecin Généraliste » n'est pas.*« Infirmier » uniquement/);
      p.host.press("Ok");
    }
    // Exactly one call is expected, and a card that comes back always has its situation.
    expect(done.mock.calls.map(([success, card]) => [success, card?.HpSmartcardContext != null])).toEqual([
      [isAccepted, isAccepted],
    ]);
  });

  test("the approval tests accept any speciality", () => {
    p.config.cndaMode = eCndaMode.Enabled;
    insertCps([doctor]);
    // An invoicing is the stricter case, so the exception for a CPE can't explain the success.
    HpManager.readCpsAndSelectContext(done, true);
    expect(done.mock.lastCall?.[0]).toBe(true);
  });

  test("among several situations the popup stays open until one is accepted, or the user gives up", () => {
    const popups = PopupDouble.install();
    insertCps([doctor, {}]);
    HpManager.readCpsAndSelectContext(done);
    const popup = popups.getCurrentContext() as HpSmartcardContextPageContext;
    expect(popup.url).toBe("HpSmartcardContext?popup=true&isSelection=true");
    const close = vi.fn(closeNothing);
    // Loads one item at the index and selects it as the popup would. Index 2 is past the two
    // situations, so the model becomes null.
    const choose = (index: number) =>
      popup.getDataLoader().load(index, 1, (items) => {
        Object.assign(popup, { model: items?.[0] ?? null })._onSelected(close);
      });
    choose(2);
    // The doctor's situation is refused: the popup is told to stay open once the message is
    // closed, and the caller hears nothing yet.
    choose(0);
    p.host.press("Ok");
    expect(done).not.toHaveBeenCalled();
    choose(1);
    // No choice, a refused one and an accepted one, in that order; true alone lets the popup
    // close.
    expect(close.mock.calls.map(([success]) => success)).toEqual([false, false, true]);
    expect(done.mock.lastCall?.[1].HpSmartcardContext.SpecialityCode).toBe(24);

    HpManager.readCpsAndSelectContext(done);
    popups.cancel();
    expect(done).toHaveBeenLastCalledWith(false, null, null);
  });

  test("only a CPS signs invoices", () => {
    for (const type of [HpSmartcardType.CPS, HpSmartcardType.CPF, HpSmartcardType.CPE_CDE]) {
      HpManager.checkAutorisedCpx(type, done);
    }
    expect(done.mock.calls.flat()).toEqual([true, false, false]);
  });
});
