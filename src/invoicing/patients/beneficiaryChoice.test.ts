/*
 * Drives the choice of a beneficiary, the reading of cards and the question about a birthday's
 * century through PatientManager. The fixture queues the cards to be read and records views,
 * messages and requests. A test answers them by hand with `view().reply` or `host.press`, so it
 * can look at the state between two questions. The calls of `done` are mostly compared as a whole
 * list, which also catches a second answer or one that comes too early.
 */
import { describe, expect, it } from "vitest";
import { ReadVitaleCardReason } from "../../codes/cards/ReadVitaleCardReason.js";
import { eSuccess } from "../../codes/runtime/eSuccess.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { Group101 } from "../../records/groups/vitale/Group101.js";
import { Patient } from "../../records/people/patients/Patient.js";
import { VitaleBeneficiaryCard } from "../../records/vitale/beneficiary/VitaleBeneficiaryCard.js";
import { beneficiaryGroup, day, readCard } from "../../records/vitale/vitale.fixture.js";
import { globals } from "../../shared.js";
import * as PatientManager from "./PatientManager.js";
import { practiceWithCards } from "./patients.fixture.js";

const reason = ReadVitaleCardReason.InvoicingProcess;
/**
 * Fits the default `beneficiaryGroup()`: the number is P08 followed by P09 of `cardOf`,
 * 2550814168025 and 38. The angle brackets are there for the test that expects them escaped in a
 * message.
 */
const marie = {
  description: "DUPONT <Marie>",
  Birthday: "14/08/1955",
  BirthRank: 1,
  SocialSecurityNumber: "255081416802538",
};
/**
 * Two beneficiaries, so a choice without a description has to open a view. Leo's P12 reads as
 * 05/05/1915, old enough to raise the question about the century.
 */
const family = () =>
  readCard({ G104: [beneficiaryGroup(), beneficiaryGroup({ P03: "LEO", P12: "191505050000", G106: [] })] });
/**
 * Gives the raw group that the reader returns, which `toVitale()` turns into a card. Without
 * arguments the card holds nobody.
 */
const cardOf = (...G104: object[]) =>
  buildWithProperties({ P08: "2550814168025", P09: "38", P10: "01", G104 }, Group101);
const otherCard = () => cardOf(beneficiaryGroup({ P13: "2" }));

describe("choosing a beneficiary", () => {
  it("leads from a family's card to a new patient with the corrected century, and saves nothing", () => {
    const { server, view, answerFilling, done } = practiceWithCards();
    const [card, patient] = [family(), new Patient()];
    // Kept before the choice, because the card's own list is null afterwards while the callback
    // still gets the whole family.
    const everybody = card.VitaleBeneficiaries;
    PatientManager.selectVitaleBeneficiary(card, null, done);
    expect(view().request).toMatchObject({
      view: "SelectBeneficiary",
      data: [{ FirstName: "MARIE" }, { FirstName: "LEO" }],
    });
    // Positions count from 0, so 1 is Leo.
    view().reply({ success: true, index: 1 });
    expect(view().request).toEqual({
      view: "SelectBirthdayCentury",
      data: { vitaleBirthday: "05/05/1915", correctedBirthday: "05/05/2015", patientFullName: "DUPONT Leo" },
    });
    // The century question stands between the choice and the answer, so nothing may be reported
    // yet.
    expect(done).not.toHaveBeenCalled();
    view().reply({ birthday: "05/05/2015" });
    expect(card.VitaleBeneficiaries).toBeNull();

    PatientManager.initPatientFromVitale(patient, card, card.VitaleBeneficiary, false, done);
    answerFilling();
    // One mock serves both steps: the first call comes from the choice, the second from the
    // filling.
    expect(done.mock.calls).toEqual([
      [eSuccess.Success, everybody],
      [true, patient],
    ]);
    expect(patient).toMatchObject({ FirstName: "LEO", Birthday: "05/05/2015" });
    expect(patient.getVitale()).toBe(card);
    expect(server.sent.filter(({ url }) => url.includes("Save"))).toEqual([]);
  });

  it.each([
    { success: false, index: 0 },
    { success: true, index: 2 },
  ])("is cancelled by %j", (reply) => {
    // The family has positions 0 and 1, so a successful reply with 2 points at nobody and has to
    // end like a cancellation.
    const { view, done } = practiceWithCards();
    PatientManager.selectVitaleBeneficiary(family(), null, done);
    view().reply(reply);
    expect(done.mock.calls).toEqual([[eSuccess.Canceled, null]]);
  });

  it("offers only those who fit the description", () => {
    const { view, done } = practiceWithCards();
    const card = cardOf(
      beneficiaryGroup({ P13: "2" }),
      beneficiaryGroup(),
      beneficiaryGroup({ P03: "ANNE" }),
    ).toVitale();
    PatientManager.selectVitaleBeneficiary(card, marie, done);
    // Position 1 counts in the filtered list: the beneficiary with P13 "2" is left out, so it
    // means Anne. In the card's full list the same position would be the default beneficiary.
    view().reply({ success: true, index: 1 });
    expect(card.VitaleBeneficiary?.FirstName).toBe("ANNE");
    expect(done.mock.calls[0]?.[1]).toHaveLength(2);
  });

  it.each([
    ["05/05/2015", [[eSuccess.Success, [{ FirstName: "LEO" }]]]],
    ["05/05/1915", []],
  ])("takes a child's card with the wrong century, but no ancestor's: born on %s", (birthday, outcomes) => {
    const { alerts, view, done } = practiceWithCards();
    const card = cardOf(beneficiaryGroup({ P03: "LEO", P12: "191505050000" })).toVitale();
    // Only one beneficiary is on the card, so no selection view opens and the first view is
    // already the one about the century.
    PatientManager.selectVitaleBeneficiary(card, { ...marie, Birthday: "05/05/2015" }, done);
    view().reply({ birthday });
    // With 2015 the birthday equals the expected one and the choice succeeds. With 1915 confirmed,
    // a century later gives the expected 05/05/2015, so the card is refused and `done` waits for
    // the answer to the message.
    expect(done.mock.calls).toMatchObject(outcomes);
    expect(alerts()).toHaveLength(outcomes.length ? 0 : 1);
  });

  it("isn't covered by a wait popup, which comes back after each view", () => {
    const { views, view, done } = practiceWithCards();
    globals.TheWaitPopupManager.openPopup("Validation de la saisie...");
    const isWaiting = () => globals.TheWaitPopupManager.isOpen();
    PatientManager.selectVitaleBeneficiary(family(), null, done);
    // Each pair holds the number of views opened so far and whether the popup is showing. It stays
    // closed from the first view to the second and is open again once the last one is answered.
    expect([views().length, isWaiting()]).toEqual([1, false]);
    view().reply({ success: true, index: 1 });
    expect([views().length, isWaiting()]).toEqual([2, false]);
    view().reply({});
    expect([done.mock.calls.length, isWaiting()]).toEqual([1, true]);
  });

  it("refuses a card without beneficiaries", () => {
    const card = Object.assign(family(), { VitaleBeneficiaries: [] });
    // A card without beneficiaries throws straight at the caller here; the callback isn't used.
    expect(() => PatientManager.selectVitaleBeneficiary(card, null, () => {})).toThrow("est un tableau vide");
  });
});

describe("reading a card", () => {
  it("reads again until the card holds the patient", () => {
    // The cards are handed out in this order: the first doesn't fit, the second does.
    const { host, alert, readCarteVitale, views, done } = practiceWithCards(otherCard(), cardOf(beneficiaryGroup()));
    PatientManager.readVitaleAndSelectBeneficiary(reason, marie, done);
    expect(alert().message).toContain("<strong>DUPONT &lt;Marie&gt;</strong> n'est <strong>pas présent</strong>");
    host.press("Lire une autre carte Vitale");
    // `slice(1)` drops the callback, which differs between reads. Both reads must ask for the same
    // person and reason.
    expect(readCarteVitale.mock.calls.map((call) => call.slice(1))).toEqual(Array(2).fill([marie.description, reason]));
    expect(done.mock.calls).toMatchObject([[true, { VitaleBeneficiary: { BirthRank: 1 } }, [{ BirthRank: 1 }]]]);
    expect(views()).toEqual([]);
  });

  it("isn't covered by the wait popup of an invoicing, which then comes back", () => {
    const { done } = practiceWithCards(cardOf(beneficiaryGroup()));
    globals.TheWaitPopupManager.openPopup("Création des factures...");
    PatientManager.readVitaleAndSelectBeneficiary(reason, marie, done);
    expect([done.mock.lastCall?.[0], globals.TheWaitPopupManager.isOpen()]).toEqual([true, true]);
  });

  it.each([
    ["a failed read", [null], []],
    ["a runtime without a reader", [], ["Ok"]],
    ["a card without anybody", [cardOf()], ["Ok"]],
    ["a wrong card", [otherCard()], ["Annuler"]],
    ["a consultation that can't be shown", [otherCard()], ["Consulter les bénéficiaires présents", "Ok"]],
  ])("answers once after %s", (_, cards, buttons) => {
    // The cards are what the reader gives: null is a read that failed, an empty list a runtime
    // that has no reader. The buttons are those to press, in order, until nothing is left on the
    // screen.
    const { host, done } = practiceWithCards(...cards);
    PatientManager.readVitaleAndSelectBeneficiary(reason, marie, done);
    for (const button of buttons) {
      // Checked before each press: the answer has to wait until the last message is closed.
      expect(done).not.toHaveBeenCalled();
      host.press(button);
    }
    expect(done.mock.calls).toEqual([[false, null, null]]);
  });

  it("gives a promise without a callback, which a failure doesn't reject", async () => {
    practiceWithCards(cardOf(beneficiaryGroup()), null);
    // The queue holds one good card and then a failure, so the first promise gives a card and the
    // second resolves to null.
    expect((await PatientManager.readVitale(reason))?.VitaleBeneficiaries).toHaveLength(1);
    expect(await PatientManager.readVitaleAndSelectBeneficiary(reason)).toBeNull();
  });

  it("lets the callback's own error through, and calls it no second time", () => {
    const { done } = practiceWithCards(cardOf(beneficiaryGroup()));
    done.mockImplementation(() => {
      throw new Error("The caller's");
    });
    // The error comes from the caller, not from the reading. Treating it as a failed read would
    // call the callback again with a failure.
    expect(() => PatientManager.readVitale(reason, done)).toThrow("The caller's");
    expect(done).toHaveBeenCalledOnce();
  });
});

describe("the century of a birthday", () => {
  it.each([
    ["15/06/1924", "2024-06-15", "15/06/2024"],
    ["16/06/1924", "2024-06-15", null],
    ["29/02/1916", "2024-06-15", "29/02/2016"],
    ["29/02/2000", "2100-02-28", "28/02/2100"],
    ["", "2024-06-15", null],
  ])("of %j, on %s, is proposed as %s", async (Birthday, today, proposal) => {
    // The hundredth birthday itself counts: 15/06/1924 is asked about on 15/06/2024, 16/06/1924
    // isn't until the next day. As 2100 has no 29 February, 29/02/2000 is proposed as 28/02/2100.
    const { config, views } = practiceWithCards();
    config.dateNow = day(today);
    const beneficiary = Object.assign(new VitaleBeneficiaryCard(), { Birthday });
    const checked = PatientManager.checkAndUpdateBirthdayCentury(beneficiary);
    // Looked at before awaiting, since the promise stays pending until the view is answered.
    expect(views()).toMatchObject(proposal ? [{ request: { data: { correctedBirthday: proposal } } }] : []);
    // A reply without a birthday keeps the one that was read.
    views()[0]?.reply({});
    expect([await checked, beneficiary.Birthday]).toEqual([true, Birthday]);
  });
});
