/*
 * Tests the cancellation of a DRE from the choice of a secure type to the final notice. The start
 * helper launches the manager on a simulated practice, and the tests then play the user, the
 * server and the card reader in turn. The order matters: the invoice's context is requested only
 * once a type is chosen, and the save follows the formatting. Most of the checks end on the same
 * triple, which holds the result, the notices and the state of the wait popup.
 */
import { expect, it, vi } from "vitest";
import { settled } from "../../../../test/settled.fixture.js";
import { eCndaMode } from "../../../codes/runtime/eCndaMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { DreType } from "../../../codes/transmission/DreType.js";
import { buildBase64 } from "../../../foundation/objects/Json.js";
import { decodeBase64 } from "../../../platform/base64.js";
import { globals } from "../../../shared.js";
import { cardDialogs, securingPractice } from "../securing.fixture.js";
import { DreCancelationManager } from "./DreCancelationManager.js";

const { SV_Vitale, SV_Visite, SV_Degraded, SV_Desynchro, SV_Mobile } = SecureType;
const delayed = "Enregistrer en « SV Dégradé différé »";
/**
 * The manager derives the groups of the cancellation from these. In the delayed case below, P05
 * goes from "4 T1" to "4 T2" and P03 of G1110 takes another date.
 */
const initialGroups = { G1110: { P01: "1", P02: "000000057", P03: "202401150000" }, G1321: { P05: "4 T1" } };

function start(initial: SecureType, settings: object = {}) {
  const practice = securingPractice();
  Object.assign(practice.config, settings);
  const notices: string[] = [];
  const note = (text: string) => notices.push(text);
  // Successes and plain information land in one list, so the tests check the text of a notice but
  // not its kind.
  vi.stubGlobal("TheNotifier", { success: note, info: note });
  const manager = new DreCancelationManager("invoice-1", 57, initial);
  // Not awaited, because the promise stays pending until a test has pressed the buttons and given
  // the replies. Its result reaches practice.done.
  manager.askThenCreateCancelationDre().then(practice.done);

  async function press(button: string) {
    practice.host.press(button);
    await settled();
  }
  /** Chooses a secure type, and answers the request for the invoice. */
  async function choose(button: string, groups: object = initialGroups, SecureType = initial) {
    // The context is requested after the press, so the press must settle before there is a request
    // to answer.
    await press(button);
    const InitiallyDre = { Id: "dre-1", InvoiceId: "invoice-1" };
    const parties = { Hp: { Id: "hp-1" }, Patient: { Id: "patient-1" } };
    practice.request().reply({ Data: { ...parties, InitiallyDre, SecureType, GroupInputData: buildBase64(groups) } });
    await settled();
  }
  // A function, since the values have to be read at the moment of the check and not when start
  // returns.
  const ending = () => [practice.done.mock.calls, notices, globals.TheWaitPopupManager.isOpen()];
  return { ...practice, manager, press, choose, ending };
}

const saved = [[[true]], ["DRE d'annulation pour la facture n° 57 enregistrée !"], false];
const abandoned = [[[false]], ["DRE d'annulation pour la facture n° 57 abandonnée !"], false];

it.each([
  [SV_Vitale, {}, ["Sécuriser en « SV Vitale »", "Sécuriser en « SV Dégradé »", delayed]],
  [SV_Degraded, {}, ["Sécuriser en « SV Dégradé »", delayed]],
  [SV_Mobile, {}, ["Sécuriser en « SV Dégradé »", delayed]],
  [SV_Vitale, { cndaMode: eCndaMode.Enabled }, ["Générer la DRE d'annulation"]],
])("offers the secure types that suit type %i with %o", async (initial, settings, buttons) => {
  const { alert, press, ending, server } = start(initial, settings);
  expect(alert().buttonsText).toEqual([...buttons, "Annuler"]);
  await press("Annuler");
  // Giving up at the first box sends nothing to the server, not even the request for the context.
  expect([ending(), server.sent]).toEqual([abandoned, []]);
});

it.each([true, false])("stores a cancellation to be secured later; the save succeeds: %s", async (succeeds) => {
  const { choose, request, server, cardCalls, press, ending } = start(SV_Vitale);
  await choose(delayed);
  expect(server.sent).toMatchObject([
    { url: "FseDre/GetDreCancelationCxt", params: { _invoiceId: "invoice-1" } },
    { url: "FseDre/SaveDreCancelation", params: { _dre: { Status: 26, DreType: 1, DreInitial: { Id: "dre-1" } } } },
  ]);
  // The formatted content travels as Base64 around JSON, so it is decoded before its groups are
  // compared.
  const { BinaryDatas } = request().params._dre as { BinaryDatas: string };
  expect(JSON.parse(decodeBase64(BinaryDatas))).toMatchObject({
    SsvInvoiceFormatMode: 3,
    STSAssistanceContent: { G1110: { P03: "202403310000" }, G1321: { P05: "4 T2" }, G1420: { P01: "4", P02: "" } },
  });

  if (succeeds) request().reply({});
  else request().fail(500);
  await settled();
  // A failed save shows a box first, and the operation ends only after it is closed.
  if (!succeeds) await press("Ok");
  expect([ending(), cardCalls()]).toEqual([succeeds ? saved : abandoned, []]);
});

it("secures it with the cards, without the proof of rights of a degraded original", async () => {
  const { asked, askForCardsInsertion } = cardDialogs();
  const { choose, cardCalls, answerCardCall, request, manager, ending } = start(SV_Desynchro);
  // The server's context says SV_Degraded although the manager was started with SV_Desynchro. The
  // G1420 that comes with it must not reach the groups of the cancellation, as checked below.
  await choose("Sécuriser en « SV Désynchro »", { ...initialGroups, G1420: { P01: "2" } }, SV_Degraded);
  expect([asked, askForCardsInsertion.mock.lastCall?.[5]]).toEqual([["Vitale"], DreType.Cancellation]);
  expect(cardCalls()[0]?.data).toEqual(["CPS-1", "LECTEUR", "", "3", "4"]);
  expect(manager.cancelationDreFsvGroups?.G1420).toBeUndefined();

  answerCardCall({ OS: 2, Data: { G161: { P01: "crl", P02: "B2" } } });
  await settled();
  // The content and the OS are taken from the card reply: P02 of G161 becomes BinaryDatas and OS
  // becomes CreatingOS. The status is 24 here, against 26 for a cancellation stored for later.
  expect(request().params._dre).toMatchObject({ Status: 24, BinaryDatas: "B2", CreatingOS: 2, InvoiceId: "invoice-1" });
  request().reply({});
  await settled();
  expect(ending()).toEqual(saved);
});

// The last row does carry a formatted invoice in P02, yet its ApiResult makes it a failure and its
// own message is shown.
it.each([
  [{}, ""],
  [{ Data: { G162: { P01: "crl", P02: "" } } }, "ne contient pas la facture formatée"],
  [{ ApiResult: 0xfe01, Message: "Expiré", Data: { G162: { P02: "B2" } } }, "Expiré"],
])("saves nothing after the reply %j", async (reply, text) => {
  const { choose, answerCardCall, alert, press, server, ending } = start(SV_Visite);
  await choose("Enregistrer en « SV Visite »");
  answerCardCall(reply);
  await settled();
  expect(alert()).toMatchObject({ buttonsText: ["Ok"], message: expect.stringContaining(text) });
  await press("Ok");
  // The single request is the one for the context, so no save was sent.
  expect([ending(), server.sent.length]).toEqual([abandoned, 1]);
});

it("shows an exception, and ends with false and without a notice", async () => {
  const { choose, alert, press, ending } = start(SV_Vitale);
  // Leaving out G1321 makes the preparation throw, and the message names the group that is
  // missing.
  await choose(delayed, { G1110: initialGroups.G1110 });
  expect(alert().message).toContain("« Groupe 1321 »");
  await press("Ok");
  // Unlike an abandoned cancellation, an exception leaves the list of notices empty. The wait
  // popup must be closed all the same.
  expect(ending()).toEqual([[[false]], [], false]);
});
