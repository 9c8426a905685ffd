/*
 * Checks a card record from the groups of a read to what is sent, stored, rebuilt and written back
 * as groups. The fixtures give a valid card, and a test overrides only the fields it is about; the
 * P and G keys are those of the groups. Most comparisons go through isSameVitaleDatas, so they
 * cover the nested records too. The last tables exercise the search for a beneficiary and the
 * choice of a call to the rights service, both static operations of VitaleGeneric that take the
 * card as an argument.
 */
import { describe, expect, it, vi } from "vitest";
import { eADRiCallType } from "../../../codes/cards/eADRiCallType.js";
import { BeneficiaryType } from "../../../codes/people/patients/BeneficiaryType.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { buildParamJSon } from "../../../foundation/objects/Json.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { globals } from "../../../shared.js";
import { areSameDatas } from "../frame/VitaleHelper.js";
import { amcGroup, beneficiaryGroup, chosenCard, day, handedBack, mutualGroup, readCard } from "../vitale.fixture.js";
import { chosenBeneficiary } from "./chosenBeneficiary.js";
import { VitaleCard } from "./VitaleCard.js";
import { VitaleGeneric } from "./VitaleGeneric.js";

/**
 * A full round trip: the card is written as JSON, handed back by the fixture and built again as a
 * VitaleCard, which also runs the source check of the records.
 */
const rebuilt = (card: VitaleCard) => buildWithProperties(handedBack(buildParamJSon(card)), VitaleCard);

describe("a card read", () => {
  it("reaches the host with its source at every level", () => {
    const card = readCard({ G102: { P01: "00" }, G104: [beneficiaryGroup({ G107: mutualGroup(), G109: amcGroup() })] });
    const json = asSent(card);
    // 1 is the source value of a card. Each nested record has to repeat it, since each class
    // checks its own source when it is rebuilt.
    const fromCard = { VitaleDataSource: 1 };
    expect(json).toMatchObject({
      ...fromCard,
      SerialNumber: "000000004711",
      VitaleCdcFormat: 1,
      VitaleBeneficiary: null,
      VitaleFamilyAmoService: fromCard,
      VitaleBeneficiaries: [
        {
          ...fromCard,
          Birthday: "14/08/1955",
          VitaleAmoRights: [fromCard],
          VitaleCoverages: [fromCard],
          VitaleAmc: fromCard,
          VitaleMutual: { ...fromCard, Mutnum: "12345678", VitaleMutualRights: [fromCard] },
        },
      ],
    });
    // toMatchObject lets extra keys pass, so unwanted ones need their own check: identifiers, the
    // user stamp, and names that start with a lowercase letter or an underscore.
    // VitaleBeneficiaryId is left out because it is null here.
    expect(JSON.stringify(json)).not.toMatch(/"(Id|UserStamp|VitaleBeneficiaryId|[a-z_]\w*)":/);
  });

  // The middle row covers lists that are null in a fresh read: areSameDatas takes an absent list
  // and an empty one as equal.
  it.each([
    ["as it is", {}],
    ["without periods", { G105: null, G106: null, G107: mutualGroup({ G108: null }) }],
    ["with open complementary rights", { G107: mutualGroup(), G109: amcGroup({ P06: "" }), G111: { P01: "RUF" } }],
  ])("is the same data once stored and rebuilt, %s", (_, beneficiary) => {
    const card = rebuilt(chosenCard(beneficiary));
    // Compared from both sides, since each record runs its own comparison and one side could
    // overlook a difference that the other sees.
    expect(card.isSameVitaleDatas(chosenCard(beneficiary))).toBe(true);
    expect(chosenCard(beneficiary).isSameVitaleDatas(card)).toBe(true);
  });

  it("still has its open rights and its ALD once rebuilt", () => {
    const card = rebuilt(chosenCard());
    // An empty P02 is an open end. It has to come back as empty, not as a date, or the rights
    // would look closed.
    expect(card.toGroup101().G104?.[0]?.G105).toMatchObject([{ P01: "202401010000", P02: "" }]);
    expect(VitaleGeneric.getADRiCallType(card, day("2024-06-15"), day("2024-06-15"))).toBe(12);
  });

  it("gets the chosen beneficiary back into the list that a request left it out of", () => {
    const card = readCard({ G104: [beneficiaryGroup({ P03: "PAUL" }), beneficiaryGroup()] });
    card.VitaleBeneficiary = card.VitaleBeneficiaries?.[1] ?? null;
    const { VitaleBeneficiaries, VitaleBeneficiary } = rebuilt(card);
    expect(VitaleBeneficiaries?.map(({ FirstName }) => FirstName)).toEqual(["PAUL", "MARIE"]);
    // toBe asks for the same object, not an equal one: a change to the chosen beneficiary must
    // also show in the list. PAUL stays first, so the chosen one returns to its own place.
    expect(VitaleBeneficiaries?.[1]).toBe(VitaleBeneficiary);
  });

  it("sends only the chosen beneficiary from a web page", () => {
    // The other settings are spread in so that only isInHtml changes.
    vi.stubGlobal("KelmConfig", { ...globals.KelmConfig, isInHtml: true });
    expect(asSent(chosenCard())).not.toHaveProperty("VitaleBeneficiaries");
  });

  // The second column overrides the beneficiary's group and the third the insured person's. Each
  // row changes one thing, so a field forgotten by the comparison makes its own row fail.
  it.each([
    ["serial number", {}, { P02: "4712" }],
    ["family service", {}, { G102: { P01: "05" } }],
    ["work accident", {}, { G103: { P01: "017510001" } }],
    ["address", { P06: "13 RUE DES LILAS" }, {}],
    ["end of rights", { G105: [{ P01: "202401010000", P02: "202412310000" }] }, {}],
    ["coverage", { G106: [{ P03: "0", P04: "0105" }] }, {}],
    ["mutual number", { G107: mutualGroup({ P01: "87654321" }) }, {}],
    ["mutual period", { G107: mutualGroup({ G108: [] }) }, {}],
    ["claims address", { G109: amcGroup({ P09: "other.fr" }) }, {}],
  ])("differs by its %s", (_, beneficiary, insured) => {
    // Both cards carry both complementaries, so the mutual and claims rows differ by one value and
    // not by the presence of a record. The row is spread last and wins over these defaults.
    const complementaries = { G107: mutualGroup(), G109: amcGroup() };
    expect(
      chosenCard(complementaries).isSameVitaleDatas(chosenCard({ ...complementaries, ...beneficiary }, insured)),
    ).toBe(false);
  });

  it("compares periods in any order, each only once", () => {
    const [a, b] = [{ P01: "202301010000" }, { P01: "202401010000" }];
    expect(chosenCard({ G105: [a, b] }).isSameVitaleDatas(chosenCard({ G105: [b, a] }))).toBe(true);
    // The first a takes the only a of the other list, which is then removed. The second a finds
    // just b, so the lists differ although each of their entries exists on the other side.
    expect(chosenCard({ G105: [a, a] }).isSameVitaleDatas(chosenCard({ G105: [a, b] }))).toBe(false);
    expect(areSameDatas([null, chosenCard()], [chosenCard(), null])).toBe(true);
    expect(chosenCard().isSameVitaleDatas(null)).toBe(false);
  });

  it("keeps the end of a long serial number and takes a portable reader's date", () => {
    // The serial number has 14 characters and keeps its last 12, so "12" is dropped at the front.
    // The date in G110 wins over the one the group gives.
    const card = readCard({ P02: "12345678901234", G110: { P01: "201805150000" } });
    expect(card).toMatchObject({ SerialNumber: "345678901234", RightDate: day("2018-05-15") });
  });

  it("is refused without a beneficiary", () => {
    expect(() => readCard({ G104: [] })).toThrow("g101.G104 == null || g101.G104.length == 0");
  });

  // Source 2 is known and shown by its text, while 9 is no member of the enum and is shown as a
  // number. The last row has the wrong source on a nested record, so the message names the nested
  // class and not VitaleCard.
  it.each([
    [{ VitaleDataSource: 2 }, "(ADR) ne correspond pas à celui géré (carte Vitale) par la classe « VitaleCard »."],
    [{ VitaleDataSource: 9 }, "(Valeur inconnue coté client : 9)"],
    [{ VitaleBeneficiary: { VitaleAmc: { VitaleDataSource: 2 } } }, "« VitaleAmcCard »"],
  ])("is not rebuilt from the data of another source: %j", (json, message) => {
    expect(() => buildWithProperties(json, VitaleCard)).toThrow(message);
  });
});

describe("the groups of a card", () => {
  it("hold the insured person and the chosen beneficiary only", () => {
    const card = readCard({
      P03: "203012311530",
      P09: "7",
      P12: "001",
      G102: { P01: "00" },
      G104: [beneficiaryGroup(), beneficiaryGroup({ P03: "X".repeat(30), P13: "2", P15: "11" })],
    });
    card.VitaleBeneficiary = card.VitaleBeneficiaries?.[1] ?? null;
    // Fields are brought to their written form: the time 1530 becomes 0000, key "7" becomes "07",
    // centre "001" is filled with a space, and a name of 30 letters is cut to 27. The family
    // service has code 00, so its missing dates are zeros, whereas the beneficiary's service 11
    // leaves P16 and P17 empty.
    expect(card.toGroup101()).toMatchObject({
      P02: "000000004711",
      P03: "203012310000",
      P04: "0",
      P08: "2550814168025",
      P09: "07",
      P10: "01",
      P11: "751",
      P12: "001 ",
      G102: { P01: "00", P02: "000000000000", P03: "000000000000" },
      G103: null,
      G104: [
        {
          P01: "DUPONT",
          P02: "MARTIN",
          P03: "X".repeat(27),
          P10: "00",
          P11: "",
          P12: "195508140000",
          P13: "2",
          P14: "00",
          P15: "11",
          P16: "",
          P17: "",
        },
      ],
    });
    // In the fund's code the centre is filled with a zero instead of a space: 01, 751 and 0001.
    expect(card.getAmoCode()).toBe("017510001");
  });

  it("list periods from the earliest, and no coverage without a code", () => {
    // The entry without a start comes before the one of 2024, the code "0000" is dropped, and
    // "100" is written as "0100".
    const G106 = [
      { P01: "202401010000", P03: "2", P04: "100" },
      { P04: "0000" },
      { P02: "202312310000", P03: "0", P04: "0102" },
    ];
    expect(chosenBeneficiary(chosenCard({ G105: null, G106 })).toGroup104()).toMatchObject({
      P16: "000000000000",
      G105: null,
      G106: [
        { P01: "", P02: "202312310000", P03: "0", P04: "0102" },
        { P01: "202401010000", P02: "", P03: "2", P04: "0100" },
      ],
    });
  });

  // The key is 97 less the remainder of the number divided by 97: 2550814168025 leaves 59, which
  // gives 38. Key 39 therefore fails, and the last number has 12 digits instead of 13.
  it.each([
    ["2550814168025", "38", { P01: "2550814168025", P02: "38" }],
    ["2550814168025", "39", undefined],
    ["255081416802", "38", undefined],
  ])("identify the beneficiary by the NIR %s %s only if it is valid", (P09, P10, fields) => {
    const group = chosenCard({ P09, P10 }).toGroup1160();
    expect(group ? { P01: group.P01, P02: group.P02 } : undefined).toEqual(fields);
  });
});

// The twins differ only by rank. Rank 0 rules nobody out and finds both, a rank given as text
// still matches, and 2055 finds 1955 because a birthday may be a century off. Another regime,
// number, rank, type or decade finds nobody.
it.each([
  [{}, 1],
  [{ RegimeCode: "01", BeneficiaryType: 0 }, 1],
  [{ BeneficiaryType: BeneficiaryType.None }, 1],
  [{ BirthRank: "1" as unknown as number }, 1],
  [{ BirthRank: 0 }, 2],
  [{ Birthday: "14/08/2055" }, 1],
  [{ Birthday: "14/08/1965" }, 0],
  [{ RegimeCode: "02" }, 0],
  [{ SocialSecurityNumber: "155081416802538" }, 0],
  [{ BirthRank: 3 }, 0],
  [{ BeneficiaryType: 6 }, 0],
])("finds the expected beneficiary among twins: %j", (changes, count) => {
  const card = readCard({ G104: [beneficiaryGroup(), beneficiaryGroup({ P13: "2" })] });
  const expected = { Birthday: "14/08/1955", BirthRank: 1, SocialSecurityNumber: "255081416802538", ...changes };
  expect(VitaleGeneric.matchBeneficiary(card, expected)).toHaveLength(count);
});

// An exact year wins, so 2015 and 1915 each find one person although they share day and month.
// Without an exact match, 2055 falls back on 1955, but 1855 does not.
it.each([
  ["05/05/2015", ["05/05/2015"]],
  ["05/05/1915", ["05/05/1915"]],
  ["14/08/2055", ["14/08/1955"]],
  ["14/08/1855", []],
])("a birthday of %s on file is that of %j on the card, whatever ancestor shares its day", (Birthday, found) => {
  const birthdays = ["", "191505050000", "201505050000", "195508140000"];
  const card = readCard({ G104: birthdays.map((P12) => beneficiaryGroup({ P12 })) });
  const expected = { Birthday, BirthRank: 1, SocialSecurityNumber: "255081416802538" };
  expect(VitaleGeneric.matchBeneficiary(card, expected).map((person) => person.Birthday)).toEqual(found);
});

describe("the reason to ask the rights service", () => {
  const ended = [{ P01: "202301010000", P02: "202403310000" }];

  // Rows with several reasons fix their order: ended AMO rights come before an ended mutual, and
  // an ended mutual before an ended AMC. A mutual without a number gives no reason, even with
  // ended periods.
  it.each([
    ["None", { G107: mutualGroup(), G109: amcGroup(), G105: ended }],
    ["None", { G107: mutualGroup({ P01: "", G108: ended }) }],
    ["TargetedVitaleAld", { G106: [{ P02: "201001010000", P03: "1", P04: "0100" }], P15: "01" }],
    ["TargetedVitaleCmuC", { P15: "03", G107: mutualGroup({ P01: "22222228" }) }],
    ["TargetedVitaleCmuC", { G107: mutualGroup({ P01: "99999997" }) }],
    ["TargetedVitaleTpiACS", { P15: "13" }],
    ["TargetedVitaleTpiACS", { G107: mutualGroup({ P01: "22222228", G108: ended }) }],
    ["TargetedVitaleAmoObsolete", { G105: null, G107: mutualGroup({ G108: ended }) }],
    ["TargetedVitaleMutualObsolete", { G107: mutualGroup({ G108: ended }), G109: amcGroup({ P06: "202403310000" }) }],
    ["TargetedVitaleAmcObsolete", { G109: amcGroup({ P06: "202403310000" }) }],
    ["TargetedVitaleAmoBeneficiaryObsolete", { P15: "11", P17: "202403310000" }],
  ] as const)("is %s for %j", (type, beneficiary) => {
    // The null removes the fixture's coverages, and a row that needs one puts it back because it
    // is spread later.
    const card = chosenCard({ G106: null, ...beneficiary });
    // The first date is the last day of the ended rights, the second is after it. AMO rights that
    // end on 31 March still give None, while a mutual with the same end is obsolete.
    expect(VitaleGeneric.getADRiCallType(card, day("2024-03-31"), day("2024-06-15"))).toBe(eADRiCallType[type]);
  });

  it("is the missing card without data", () => {
    expect(VitaleGeneric.getADRiCallType(null, new Date(), new Date())).toBe(eADRiCallType.TargetedVitaleMissing);
  });
});
