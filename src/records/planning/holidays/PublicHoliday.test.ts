/*
 * Plays out the dialogue about additional public holidays against doubles of the server and the
 * host. Each scenario starts a check, answers the latest request, presses the buttons by their
 * labels, and then looks at the callback. The order matters, because a request or an alert exists
 * only once the previous step has been answered. The same questions are asked before a wizard and
 * for a new professional, but the callback's result differs between the two. Separate cases cover
 * reference tables requested before the answer, and the labels of holidays.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { PublicHolidayType } from "../../../codes/planning/PublicHolidayType.js";
import { TsRuntimeMode } from "../../../foundation/environment/TsRuntimeMode.js";
import { ResultStatus } from "../../../foundation/requests/ResultStatus.js";
import { ServerDouble } from "../../../foundation/requests/ServerDouble.fixture.js";
import * as ObjectLoader from "../../../invoicing/referenceData/loading/ObjectLoader.js";
import { TreatmentEditingContext } from "../../../invoicing/referenceData/TreatmentEditingContext.js";
import { HostDouble } from "../../../shell/bridge/HostDouble.fixture.js";
import { PublicHoliday } from "./PublicHoliday.js";

const activate = "Activer ces jours fériés supplémentaires";
const decline = "Ne pas activer ces jours fériés supplémentaires";

let server: ServerDouble;
let host: HostDouble;
let callback = vi.fn();
// Fresh doubles for each test keep the counts of requests, alerts and calls exact.
beforeEach(() => {
  server = ServerDouble.install();
  host = HostDouble.install();
  callback = vi.fn();
});

/**
 * Answers the most recent request, so it must be called before the code under test sends another
 * one.
 */
const reply = (Data?: unknown) => server.sent.at(-1)?.reply({ Status: ResultStatus.Success, Data });
const fail = () => server.sent.at(-1)?.fail(500);

describe("before a wizard", () => {
  beforeEach(() => PublicHoliday.checkAllSpecificHolidaysAlreadySetted(callback));

  // A null list is treated like an empty one: the wizard may start at once.
  test.each([[[]], [null]])("nothing is asked when the server lists %j", (types) => {
    reply(types);
    expect([callback.mock.calls, host.alerts()]).toEqual([[[true]], []]);
  });

  test.each([
    [activate, true],
    [decline, false],
  ])("the answer %j is saved", (button, _activated) => {
    expect(server.sent[0]?.url).toBe("PublicHoliday/GetUnsettedSpecificPublicHolidayTypes");
    reply([9, 10]);
    // The pattern also fixes the order: the names follow the order of the types in the reply, each
    // on its own line.
    const list = /ci-dessous\.<br \/>- <strong>Saint Etienne \(Alsace-Moselle\)<\/strong><br \/>- <strong>Vendredi/;
    expect(host.alerts()).toMatchObject([
      { title: "Jours fériés supplémentaires", message: expect.stringMatching(list) },
    ]);
    host.press(button);
    expect(server.sent[1]?.url).toBe("PublicHoliday/SetSpecificPublicHolidaysActivatedValue");
    expect(server.sent[1]?.params).toEqual({ _specificPublicHolidayTypes: [9, 10], _activated });
    reply();
    // The callback reports that the question is settled, not which way, so declining gives true as
    // well.
    expect(callback.mock.calls).toEqual([[true]]);
  });

  // The callback waits until the explanation is closed. It then gets false, and the single request
  // proves that nothing was saved.
  test("an undecided user is told why the wizard doesn't start", () => {
    reply([9, 10]);
    host.press("Je ne sais pas");
    expect(host.alerts()[1]).toMatchObject({ title: "Action requise" });
    expect(callback).not.toHaveBeenCalled();
    host.press("Ok");
    expect([callback.mock.calls, server.sent.length]).toEqual([[[false]], 1]);
  });

  test("a web page only gives notice", () => {
    // In this mode a notice replaces the second alert, so the callback is called without another
    // press.
    configure({ tsRuntimeMode: TsRuntimeMode.FullHtml });
    const info = vi.fn();
    vi.stubGlobal("TheNotifier", { info });
    reply([15]);
    host.press("Je ne sais pas");
    expect(info).toHaveBeenCalledWith("La question vous sera à nouveau posée plus tard");
    expect(callback.mock.calls).toEqual([[false]]);
  });

  // A type without a known name still has to end in a callback, here false after the alert is
  // closed.
  test("an unknown holiday stops the wizard instead of hanging it", () => {
    reply([99]);
    host.press("Ok");
    expect(callback.mock.calls).toEqual([[false]]);
  });
});

// Tables loaded before the holidays changed lack the new dates. They must not be relied on,
// whether they arrived before or after the answer. A lost reply counts too, since the server may
// have recorded the change all the same.
test.each([
  [true, "recorded", reply],
  [false, "recorded", reply],
  [true, "lost on its way back", fail],
])(
  "tables that were requested before the answer don't hide it (they have come: %s, and the answer is %s)",
  (hasCome, _outcome, end) => {
    // Clears what was loaded earlier, so that the next call sends its own request for the tables.
    ObjectLoader.resetSingletons();
    TreatmentEditingContext.startSingletonLoading();
    // The request is kept by reference because reply and fail act on the latest one, which will
    // soon be another.
    const [tables] = server.sent;
    const bringTables = () => tables?.reply({ Data: { publicHolidayDates: ["2024-04-01T00:00:00"] } });
    if (hasCome) bringTables();
    PublicHoliday.checkAllSpecificHolidaysAlreadySetted(callback);
    reply([10]);
    host.press(activate);
    end();
    // In the second row the outdated tables arrive only after the answer was saved.
    if (!hasCome) bringTables();
    // Passes both when no tables are held and when those held don't have the year.
    expect(ObjectLoader.getLoadedSingleton(TreatmentEditingContext)?.increaseManager.isYearLoaded(2024)).toBeFalsy();
  },
);

describe("for a new professional", () => {
  beforeEach(() => PublicHoliday.checkSpecificHolidaysActivationForInvoicingNumber("676123451", "67000", callback));

  // Matching the outer array also checks that the callback was called exactly once; further
  // members of the result are tolerated.
  const expectRefusal = (title: string, message: string) =>
    expect(callback.mock.calls).toMatchObject([
      [{ success: false, invalidModelProperty: "InvoicingNumber", invalidMsgBoxInfo: { title, message } }],
    ]);

  // Repeating sends the same parameters again. Giving up after the second failure ends in a
  // refusal tied to the invoicing number.
  test("a failed reading is shown, then repeated or given up", () => {
    fail();
    expect(host.alerts()).toHaveLength(1);
    host.press("Ok");
    host.press("Recommencer (recommandé)");
    expect(server.sent[1]?.params).toEqual({ _invoicingNumber: "676123451", _localityZipCode: "67000" });
    fail();
    host.press("Ok");
    host.press("Arrêter");
    expectRefusal("Echec du chargement de l'état des jours fériés", "L'état des jours fériés n'a pas pu être chargé.");
  });

  // The wording follows the choice that failed to be saved, here the deactivation. The refusal is
  // given only after both alerts are closed.
  test("a failed saving points to the settings", () => {
    reply([9]);
    host.press(decline);
    fail();
    host.press("Ok");
    expect(host.alerts().at(-1)).toMatchObject({
      title: "Echec de la désactivation des jours fériés supplémentaires",
      message: expect.stringContaining("Vous pouvez désactiver manuellement les jours fériés depuis :"),
    });
    host.press("Ok");
    expectRefusal("Désactivation échouée", "Les jours fériés supplémentaires n'ont pas pu être désactivés.");
  });

  // Unlike before a wizard, indecision isn't an obstacle here: the result is a success.
  test("an undecided user may save the professional", () => {
    reply([9]);
    host.press("Je ne sais pas");
    host.press("Ok");
    expect(callback.mock.calls).toMatchObject([[{ success: true }]]);
  });
});

// A name of its own wins, a blank one falls back to the type's label, and with neither the result
// is null.
test.each([
  [PublicHolidayType.Noel, " ", "Noël"],
  [PublicHolidayType.Noel, "Nativité", "Nativité"],
  [PublicHolidayType.None, null, null],
])("holiday %d named %j is listed as %j", (Type, Name, label) => {
  expect(Object.assign(new PublicHoliday(), { Type, Name }).toTypeLabel()).toBe(label);
});
