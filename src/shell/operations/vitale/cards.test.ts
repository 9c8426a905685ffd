/*
 * Follows a Vitale card from its raw group to a filled patient, with the host's choice of a person
 * and the stored fund supplied by hand. The order of the replies matters: the person is chosen
 * first, and the request for the fund goes out after that. Further cases cover a second reading
 * over data already typed, the copying of shared objects, and the binary form.
 */
import { describe, expect, test, vi } from "vitest";
import { last } from "../../../foundation/lists/elements.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { storedFund } from "../../../invoicing/patients/patients.fixture.js";
import { VitaleCard } from "../../../records/vitale/insured/VitaleCard.js";
import { testGroup101 } from "../../testPage/testCard.js";
import { openPhone } from "../../wizardDriver/phone.fixture.js";
import { convertVitale, convertVitaleBinary, createOrUpdatePatientFromVitale, transformResult } from "./cards.js";
import { sampleCard } from "./sampleCard.js";

/**
 * Hands the converted card straight back, as a host would, so both conversions are exercised. The
 * callback stays pending until the test chooses a person.
 */
function readCard(rightDate: string | null = null) {
  const practice = openPhone();
  const done = vi.fn();
  convertVitale(testGroup101(), (card) => createOrUpdatePatientFromVitale(null, card, rightDate, done));
  return { ...practice, done, choose: (reply: unknown) => last(practice.messages("ShowUi")).reply(reply) };
}

test("a converted card fills a new patient with the chosen person, and keeps its dates", () => {
  const { choose, request, done } = readCard("2024-06-10");
  choose({ success: true, index: 1 });
  request("GetOrCreateItems").reply({ Item: [storedFund] });
  expect(done).toHaveBeenCalledOnce();
  const patient = done.mock.lastCall?.[0];
  expect(patient).toMatchObject({ FirstName: "LUCIE", Birthday: "20/06/1999" });
  const { VitaleBeneficiary, VitaleBeneficiaries, RightDate } = patient.__vitale;
  expect(VitaleBeneficiary.FirstName).toBe("LUCIE");
  expect(VitaleBeneficiaries ?? []).not.toContain(null);
  // Compares with local midnight. In a zone one hour ahead of UTC the card carries
  // 2002-12-31T23:00 in UTC, so taking that text for a local time would give the day before.
  expect(new Date(VitaleBeneficiary.VitaleCoverages[2].CoverageBegin)).toEqual(new Date(2003, 0, 1));
  expect(new Date(RightDate)).toEqual(new Date(2024, 5, 10));
});

test.each([
  ["leaves what was entered for the fund", storedFund.Id, { Id: "S1", WarPensioner: true }],
  ["leaves nothing of what was entered for another fund", "A9", { WarPensioner: false }],
])("a card that is read again before the patient is saved %s", (_name, AmoId, entered) => {
  const { choose, request, done } = readCard();
  choose({ success: true, index: 1 });
  request("GetOrCreateItems").reply({ Item: [storedFund] });
  const patient = done.mock.lastCall?.[0];
  // Stands for what the user typed between the two readings. In the second case the identifier A9
  // belongs to a fund other than the card's.
  Object.assign(patient.AmoSupport, { Id: "S1", AmoId, WarPensioner: true });
  convertVitale(testGroup101(), (card) => createOrUpdatePatientFromVitale(patient, card, null, done));
  choose({ success: true, index: 1 });
  request("GetOrCreateItems").reply({ Item: [storedFund] });
  // For A9 the fund is asked for twice before the callback, while the card's own fund needs a
  // single answer.
  if (AmoId !== storedFund.Id) request("GetOrCreateItems").reply({ Item: [storedFund] });
  expect(done).toHaveBeenCalledTimes(2);
  expect(done.mock.lastCall?.[0].AmoSupport).toMatchObject({ AmoId: storedFund.Id, ...entered });
});

test("the first reading of a card leaves what was typed for its fund, which the host knows by its identifier", () => {
  const { messages, request } = openPhone();
  const done = vi.fn();
  const typed = { FirstName: "Pierre", AmoSupport: { Id: "S1", AmoId: storedFund.Id, WarPensioner: true } };
  convertVitale(testGroup101(), (card) => createOrUpdatePatientFromVitale(typed, card, null, done));
  last(messages("ShowUi")).reply({ success: true, index: 0 });
  // The typed support has an identifier but no fund record, so the fund is looked up by the card's
  // codes and matched by that identifier before the patient is filled.
  request("GetOrCreateItems").reply({ Item: [storedFund] });
  expect(done.mock.lastCall?.[0].AmoSupport).toMatchObject(typed.AmoSupport);
});

// A refusal, a position past the end of the list and a missing reply all stop before the fund is
// looked up.
test.each([[{ success: false, index: 0 }], [{ success: true, index: 2 }], [null]])(
  "the choice %j gives no patient",
  (reply) => {
    const { choose, done } = readCard();
    choose(reply);
    expect(done.mock.calls).toEqual([[null]]);
  },
);

test("a beneficiary who is both chosen and listed is written at both places", () => {
  const card = buildWithProperties(sampleCard(), VitaleCard);
  // Puts the same object at two places, not two equal ones, which is the case that the conversion
  // has to write out twice.
  card.VitaleBeneficiary = card.VitaleBeneficiaries?.[1] ?? null;
  const lucie = { FirstName: "LUCIE" };
  expect(transformResult(card)).toMatchObject({ VitaleBeneficiary: lucie, VitaleBeneficiaries: [{}, lucie] });
});

describe("a card's binary form", () => {
  // The Base64 check comes before the mocking level counts, so the first text fails even when
  // simulated. A readable text is refused at OFF, where the sample card must not be given.
  test.each([
    [
      "ON",
      "é!",
      {
        error: {
          Key: "Base64Conversion",
          TechnicalDescription: "Erreur lors de la conversion de la donnée BASE64\né!",
        },
      },
    ],
    ["OFF", "AAAA", { error: { Key: "Unknown" } }],
    ["ON", "", { vitale: expect.any(VitaleCard) }],
  ])("at the mocking level %s, for %j", (level, text, result) => {
    vi.stubGlobal("MOCKING_MOBILE_LEVEL", level);
    const done = vi.fn();
    convertVitaleBinary(text, done);
    expect(done.mock.calls).toMatchObject([[result]]);
  });
});
