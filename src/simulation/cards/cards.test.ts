/*
 * Runs the card dialogs from the request to the callback inside a simulation. The options pushed
 * to `bridge.alertOpen.mocks` stand for what a user types and which button is pressed, and
 * `outcomeOf` waits for the value handed to its callback. What was asked of the reader is seen by
 * spying on `javaServer.delegate`. A null current context at the end shows that no dialog was left
 * open.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { ReadVitaleCardReason } from "../../codes/cards/ReadVitaleCardReason.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { readVitale } from "../../invoicing/patients/cardReading.js";
import type { LireCartePSResult } from "../../records/groups/cps/LireCartePSResult.js";
import type { VitaleCard } from "../../records/vitale/insured/VitaleCard.js";
import { askForCards } from "../../rules/securing/formatting/cards.js";
import { globals } from "../../shared.js";
import { openSimulation } from "../bridge/simulation.fixture.js";
import { getStoredCps } from "../referenceData/nurse/professionals.js";
import { getReadCpsMockOptions, getReadVitaleMockOptions } from "./FsvMockOptions.js";
import { HtmlSanteUiManager } from "./HtmlSanteUiManager.js";
import { VirtualVitaleReadMockDatasManager as Manager } from "./VirtualVitaleReadMockDatasManager.js";
import { getVirtualCards } from "./virtualCards.js";

/**
 * Keeps only the card. A failed read and a cancelled one both give null here, so the tests tell
 * them apart by the alerts.
 */
const read = (done: (card: VitaleCard | null) => void) =>
  readVitale(ReadVitaleCardReason.Consulting, (_, card) => done(card));

// The rows show which date wins: `vitaleReadRefDate` before `systemDate`, and a default when
// neither is given. Months count from 0 in `Date`, so `new Date(2020, 5, 2)` is 2 June and is
// expected as "20200602".
test.each([
  [{}, "20210315"],
  [{ systemDate: new Date(2020, 5, 2) }, "20200602"],
  [{ systemDate: new Date(2020, 5, 2), vitaleReadRefDate: new Date(2020, 0, 7) }, "20200107"],
])("a virtual card is read with what was typed, in either case (%j)", async (dates, consultationDate) => {
  const { bridge, outcomeOf } = openSimulation();
  const [delegate, log] = [vi.spyOn(bridge.javaServer, "delegate"), vi.fn()];
  // The console is replaced before the read, so that everything logged during it can be searched
  // for the PIN code.
  vi.stubGlobal("console", { log });
  bridge.alertOpen.mocks.push(getReadVitaleMockOptions({ virtualVitaleNumber: "fam1", cpsPinCode: "4321", ...dates }));
  const card = await outcomeOf(read);
  // "fam1" was typed and the card is stored as "FAM1", so finding its two beneficiaries proves
  // that case is ignored.
  expect(card?.VitaleBeneficiaries?.map(({ FirstName }) => FirstName)).toEqual(["ALICE", "HUGO"]);
  // The comparison covers the order of the arguments too. The date carries four more zeros for the
  // time, and the card number is sent as typed, still in lower case.
  expect(delegate.mock.calls[0]?.[0].data).toEqual(["CPS", "log_SV", "4321", `${consultationDate}0000`, false, "fam1"]);
  expect(JSON.stringify(log.mock.calls)).not.toContain("4321");
  expect(globals.ThePopupManager.getCurrentContext()).toBeNull();
});

test("an unknown card is reported and a cancelled dialog is not; neither gives a card", async () => {
  const { bridge, outcomeOf, acceptAlerts } = openSimulation();
  const mock = getReadVitaleMockOptions({ virtualVitaleNumber: "ZZ9" });
  bridge.alertOpen.mocks.push(mock);
  const alerts = acceptAlerts();
  expect(await outcomeOf(read)).toBeNull();
  // The same options object answers the second dialog, so changing its index is enough to press
  // the cancel button this time.
  mock.selectedIndex = 1;
  expect(await outcomeOf(read)).toBeNull();
  // Two reads were made but one alert is expected, which shows that cancelling stays silent.
  expect(alerts).toEqual([
    expect.stringContaining("Il n'existe pas de données pour la carte Vitale Virtuelle n° ZZ9."),
  ]);
  expect(globals.ThePopupManager.getCurrentContext()).toBeNull();
});

test("the CPS in the reader is the one that is stored for the second nurse", async () => {
  const { bridge, outcomeOf } = openSimulation();
  bridge.alertOpen.mocks.push(getReadCpsMockOptions());
  const result = await outcomeOf<LireCartePSResult | null | undefined>((done) =>
    new HtmlSanteUiManager().readCPS((_, read) => done(read)),
  );
  const { NationalIdentifier, HpSmartcardContext: stored } = getStoredCps();
  expect(result).toMatchObject({ cpsResourceName: "CPS", Data: { G1: { P03: NationalIdentifier } } });
  // The reply holds the speciality as text, so the number 24 here also checks the conversion back
  // from the card's groups.
  expect(result?.Data?.toHpSmartcardContexts()).toMatchObject([
    { StructureIdentifier: stored.StructureIdentifier, SpecialityCode: 24, InvoiceSignatureAllowed: true },
  ]);
});

// The expected actions are compared in order: the CPS is read before the Vitale card, and a
// degraded securing does not read the Vitale card at all.
test.each([
  [SecureType.SV_Vitale, ["SSV_LireCartePS", "SSV_LireDroitsVitale"]],
  [SecureType.SV_Degraded, ["SSV_LireCartePS"]],
])("a securing of type %i gets the PIN code once its cards have been read", async (type, actions) => {
  const { bridge, outcomeOf } = openSimulation();
  const delegate = vi.spyOn(bridge.javaServer, "delegate");
  const typed = { virtualVitaleNumber: "ALD1", cpsPinCode: "4321" };
  // Both dialogs get an answer because the action button depends on whether a Vitale card is
  // required.
  bridge.alertOpen.mocks.push(getReadCpsMockOptions(typed), getReadVitaleMockOptions(typed));
  expect(await outcomeOf((done) => askForCards(type, null, null, done))).toMatchObject({ cp: "4321" });
  expect(delegate.mock.calls.map(([{ action }]) => action)).toEqual(actions);
  // `askForCardsInsertion` leaves its dialog open on success, so this checks that the securing has
  // closed it.
  expect(globals.ThePopupManager.getCurrentContext()).toBeNull();
});

test("a card number that is there twice is shown once, and the other cards are still read", async () => {
  const { errors, settle } = openSimulation();
  // The list and its source are static and outlive a test. They are reset before, in case an
  // earlier test has built the list, and afterwards, so that the repeated cards do not reach later
  // tests.
  const forget = () => {
    Manager.builtVirtualVitaleCardReadDatas = undefined;
    Manager.buildVirtualVitaleCardReadDatasCore = getVirtualCards;
  };
  forget();
  onTestFinished(forget);
  Manager.buildVirtualVitaleCardReadDatasCore = () => [...getVirtualCards(), ...getVirtualCards().slice(0, 2)];
  expect(new Manager().getLireDroitsVitaleResult("MUT1").isSuccess()).toBe(true);
  expect(() => new Manager().getLireDroitsVitaleResult("FAM1")).toThrow("SingleOrDefault");
  // The error is shown from a timer, so it has not arrived yet when the lookups return. The list
  // was asked for twice, yet one error is expected.
  await settle();
  expect(errors).toEqual([expect.stringMatching(/Manager\.\n- carte FAM1 => 2 fois,\n- carte ALD1 => 2 fois$/)]);
});
