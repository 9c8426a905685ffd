import { describe, expect, it, vi } from "vitest";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { AmoRateGettingContext } from "../../../invoicing/referenceData/AmoRateGettingContext.js";
import { addChangeListener } from "../../../platform/changes.js";
import { engine } from "../../../shared.js";
import { Group104 } from "../../groups/vitale/Group104.js";
import { adriAnswer, day, setToday } from "../../vitale/vitale.fixture.js";
import { Amo } from "../Amo.js";
import { AmoSupport } from "./AmoSupport.js";
import { AmoSupportFromVitaleADRi } from "./AmoSupportFromVitaleADRi.js";
import type { PrescribedCare } from "./suitsADRiDatas.js";

const support = (fields: Partial<AmoSupport> = {}) => Object.assign(new AmoSupport(), fields);
const newFund = (code = "017510001", Name = "CPAM PARIS") => Object.assign(new Amo(code), { Name });
const storedFund = (code?: string, name?: string) =>
  Object.assign(newFund(code, name), { Id: "A1", TimeStampDatas: "1" });

it("sends a new fund whole and a stored one by its identifier", () => {
  const sent = (Amo: Amo) => asSent(support({ Amo }));
  expect(sent(storedFund())).toMatchObject({ AmoId: "A1", RegimeCode: "01" });
  expect(sent(storedFund())).not.toHaveProperty("Amo");
  expect(buildWithProperties(sent(newFund()), AmoSupport).getAmoCode()).toBe("017510001");
});

it.each([
  ["020250001", "020210001"],
  ["010150001", "010150001"],
  [null, ""],
])("seeks the convention of fund %s under %j", (code, criterion) => {
  expect(support({ Amo: code ? newFund(code) : null }).getSecondaryEndPoint()).toBe(criterion);
});

it("has an ALD or a maternity period only with its flag", () => {
  const [end, later] = [day("2024-06-15"), day("2024-06-16")];
  expect(support().isAldBeneficiaryPeriod(end)).toBe(false);
  expect(support().isMaternityPeriod(end)).toBe(false);
  const flagged = support({
    AldBeneficiary: true,
    AldBeneficiaryEnd: end,
    AmoCoverageText: "100 % si ALD",
    ChildBirthAtOtherDate: true,
    MaternityRiskEndDate: end,
  });
  expect([end, later, null].map((date) => flagged.isAldBeneficiary(date))).toEqual([true, false, true]);
  expect([end, later].map((date) => flagged.isMaternityPeriod(date))).toEqual([true, false]);
});

it.each([
  [RiskType.Maternity, true, true, "01", "2024-06-15", true],
  [RiskType.Disease, false, true, "01", "2024-06-15", true],
  [RiskType.Disease, true, false, "01", "2024-06-15", true],
  [RiskType.Disease, true, true, "01", "2024-06-15", false],
  [RiskType.Disease, true, true, "01", "2024-07-01", true],
  [RiskType.Disease, true, true, "04", "2024-07-01", false],
])(
  "from the rights service suits risk %s, ALD %s, forced %s, regime %s, care on %s: %s",
  (risk, isAld, isForced, regime, careDate, isUsable) => {
    const fromADRi = Object.assign(new AmoSupportFromVitaleADRi(), {
      AldBeneficiary: true,
      AldBeneficiaryBegin: day("2024-07-01"),
    });
    const care: PrescribedCare = {
      amoRefDate: day("2024-06-01"),
      riskType: risk,
      isLinkedToAld: isAld,
      isAldForced: isForced,
      regimeCode: regime,
      careDate: day(careDate),
    };
    expect(fromADRi.isADRiDatasUsable(care)).toBe(isUsable);
    expect(support().isADRiDatasUsable(care)).toBe(false);
  },
);

it("follows the rights of basic AME where the rights service gave no period", () => {
  setToday("2024-06-15");
  const answer = adriAnswer({
    VitaleMutual: {
      Mutnum: "75500025",
      EffectiveGuaranties: "NNNNNNNN",
      VitaleMutualRights: [{ RightsEnd: "2024-12-31T00:00:00" }],
    },
  });
  const [amo, amc] = [answer.toAmoSupport(), answer.toVitaleAmcSupport()];
  expect(amo.isADRiRightsOpened(day("2024-06-15"))).toBe(false);
  expect(amo.isADRiRightsOpened(day("2024-06-15"), amc)).toBe(true);
  expect(amo.isADRiAmoRightsPeriodFromADRiAmeB(amc)).toBe(true);
  amo.ADRiRightsPeriodEnd = day("2024-03-31");
  expect(amo.isADRiRightsOpened(day("2024-06-15"), amc)).toBe(false);
});

it("writes its AMO service into group 104 only when the attestation shows one", () => {
  const group = Object.assign(new Group104(), { P15: "" });
  const service = support({ BeneficiaryAmoServiceCode: 1, BeneficiaryAmoServiceBegin: day("2024-01-01") });
  service.updateGroup104WithBeneficiaryAmoService(group);
  expect(group.P15).toBe("");
  service.BeneficiaryAmoService = true;
  service.updateGroup104WithBeneficiaryAmoService(group);
  expect(group).toMatchObject({ P15: "01", P16: "202401010000", P17: "" });
});

describe("the description", () => {
  const full = () =>
    support({
      Amo: newFund(),
      LocalPlan: true,
      AldBeneficiary: true,
      AldBeneficiaryBegin: day("2024-01-01"),
      WarPensioner: true,
      AmoCoverageText: "ALD",
    });

  it("is a sentence or a list", () => {
    const tables = new AmoRateGettingContext();
    vi.spyOn(tables, "getAmoRateAndExemptionCodeHtmlTextFromCoverageText").mockReturnValue("90 %");
    expect(full().getAmoSupportDescription(tables)).toBe(
      "Rattaché à la caisse Cpam Paris (01 751 0001), bénéficiaire du <strong>régime local</strong> Alsace-Moselle et du <strong>protocole ALD</strong> à partir du 01/01/2024, <strong>pensionné de guerre</strong>, avec une prise en charge de 90 %.",
    );
    expect(full().getAmoSupportDescription(tables, true)).toBe(
      "- Code AMO : 01 751 0001<br/>- <strong>Régime local</strong> Alsace-Moselle<br/>- <strong>Protocole ALD</strong> à partir du 01/01/2024<br/>- <strong>Pensionné de guerre</strong><br/>- Prise en charge de 90 %",
    );
  });

  it("encodes the fund's name and doesn't mention a war pension alone", () => {
    expect(support({ Amo: newFund("017510001", "A & B"), WarPensioner: true }).getAmoSupportDescription()).toBe(
      "Rattaché à la caisse A &amp; B (01 751 0001)",
    );
  });

  it.each([
    [{ Amo: storedFund("017510001", "OTHER") }, true],
    [{ Amo: newFund("017510002") }, false],
    [{ AmoCoverageText: "ald" }, false],
    [{ AldBeneficiaryEnd: emptyDate() }, false],
    [{ LocalPlan: null }, false],
  ])("is the same or not with %j", (changes, isSame) => {
    expect(full().isSameAmoSupportDescription(Object.assign(full(), changes))).toBe(isSame);
  });
});

it.each([
  [RiskType.WorkAccident, () => storedFund(), () => storedFund("026910001"), true],
  [RiskType.Disease, () => newFund(), () => storedFund("026910001"), false],
  [RiskType.Disease, () => newFund(), () => storedFund("017510001", "OTHER"), true],
  [RiskType.Disease, () => storedFund(), () => storedFund("017510001", "Cpam Paris"), true],
  [RiskType.Disease, () => storedFund(), () => storedFund("017510001", "OTHER"), false],
])(
  "takes the entered data of the support that it replaces, and its fund where that serves (%#)",
  (risk, own, other, takesFund) => {
    const [replacing, replaced] = [
      support({ Amo: own() }),
      support({ Amo: other(), SmgAmount: 12, ChildBirthAtOtherDate: true }),
    ];
    replacing.applyPrescriptionInfos(replaced, risk);
    expect(replacing).toMatchObject({ SmgAmount: 12, ChildBirthAtOtherDate: true });
    expect(replacing.Amo === replaced.Amo).toBe(takesFund);
  },
);

it("copies its coverage so that a screen follows", () => {
  const shown = toObservable(support({ AmoRightsDocumentType: AmoRightsDocumentType.NoPiece }));
  const listener = vi.fn();
  addChangeListener(shown, listener);
  engine.IAmoCoverageDatasHelper.applyAmo(support({ LocalPlan: true }), shown, true);
  expect(shown).toMatchObject({ LocalPlan: true, AmoRightsDocumentType: AmoRightsDocumentType.NoPiece });
  expect(listener).toHaveBeenCalledOnce();
  expect(() => engine.IChildBirthDatasHelper.apply(shown, null)).toThrow("« to »");
});
