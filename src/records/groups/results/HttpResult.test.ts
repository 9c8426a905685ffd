/*
 * Rebuilds plain replies as HttpResult instances and checks the box that each one yields: its
 * title, its message, and whether displayError shows it and hands on the callback. The popup
 * manager and the user agent are stubbed before each test, so showing a box merely records a call
 * and the browser name is known. The CNDA mode sits in the shared globals and is cleared
 * afterwards, because the wording of the download links depends on it.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { ApiResult } from "../../../codes/cards/ApiResult.js";
import { eCndaMode } from "../../../codes/runtime/eCndaMode.js";
import { HttpQueryResult } from "../../../codes/runtime/HttpQueryResult.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { globals } from "../../../shared.js";
import { alertButtons } from "../../../shell/bridge/alertButtons.js";
import { HttpResult } from "./HttpResult.js";

const openPopup = vi.fn();
beforeEach(() => {
  // The mock is shared by the whole file. Without the reset, `mock.calls[0]` could be the popup of
  // an earlier test.
  openPopup.mockReset();
  vi.stubGlobal("TheConfirmPopupManager", { openPopup });
  vi.stubGlobal("navigator", { userAgent: "Mozilla/5.0 Chrome/126.0 Safari/537.36" });
});
afterEach(() => {
  globals.KelmConfig.cndaMode = undefined;
});

/**
 * Fields that the reply leaves out keep the defaults of HttpResult: `{ ApiResult: 512 }` still has
 * a successful Result, so it is described by its function code.
 */
const boxOf = (reply: object) => buildWithProperties(reply, HttpResult).toMessageBoxInfo();

const { ClientError, ServerBusy, ServerError, ServerUpdating, STRIncompatibility, Timeout } = HttpQueryResult;
/**
 * Expected where the reply has neither Message nor Error: the text then comes from toResultBase().
 */
const noText =
  "Un erreur s'est produite mais le serveur n'a pas renvoyé le message d'erreur.\n\nL'action n'a pas pu être réalisée par le serveur.";

// 65024 (fe00) is still an error while 65025 (fe01) is a warning, which pins the lower bound of
// the warnings. 512 shows the padding to four hex digits, and a Solution made of blanks adds no
// empty paragraph. A stack trace takes the place of Error in the message.
test.each([
  [{ ApiResult: 65024, Message: "M" }, "Erreur SESAM-Vitale n° fe00 (65024)", "M"],
  [{ ApiResult: 65025, Message: "M" }, "Avertissement SESAM-Vitale n° fe01 (65025)", "M"],
  [{ ApiResult: 65279, Message: "M", Solution: "S" }, "Avertissement SESAM-Vitale n° feff (65279)", "M\n\nS"],
  [{ ApiResult: 512, Message: "M", Solution: "  " }, "Erreur SESAM-Vitale n° 0200 (512)", "M"],
  [{ ApiResult: 512 }, "Erreur SESAM-Vitale n° 0200 (512)", noText],
  [
    { Result: ServerBusy },
    "Serveur d'accès aux ressources système occupé",
    "Le serveur tarvo olva exécute déjà une action.\n\nVeuillez réessayer dans quelques instants.",
  ],
  [
    { Result: ServerUpdating },
    "Mise à jour en cours...",
    "Le serveur tarvo olva est en cours de mise à jour.\n\nVeuillez réessayer dans quelques instants.",
  ],
  [{ Result: ServerError, Error: "E", StackTrace: "at x" }, "Erreur du serveur d'accès aux ressources système", "at x"],
  [{ Result: ServerError, Error: "E", Title: "T" }, "T", "E"],
  [{ Result: ServerError }, "Erreur du serveur d'accès aux ressources système", noText],
  [{ Result: ClientError, Error: "E", Title: "T" }, "T", "E"],
])("%j is shown as « %s »", (reply, title, message) => {
  expect(boxOf(reply)).toMatchObject({ title, message });
});

test("a request that failed says so, whatever code the function left", () => {
  // With a successful Result, this code and 2 tries would give the PIN box. Result is looked at
  // first, so the timeout wins.
  const box = boxOf({ Result: Timeout, ApiResult: ApiResult.WrongCpsCode, Data: { PinCodeRemaining: 2 } });
  expect(box?.title).toBe("Absence de réponse du serveur Tarvo Olva");
  // A dot doesn't match a line break, so the pattern also pins where the message breaks its lines.
  expect(box?.message).toMatch(
    /^Le serveur Tarvo Olva n'a pas répondu .*\n\nVérifiez .*\nPuis, ré-essayez\.\n\nSi bes/,
  );
});

test("without any answer, the user learns how to start or install the services", () => {
  // An empty Error counts as no answer at all, just like null.
  const box = boxOf({ Result: ClientError, Error: "" });
  expect(box?.title).toBe("Serveur Tarvo Olva non démarré ou non installé");
  expect(box?.message).toContain("\n- <strong>Quittez</strong> Google Chrome\n");
});

// Only 2 and 1 have a text of their own. With 0 or no Data, the ordinary box with the code comes
// back.
test.each([
  [2, "Code porteur saisi invalide", "Vous avez encore <strong>2 tentatives</strong>"],
  [1, "Code porteur saisi invalide", "c'est votre <strong>dernier essai</strong>"],
  [0, "Erreur SESAM-Vitale n° f003 (61443)", "Code faux"],
  [null, "Erreur SESAM-Vitale n° f003 (61443)", "Code faux"],
])("a wrong PIN code with %j tries left is shown, and the caller goes on", (tries, title, message) => {
  const Data = tries === null ? null : { PinCodeRemaining: tries };
  const result = buildWithProperties({ ApiResult: ApiResult.WrongCpsCode, Message: "Code faux", Data }, HttpResult);
  const callback = vi.fn();
  expect(result.displayError(callback)).toBe(true);

  const popup = openPopup.mock.calls[0]?.[0];
  expect(popup.title).toBe(title);
  expect(popup.content).toContain(message);
  // Pressing the first button must reach the callback that displayError stored in the box.
  alertButtons(popup)[0]?.callback?.();
  expect(callback).toHaveBeenCalledOnce();
});

test("a success shows nothing and calls nobody back", () => {
  const callback = vi.fn();
  expect(buildWithProperties({ Data: {} }, HttpResult).displayError(callback)).toBe(false);
  expect(openPopup).not.toHaveBeenCalled();
  expect(callback).not.toHaveBeenCalled();
});

test("unfit SESAM-Vitale components are offered for download where that helps", () => {
  const describe = (Diagnosis: number) =>
    boxOf({ Result: STRIncompatibility, Message: "M", Data: { Diagnosis, Os: 1 } })?.message;
  // A diagnosis other than 1 leaves the message of the services as it is.
  expect(describe(2)).toBe("M");

  globals.KelmConfig.cndaMode = eCndaMode.Enabled;
  const root = globals.KelmConfig.rootUrl;
  // The added text begins with four line breaks, the first of which ends the line of "M"; hence
  // three empty lines. The enabled CNDA mode gives « Tables d'agrément » instead of « Tables
  // d'exploitation ».
  expect(describe(1)?.split("\r\n")).toEqual([
    ...["M", "", "", ""],
    "Pour corriger la situation, vous pouvez télécharger et installer les modules suivants :",
    "",
    `L'installation des <a href="${root}Str/Str?os=1">fournitures SESAM-Vitale</a>.`,
    `L'installation des <a href="${root}Str/Tables?os=1">Tables d'agrément</a>.`,
    `L'installation du <a href="${root}Str/Galss?os=1">Galss</a>.`,
  ]);
});

test("an unknown transport code is refused", () => {
  // The error names the enumeration that was given to chooseBy, which tells which lookup failed.
  expect(() => boxOf({ Result: 9 })).toThrow("KelmEnums.HttpQueryResult");
});

test("an operating system or a stack trace can't bring markup into the box", () => {
  const Data = { Diagnosis: 1, Os: '"><b>' };
  // The last `">` is the link's own end; the quote and brackets before it come from Os and must
  // arrive encoded.
  expect(boxOf({ Result: STRIncompatibility, Message: "M", Data })?.message).toContain('?os=&quot;&gt;&lt;b&gt;">');
  expect(boxOf({ Result: HttpQueryResult.ServerError, StackTrace: "at A.<init>" })?.message).toBe("at A.&lt;init&gt;");
});
