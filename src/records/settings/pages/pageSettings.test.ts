/*
 * Tests the settings that are loaded for each edition, the reminders, the accounts and the tile of
 * instalments. Requests are answered by hand through the simulated practice, and popups through a
 * double, so each test can look at the state between two steps. The done mock serves as callback
 * or as page reload, depending on the test.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { PopupDouble } from "../PopupDouble.fixture.js";
import { newPractice, type Practice, verdict } from "../settings.fixture.js";
import { AccountParameter } from "./AccountParameter.js";
import { NextInstallmentsSavedTileParameters } from "./NextInstallmentsSavedTileParameters.js";
import { OutsideKelmConfigParameter } from "./OutsideKelmConfigParameter.js";
import { ReminderParameter } from "./ReminderParameter.js";
import { WeatherParameter } from "./WeatherParameter.js";

let practice: Practice;
const done = vi.fn();

beforeEach(() => {
  practice = newPractice();
  done.mockReset();
});

// The last column counts page reloads: the weather keeps the default onEdited, while the accounts
// pass a callback that does nothing.
test.each([
  ["WeatherParameter", () => OutsideKelmConfigParameter.show(new WeatherParameter()), 1],
  ["AccountParameter", () => AccountParameter.show(), 0],
])("%s is loaded, edited and saved", (name, show, reloads) => {
  const popups = PopupDouble.install();
  // Replaces the page's reload by the mock, so that its calls can be counted.
  vi.stubGlobal("location", { reload: done });
  show();
  practice.request().reply({ Data: { Id: "P" } });
  expect(popups.getCurrentContext()?.url).toBe(`Parameter/${name}`);
  popups.save();
  expect(practice.request()).toMatchObject({ url: `Parameter/Save${name}`, params: { _parameter: { Id: "P" } } });
  practice.request().reply({ Item: { Id: "P" } });
  expect(done).toHaveBeenCalledTimes(reloads);
});

test("a failed save of the reminders is shown before the caller goes on", () => {
  const reminders = new ReminderParameter();
  reminders.save(done);
  practice.request().fail(500, "Panne");
  expect(practice.alert().message).toContain("Panne");
  // The caller must not go on while the message is still open; Ok releases it.
  expect(done).not.toHaveBeenCalled();
  practice.host.press("Ok");

  reminders.save(done);
  practice.request().reply({ Item: { TimeStampDatas: "v2" } });
  expect(reminders.TimeStampDatas).toBe("v2");
  // One call follows the dismissed failure and one the success, both without arguments, so the
  // caller can't tell them apart.
  expect(done.mock.calls).toEqual([[], []]);
});

describe("the accounts", () => {
  test("are upper-cased up to the first that is wrong", () => {
    const accounts = buildWithProperties(
      {
        AllowanceAccounts: [{ Account: "ab12", CollectifAccount: null }],
        AmoAccount: { Account: "ab-12", CollectifAccount: "c1", Label: "AMO" },
        AmcAccount: { Account: "x" },
      },
      AccountParameter,
    );
    accounts.validateInputs(done);
    // The allowance row "ab12" passes, so the first failure is the hyphen in the AMO account.
    expect(done.mock.lastCall?.[0].invalidMsgBoxInfo.message).toBe(
      "Compte AMO : seuls les chiffres et les lettres majuscules sont autorisés",
    );
    // Everything up to the failure is upper-cased, including the refused "AB-12". "c1" and "x"
    // come after it and keep their case.
    expect(accounts).toMatchObject({
      AllowanceAccounts: [{ Account: "AB12" }],
      AmoAccount: { Account: "AB-12", CollectifAccount: "c1" },
      AmcAccount: { Account: "x" },
    });
  });

  test("of a copy are its own", () => {
    const accounts = buildWithProperties({ PatientAccount: { CollectifAccount: "é" } }, AccountParameter);
    // Copying a record must build new rows; shared ones would let the check of the copy alter the
    // original.
    const copy = buildWithProperties(accounts, AccountParameter);
    expect(verdict(copy)).toBe("CollectifAccount: Format incorrect");
    // The check turned the copy's "é" into "É", but the original still has its own text.
    expect(accounts.thirdAccounts).toMatchObject([{ CollectifAccount: "é" }]);
  });
});

describe("the tile of instalments", () => {
  // Puts a proxy with a chosen answer where findAreaPrefix looks for it.
  const inArea = (answer: object) =>
    vi.stubGlobal("kelm", { proxy: { getAreaUrlPrefixWithoutEndingSlash: () => answer } });

  test("travels within the accountancy area, with its lower-case fields", () => {
    inArea({ value: "Compta/2024" });
    // Both names start in lower case, but only urssafAmount is among the instalment names, so only
    // it may be sent.
    const tile = Object.assign(new NextInstallmentsSavedTileParameters(), {
      urssafAmount: 310,
      serverJavaVersion: "5",
    });
    tile.init(done);
    expect(practice.request()).toMatchObject({ url: "Compta/2024/Home/GetParameter", params: { _type: 13 } });
    tile.saveParameters(done);
    expect(practice.request().url).toBe("Compta/2024/Home/SaveNextInstallmentsParameter");
    expect(practice.request().params._parameter).toHaveProperty("urssafAmount", 310);
    expect(practice.request().params._parameter).not.toHaveProperty("serverJavaVersion");
  });

  test("sends nothing outside it", () => {
    const messageBox = new MessageBoxInfo("Aucun exercice", "Exercice");
    // An area without a prefix gives its own message, which must reach the caller in place of the
    // default one.
    inArea({ value: null, messageBox });
    const tile = new NextInstallmentsSavedTileParameters();
    tile.init(done);
    // The save reports a result rather than a message, so it is converted to be compared with what
    // init gave.
    tile.saveParameters((result) => done(result.toMessageBoxInfo()));
    const reported = { message: "Aucun exercice", title: "Exercice" };
    expect(done.mock.calls).toMatchObject([[reported], [reported]]);
    expect(practice.server.sent).toEqual([]);
  });
});
