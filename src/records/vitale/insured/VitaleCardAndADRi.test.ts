/*
 * Checks how a merged view answers when it stands on a card, on a rights-service answer, or on
 * both, and what such an answer gives for an AMO support. Fixture builders supply a plain card and
 * answer, and each case overrides the fields it is about. The first group sets card and answer
 * against each other, so an expected value tells which source was read. The second pins the day
 * first, because the ALD of a support depends on the date.
 */
import { describe, expect, it } from "vitest";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { adriAnswer, beneficiaryGroup, chosenCard, day, mutualGroup, readCard, setToday } from "../vitale.fixture.js";
import { chosenBeneficiary } from "./chosenBeneficiary.js";
import type { VitaleADRi } from "./VitaleADRi.js";
import type { VitaleCard } from "./VitaleCard.js";
import { VitaleCardAndADRi } from "./VitaleCardAndADRi.js";

/**
 * Goes past `buildVitaleCardAndADRi`, which returns null for two nulls, so that the constructor's
 * own exceptions can be seen.
 */
const merge = (card: VitaleCard | null, answer: VitaleADRi | null) => new VitaleCardAndADRi([card, answer]);

describe("merged data", () => {
  it("don't exist without any data", () => {
    expect(VitaleCardAndADRi.buildVitaleCardAndADRi(null, null)).toBeNull();
    expect(() => merge(null, null)).toThrow("« VitaleCardAndADRi » ne peut pas contenir que des valeurs null.");
    // Two sources of one kind are refused, even though both hold data.
    expect(() => new VitaleCardAndADRi([chosenCard(), chosenCard()])).toThrow("même type de source « carte Vitale ».");
  });

  it("answer from the card alone, as it is at each read", () => {
    const card = chosenCard();
    const merged = VitaleCardAndADRi.buildVitaleCardAndADRi(card, null);
    // The card changes after the view is built: a view that had copied its values would still give
    // the old code.
    card.RegimeCode = "02";
    expect(merged?.RegimeCode).toBe("02");
    // The priority source names the one that holds data, here the card, while the view's own
    // source stays the merged kind even with a card alone.
    expect(merged?.getVitalePriorityLevelDataSource()).toBe(eVitaleDataSource.VitaleCard);
    expect(merged?.getVitaleDataSource()).toBe(eVitaleDataSource.VitaleCardAndADRiQuery);
  });

  it("take values and operations from the answer even where it is empty, and missing children from the card", () => {
    const card = chosenCard(
      { G107: mutualGroup() },
      { G102: { P01: "05", P02: "202401010000" }, G103: { P01: "017510002" } },
    );
    // The answer has a family service with a code but no dates, and no work accident. So
    // `ServiceBegin` stays null although the card's service has a begin, and the accident's fund
    // comes from the card.
    const merged = merge(card, adriAnswer({}, { CaisseCode: "691", VitaleFamilyAmoService: { ServiceCode: 5 } }));
    const beneficiary = chosenBeneficiary(merged);
    expect(merged.getVitaleCard()).toBe(card);
    // One source builds the whole group: P11 is the answer's 691, and an empty P02 is not filled
    // in from the card.
    expect(merged.toGroup101()).toMatchObject({ P02: "", P11: "691" });
    expect(merged.VitaleFamilyAmoService?.ServiceBegin).toBeNull();
    expect(merged.VitaleWorkAccident?.AmoCode).toBe("017510002");
    expect(beneficiary.Address3).toBe("");
    expect(beneficiary.getVitaleCoverage(new Date())).toBeNull();
    expect(beneficiary.getVitaleCoveragesDataSource()).toBe(eVitaleDataSource.ADRiQuery);
    expect(beneficiary.VitaleMutual?.getOriginalMutnum()).toBe("12345678");
    expect(beneficiary.VitaleAmc).toBeNull();
    expect(merged.toVitaleAmcSupport()).toBeNull();
  });

  it("list each person and each period once, the answer's first", () => {
    const card = readCard({ G104: [beneficiaryGroup({ P03: "PAUL", P12: "198001010000" }), beneficiaryGroup()] });
    const VitaleAmoRights = [{ RightsBegin: "2025-01-01T00:00:00" }, { RightsBegin: "2024-01-01T00:00:00" }];
    // The card's second person has the answer's birthday and birth rank, so MARIA and MARIE count
    // as one, shown under the answer's name and ahead of PAUL.
    const people = merge(card, adriAnswer({ FirstName: "MARIA", VitaleAmoRights })).VitaleBeneficiaries;
    expect(people?.map(({ FirstName }) => FirstName)).toEqual(["MARIA", "PAUL"]);
    expect(people?.[0]?.VitaleAmoRights?.map(({ RightsBegin }) => RightsBegin)).toEqual([
      day("2025-01-01"),
      day("2024-01-01"),
    ]);
  });

  it("keep a couple born on one day apart", () => {
    // The two groups differ in P03 alone, so birthday and birth rank can't tell them apart, yet
    // both must stay in the list.
    const card = readCard({ G104: [beneficiaryGroup(), beneficiaryGroup({ P03: "PAUL" })] });
    expect(merge(card, adriAnswer()).VitaleBeneficiaries?.map(({ FirstName }) => FirstName)).toEqual(["MARIE", "PAUL"]);
  });
});

describe("an answer of the rights service", () => {
  it("gives its support the nearest rights, its ALD at the date asked and its proof", () => {
    setToday("2024-06-15");
    const answer = adriAnswer(
      {
        VitaleAmoRights: [{ RightsEnd: "2023-12-31T00:00:00" }, { RightsBegin: "2024-01-01T00:00:00" }],
        VitaleCoverages: [{ CoverageEnd: "2024-03-31T00:00:00", AldCode: 1, ContextCode: 100 }],
      },
      { ADRiRightsSupportCode: "6" },
    );
    // Without a reference date the coverage is judged today, 15 June, after its end on 31 March.
    expect(answer.toAmoSupport().AldBeneficiary).toBe(false);
    // On the reference date, 1 March, the same coverage still runs, so the support below has the
    // ALD and its end. The query date is passed on, but doesn't decide the coverage.
    Object.assign(answer, { adriQueryDate: day("2024-06-14"), adriQueryReferenceDate: day("2024-03-01") });
    expect(merge(chosenCard(), answer).toAmoSupport()).toMatchObject({
      AmoRightsDocumentType: AmoRightsDocumentType.VitaleADRi,
      ADRiQueryDate: day("2024-06-14"),
      ADRiRightsPeriodBegin: day("2024-01-01"),
      ADRiRightsPeriodEnd: null,
      ADRiRightsSupportCode: "6",
      AldBeneficiary: true,
      AldBeneficiaryEnd: day("2024-03-31"),
      AmoCoverageText: "",
      Amo: { Id: null, CaisseCode: "751" },
    });
  });

  it("hides the missing mandatory rights of an AME patient, unlike a card", () => {
    // Both patients lack a mandatory period; the display hides that only when the priority source
    // is the rights service.
    expect(adriAnswer({ VitaleMutual: { Mutnum: "75500025" } }).uiIsAmoRightsPeriodsVisible()).toBe(false);
    expect(chosenCard({ G105: null, G107: mutualGroup({ P01: "75500017" }) }).uiIsAmoRightsPeriodsVisible()).toBe(true);
  });
});
