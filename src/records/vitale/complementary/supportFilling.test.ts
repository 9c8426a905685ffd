/*
 * Checks the AMC supports built from a beneficiary's mutual, complementary organisation and AMO
 * service. The fixtures supply either a card made of groups or an answer of the rights service,
 * and the tests read the support that comes out at the end, so reading, choice of period and
 * copying are covered together.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { AmcDataType } from "../../../codes/amc/AmcDataType.js";
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { PatientAmcSupport } from "../../amc/support/PatientAmcSupport.js";
import { Group104 } from "../../groups/vitale/Group104.js";
import { chosenBeneficiary } from "../insured/chosenBeneficiary.js";
import { adriAnswer, amcGroup, chosenCard, day, mutualGroup, readCard, setToday } from "../vitale.fixture.js";

// The period shown depends on the current date, so the expected periods below hold only for this
// day.
beforeEach(() => setToday("2024-06-15"));

const supportOf = (beneficiary: Record<string, unknown>) => chosenCard(beneficiary).toVitaleAmcSupport(true);

describe("the support of a mutual", () => {
  it.each(["000000000000", ""])("stays open where its end reads %j", (P02) => {
    const support = supportOf({ G107: mutualGroup({ G108: [{ P01: "202401010000", P02 }] }) });
    expect(support?.isRightsOpened(day("2030-06-15"))).toBe(true);
    expect(support?.isRightsOpened(day("2023-12-31"))).toBe(false);
    // Writing the support back must give an empty end, even where the card had zeros.
    const group = new Group104();
    support?.addGroup107_Or_109(group, "", AmcFlowType.InFse);
    expect(group.G107?.G108).toMatchObject([{ P01: "202401010000", P02: "" }]);
  });

  const past = { P01: "202301010000", P02: "202312310000" };
  // Ends on the very day set as today, which shows that the last day still belongs to the period.
  const current = { P01: "202401010000", P02: "202406150000" };
  const [next, later] = [{ P01: "202501010000" }, { P01: "202601010000" }];

  // In the second case both periods are still to come and rank alike, so the first in the list
  // wins: 2026 is shown although 2025 is nearer.
  it.each([
    [[past, next, current], "2024-01-01"],
    [[past, later, next], "2026-01-01"],
    [[past], "2023-01-01"],
  ])("shows today's period, else the first to come, else a past one", (G108, begin) => {
    const support = supportOf({ G107: mutualGroup({ G108 }) });
    expect(support).toMatchObject({
      RightsPeriodOpened: true,
      RightsPeriodBegin: day(begin),
      DataType: AmcDataType.Mutual,
    });
    // Choosing one period to show must not remove the others, which still decide whether rights
    // are open at another date.
    expect(support?.rightsPeriods).toHaveLength(G108.length);
  });

  // The code is the first ten characters of the contract. An organisation number of zeros gives no
  // code but keeps the contract, and without a type both are dropped.
  it.each([
    ["1", "0000123456RESERVE", "0000123456RESERVE", "0000123456"],
    ["1", "0000000000RESERVE", "0000000000RESERVE", ""],
    ["", "0000123456RESERVE", "", ""],
  ])("takes its organisation from a contract of type %j: %s", (P04, P05, AssociatedServicesContract, AmcCode) => {
    expect(supportOf({ G107: mutualGroup({ P04, P05 }) })).toMatchObject({ AssociatedServicesContract, AmcCode });
  });

  it("is basic AME with all guaranties on the attestation that an answer gives", () => {
    // The number 75500025 marks basic AME and is replaced by 75500017 on the attestation. The
    // guaranties must therefore be decided from the original number, or the eight N would stay.
    const beneficiary = chosenBeneficiary(
      adriAnswer({ VitaleMutual: { Mutnum: "75500025", EffectiveGuaranties: "NNNNNNNN" } }),
    );
    const support = beneficiary.toPatientAmcSupport(null);
    expect(support).toBeInstanceOf(PatientAmcSupport);
    expect(support).toMatchObject({
      Mutnum: "75500017",
      CmuOrAmeType: CmuOrAmeType.AmeB,
      EffectiveGuaranties: "OOOOOOOO",
    });
    // Only the support gets the eight O. The mutual keeps its eight N, which the screen hides for
    // AME.
    expect(beneficiary.VitaleMutual?.uiIsEffectivesGuarantiesVisible()).toBe(false);
    expect(beneficiary.VitaleMutual?.uiGetDisplayableMutnumAndDescription()).toBe(
      "75500017 (AME (Aide Médicale d'Etat))",
    );
  });
});

describe("the support of a complementary organisation", () => {
  it("prevails over a mutual, joins the AMO service and may be open-ended", () => {
    // The card has a service, a mutual and an organisation at once. The empty Mutnum shows that
    // the mutual was left out, and the data type that the service was kept.
    const support = supportOf({ P15: "11", G107: mutualGroup(), G109: amcGroup({ P06: "000000000000" }) });
    expect(support).toMatchObject({
      DataType: AmcDataType.BeneficiaryAmoServiceAndAmc,
      BeneficiaryAmoServiceCode: 11,
      Mutnum: "",
      AmcCode: "0000123456",
      MembershipNumber: "4711",
      RoutingCode: "AB",
      DomainName: "amc.fr",
    });
    expect(supportOf({ G109: amcGroup({ P06: "000000000000" }) })?.isRightsOpened(day("2030-06-15"))).toBe(true);
  });

  it("keeps nothing of half an address", () => {
    // Only the domain name is blank here, yet the routing code and host identifier must go too.
    expect(supportOf({ G109: amcGroup({ P09: "" }) })).toMatchObject({
      RoutingCode: "",
      HostIdentifier: "",
      DomainName: "",
    });
  });
});

it("makes a support of an AMO service alone, but no attestation", () => {
  const card = chosenCard({ P15: "10" });
  expect(card.toVitaleAmcSupport()?.DataType).toBe(AmcDataType.BeneficiaryAmoService);
  expect(chosenBeneficiary(card).toPatientAmcSupport(null)).toBeNull();
  expect(chosenBeneficiary(card).isComplementaryInVitale()).toBe(false);
  expect(chosenCard().toVitaleAmcSupport()).toBeNull();
  // This card has no chosen beneficiary, which is an error rather than a null support.
  expect(() => readCard().toVitaleAmcSupport()).toThrow("La propriété VitaleBeneficiary vaut null.");
});

const service = { BeneficiaryAmoServiceCode: 1, ADRiBeneficiaryAmoRightsSupportCode: "3" };

// A code given by the organisation or the mutual wins over that of the service, as 4 over 3. Where
// they give none, the 3 of the service must survive the copying.
it.each([
  [{ BeneficiaryAmoServiceCode: 13 }, "5"],
  [{ VitaleAmc: { AmcCode: "123456", ADRiRightsSupportCode: "4" } }, "4"],
  [{ ...service, VitaleAmc: { AmcCode: "123456" } }, "3"],
  [{ ...service, VitaleMutual: { Mutnum: "12345678" } }, "3"],
  [{ ...service, VitaleMutual: { Mutnum: "12345678", ADRiRightsSupportCode: "4" } }, "4"],
])("keeps the proof of rights that an answer names: %j", (beneficiary, ADRiRightsSupportCode) => {
  const answer = adriAnswer(beneficiary);
  // Differs from the day set as today, so the support can only have taken it from the answer.
  answer.adriQueryDate = day("2024-06-14");
  expect(answer.toVitaleAmcSupport()).toMatchObject({ ADRiRightsSupportCode, ADRiQueryDate: day("2024-06-14") });
});
