/*
 * Checks how a patient is rebuilt, sent, merged with card and online rights, and turned into
 * invoice groups. Tests that start from received data go through rebuild, so that the mappings and
 * finalizeCtorMappings run; the others start from aPatient with chosen values. What leaves for the
 * host is read from HostDouble, while jsonReplacer and asSent show two other ways out.
 */
import { describe, expect, test, vi } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { BeneficiaryType } from "../../../codes/people/patients/BeneficiaryType.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { globals } from "../../../shared.js";
import { HostDouble } from "../../../shell/bridge/HostDouble.fixture.js";
import { Amo } from "../../amo/Amo.js";
import { AmoSupport } from "../../amo/support/AmoSupport.js";
import { aZone } from "../../places/places.fixture.js";
import type { ADRiQueryResult } from "../../vitale/frame/ADRiQueryResult.js";
import { VitaleCard } from "../../vitale/insured/VitaleCard.js";
import { aPatient } from "../people.fixture.js";
import { Patient } from "./Patient.js";

const rebuild = (received: object) => buildWithProperties(received, Patient);
const aCard = (values: object = {}) => buildWithProperties({ SerialNumber: "000000004711", ...values }, VitaleCard);

function overBridge(patient: Patient): object {
  const host = HostDouble.install();
  globals.WebViewBridge.callHandler("ShowUi", patient);
  return host.sent[0]?.request as object;
}

describe("travelling", () => {
  test("a patient comes back from the host with card, tour and certified NIR", () => {
    const patient = aPatient({ CertifiedNir: "255059912345669" });
    patient.updateZone(aZone());
    patient.setVitale(aCard());
    const json = overBridge(patient);
    expect(json).toMatchObject({ ZoneId: "zone-1", SocialSecurityCertifiedNumber: "255059912345669" });
    for (const name of ["Zone", "CertifiedNir", "Vitales", "__adriQueryResult"]) expect(json).not.toHaveProperty(name);

    const back = rebuild(json);
    expect(back.getVitale()).toBeInstanceOf(VitaleCard);
    expect(back).toMatchObject({
      CertifiedNir: "255059912345669",
      ZoneId: "zone-1",
      Birthday: "05/05/1955",
      Absences: [],
    });
  });

  // With isInHtml set, isOnPhone is false: __vitale is dropped, and the certified NIR isn't
  // renamed as it is for the bridge.
  test("a web page sends no card field, and the certified NIR under its own name", () => {
    configure({ isInHtml: true });
    const sent = aPatient({ CertifiedNir: "2", __vitale: aCard() }).jsonReplacer();
    expect(sent).toHaveProperty("CertifiedNir", "2");
    expect(sent).not.toHaveProperty("__vitale");
  });

  // Vitales may come as a list or as a bare object. Its card, kept in _serverCard, wins over
  // __vitale: with "1" and "2" received, "1" stays. An empty list or null yields no server card,
  // so __vitale answers with "2".
  test.each([
    [{ Vitales: [{ SerialNumber: "1" }], __vitale: null }, "1"],
    [{ Vitales: { SerialNumber: "1" }, __vitale: { SerialNumber: "2" } }, "1"],
    [{ Vitales: [], __vitale: { SerialNumber: "2" } }, "2"],
    [{ Vitales: null, __vitale: { SerialNumber: "2" } }, "2"],
    [{ Vitales: [] }, undefined],
  ])("the card of %j is %j", (received, serialNumber) => {
    const card = rebuild(received).getVitale();
    expect(card?.SerialNumber).toBe(serialNumber);
    expect(card instanceof VitaleCard).toBe(serialNumber !== undefined);
  });

  test("a patient has one card at most", () => {
    expect(() => rebuild({ Vitales: [{}, {}] })).toThrow(InvalidOperationException);
  });

  test("a request that writes each object once keeps the card where the server reads it", () => {
    // One object sits in both fields and is written in full where it comes first.
    // _getPropertyNames puts __vitale last, so the serial number lands in Vitales.
    const card = aCard();
    const json = asSent(aPatient({ __vitale: card, Vitales: [card] }));
    expect(json.Vitales).toMatchObject([{ SerialNumber: "000000004711" }]);
  });

  test("free texts that look like dates go back unchanged, and short names up to date", () => {
    // Comment and Notes are mapped to String, which keeps them texts. FN is refilled from
    // FirstName on sending, so "Old" leaves as "New".
    const patient = rebuild({ Comment: "2024-03-05", Notes: "2024-03-05", FN: "Old", FirstName: "New", Vitale: {} });
    const json = overBridge(patient);
    expect(json).toMatchObject({ Comment: "2024-03-05", Notes: "2024-03-05", FN: "New" });
    expect(json).not.toHaveProperty("Vitale");
  });

  test("a rebuild gives the complementaries the patient's AMO support", () => {
    const patient = rebuild({ AmoSupport: {}, AttestationAmcSupport: {}, VitaleAmcSupport: {} });
    expect(patient.AmoSupport).toBeInstanceOf(AmoSupport);
    // The very same object is expected, not an equal one: a copy would miss later changes to the
    // patient's support.
    expect(patient.AttestationAmcSupport?.getAmoSupport()).toBe(patient.AmoSupport);
    expect(patient.VitaleAmcSupport?.getAmoSupport()).toBe(patient.AmoSupport);
  });
});

describe("card and online rights", () => {
  const anAnswer = (ReferenceDate: Date) => ({ ReferenceDate, Vitale: null }) as ADRiQueryResult;

  // Identity shows whether the merge was kept or made again. Both setters must drop it, or the old
  // rights would still be returned. At the end the answer is still set, yet without a card there
  // is no merge.
  test("the merge is kept until the card or the answer changes", () => {
    const patient = aPatient();
    expect(patient.getVitaleCardAndADRi()).toBeNull();
    patient.setVitale(aCard());
    const merge = patient.getVitaleCardAndADRi();
    expect(merge).not.toBeNull();
    expect(patient.getVitaleCardAndADRi()).toBe(merge);
    patient.setADRiQueryResult(anAnswer(new Date()));
    expect(patient.getVitaleCardAndADRi()).not.toBe(merge);
    patient.setVitale(null);
    expect(patient.getVitaleCardAndADRi()).toBeNull();
  });

  test("an answer holds for its own date only", () => {
    const patient = aPatient();
    expect(patient.isADRiQueryResult()).toBe(false);
    patient.setADRiQueryResult(anAnswer(new Date(2024, 2, 5)));
    // Leaving the date out accepts the stored answer whatever its date, whereas an explicit null
    // matches none: hence true first and false last.
    const dates = [new Date(2024, 2, 5), new Date(2024, 2, 6), null];
    expect([patient.isADRiQueryResult(), ...dates.map((date) => patient.isADRiQueryResult(date))]).toEqual([
      true,
      true,
      false,
      false,
    ]);
  });

  // Service code 1 makes the complementary a mutual, while an AMC with the switch "M" counts as
  // AMC and formula but not as a mutual. The expected names must follow the order of the list
  // below, which filter keeps.
  test.each([
    [null, []],
    [{ VitaleCoverages: [{}] }, ["isVitaleCardCoverages"]],
    [{ BeneficiaryAmoServiceCode: 1 }, ["isComplementaryInVitale", "isMutualInBeneficiaryAmoServiceInVitale"]],
    [
      { VitaleAmc: { AmcCode: "0012345678", StsSwitchCode: "M" } },
      ["isComplementaryInVitale", "isAmcInVitale", "isAmcFormulaInVitale"],
    ],
  ])("a card with the beneficiary %j answers %j", (VitaleBeneficiary, holding) => {
    const patient = aPatient({ __vitale: aCard({ VitaleBeneficiary }) });
    const tests = [
      "isVitaleCardCoverages",
      "isComplementaryInVitale",
      "isMutualInBeneficiaryAmoServiceInVitale",
      "isMutualInVitale",
      "isAmcInVitale",
      "isAmcFormulaInVitale",
    ] as const;
    expect(tests.filter((name) => patient[name]())).toEqual(holding);
  });

  test("state medical aid is refused to a patient with a card, once the box is closed", () => {
    const host = HostDouble.install();
    const done = vi.fn();
    aPatient().checkAmeBaseCompatibility(done);
    aPatient({ __vitale: aCard() }).checkAmeBaseCompatibility(done);
    // The patient without a card got true at once. The other's answer waits for the box, so
    // whatever depends on it belongs in the callback.
    expect(done.mock.calls).toEqual([[true]]);
    host.press("Ok");
    expect(done.mock.calls).toEqual([[true], [false]]);
  });

  // Without a card the text falls back on VitaleReadDate; otherwise the card's TimeStamp wins. The
  // rights are added when their day differs: 10:00 and 00:00 on 05/03 are the same day, 01/03
  // isn't.
  test.each([
    [null, "Carte Vitale lue le 01/02/2020"],
    [{ TimeStamp: "2020-03-05T10:00:00", RightDate: "2020-03-05T00:00:00" }, "Carte Vitale lue le 05/03/2020"],
    [
      { TimeStamp: "2020-03-05T10:00:00", RightDate: "2020-03-01T00:00:00" },
      "Carte Vitale lue le 05/03/2020 (droits au 01/03/2020)",
    ],
  ])("the read of the card %j", (card, text) => {
    const patient = aPatient({ VitaleRead: true, VitaleReadDate: new Date(2020, 1, 1), __vitale: card && aCard(card) });
    expect(patient.uiGetTimeStampFromReadedVitale()).toBe(text);
    expect(patient.uiGetTimeStampFromReadedVitale(true)).toMatch(/^Lue le \S+$/);
  });
});

describe("an invoice without a card", () => {
  const aSupport = (values: Partial<AmoSupport> = {}) =>
    Object.assign(
      new AmoSupport(),
      { Amo: Object.assign(new Amo(), { RegimeCode: 1, CaisseCode: 751, CentreCode: 1 }) },
      values,
    );

  // The NIR is split into 13 characters for P08 and the key 69 for P09. Codes are padded to their
  // width, so regime 1 reads "01" and centre 1 reads "0001".
  test("the patient's file gives the card's groups", () => {
    const group = aPatient().toGroup101(aSupport());
    expect(group).toMatchObject({
      P07: "A",
      P08: "2550599123456",
      P09: "69",
      P10: "01",
      P11: "751",
      P12: "0001",
      P13: "",
      G102: null,
    });
    expect(group.G104).toMatchObject([{ P01: "DUPONT", P03: "MARIE", P12: "195505050000", P13: "1", P14: "00" }]);
  });

  // Both None and null leave P14 empty, unlike the "00" of the previous test.
  // ControlPropertiesSize cuts the 40 letters to 27.
  test.each([BeneficiaryType.None, null])(
    "what is unknown is left empty (quality %s), and a long name is cut",
    (quality) => {
      const patient = aPatient({ LastName: "x".repeat(40), Birthday: null, BirthRank: null, BeneficiaryType: quality });
      expect(patient.toGroup104()).toMatchObject({ P01: "X".repeat(27), P12: "", P13: "", P14: "" });
    },
  );

  // The invoice's support carries 11 and the patient's 10; toGroup104 reads the patient's, so P15
  // gets 10.
  test("the AMO service is that of the patient's own support", () => {
    const patient = aPatient({ AmoSupport: aSupport({ BeneficiaryAmoService: true, BeneficiaryAmoServiceCode: 10 }) });
    expect(
      patient.toGroup101(aSupport({ BeneficiaryAmoService: true, BeneficiaryAmoServiceCode: 11 })).G104,
    ).toMatchObject([{ P15: "10" }]);
  });
});

// Without a complementary from the card, the one on the file moves up to first place, and the
// second stays empty rather than repeating it.
test("the complementary of the card is named first", () => {
  const [VitaleAmcSupport, AttestationAmcSupport] = [{ Amc: { Name: "Carte" } }, { Amc: { Name: "Fiche" } }];
  const names = (patient: Patient) => [patient.getFirstAmcNameOrEmptyMessage(), patient.getSecondAmcName()];
  expect(names(rebuild({ VitaleAmcSupport, AttestationAmcSupport }))).toEqual(["Carte", "Fiche"]);
  expect(names(rebuild({ AttestationAmcSupport }))).toEqual(["Fiche", ""]);
  expect(names(aPatient())).toEqual(["Non renseignée", ""]);
});
