/*
 * Exercises a complementary support through its public methods: comparison with another support or
 * with the card, the checks made before a DRE, the reading of EDI numbers, the handling of a
 * coverage answer and the writing of groups 107 and 109. Supports come from fixture builders named
 * for their source (card, patient, ADRI), and the source matters, since the same fields can lead
 * to another group or EDI number. Most cases are tables whose rows hold the fields and the
 * expected answers. The group tests share one helper that writes into a fresh beneficiary and
 * hands it back.
 */
import { describe, expect, test, vi } from "vitest";
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { AmcPecResponseThirdPayingMode } from "../../../codes/amc/AmcPecResponseThirdPayingMode.js";
import { AmcThirdPayingService } from "../../../codes/amc/AmcThirdPayingService.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { eAcsTpiFlowType } from "../../../codes/amc/eAcsTpiFlowType.js";
import { emptyDate } from "../../../foundation/objects/Values.js";
import { HostDouble } from "../../../shell/bridge/HostDouble.fixture.js";
import { Group104 } from "../../groups/vitale/Group104.js";
import {
  adriSupport,
  cardSupport,
  patientSupport,
  rightsOfYear,
  type SupportFields,
  serviceOfYear,
} from "../amcSupports.fixture.js";
import { RightsPeriod } from "../rights/RightsPeriod.js";
import type { AmcSupportBase } from "./AmcSupportBase.js";

const { InDre, InFse, InFseByCoordinatedManagement, InDrp } = AmcFlowType;
/**
 * Months count from 0, so this is 15 June 2024: rights of 2024 are open on it and those of 2023
 * are closed.
 */
const june = new Date(2024, 5, 15);
const mutual = { mutnum: "12345678" };
/**
 * The leading zeros matter: comparison treats this code and "123456" as equal in separate
 * management, and group 109 receives it without them.
 */
const separate = { ManagementType: AmcManagementType.Separate, AmcCode: "0000123456" };

describe("the same complementary", () => {
  const acs = { CmuOrAmeType: CmuOrAmeType.AcsTpiA };

  // Each row gives the fields of the support asked, those of the other one, and the answer. The
  // two switch code rows swap the same fields and get opposite answers: a code "4" on the other
  // side must be matched, while one on the asking side is ignored. Zeros are padded away in
  // separate management only, so "0000123456" and "123456" differ as plain texts in single
  // management.
  test.each<[string, SupportFields, SupportFields, boolean]>([
    ["AMC codes apart from their zeros", separate, { ...separate, AmcCode: "123456" }, true],
    ["other AMC codes", separate, { ...separate, AmcCode: "654321" }, false],
    ["an open scheme on one side", separate, { ...separate, ...acs, ...rightsOfYear(2024) }, false],
    ["a closed scheme on one side", separate, { ...separate, ...acs, ...rightsOfYear(2023) }, true],
    ["other managements", separate, { AmcCode: "0000123456" }, false],
    ["zeros in single management", { AmcCode: "0000123456" }, { AmcCode: "123456" }, false],
    ["one scheme under two numbers", { mutnum: "99999997" }, { mutnum: "88888888" }, true],
    ["an AMC code that the server made null", mutual, { ...mutual, AmcCode: null }, true],
    ["a switch code here only", { ...mutual, StsSwitchCode: "4" }, mutual, true],
    ["a switch code there only", mutual, { ...mutual, StsSwitchCode: "4" }, false],
    ["an undecided contract with and without its number", acs, { mutnum: "11111119" }, true],
    ["two undecided contracts", acs, { mutnum: "22222228" }, false],
    ["no data", {}, {}, false],
  ])("%s", (_, own, others, isSame) => {
    const [support, other] = [patientSupport(own), patientSupport(others)];
    // Both sides get the same flow type, so the answer depends on the fields of the row alone.
    for (const each of [support, other]) each.setDesiredAcsTpiFlowType(eAcsTpiFlowType.StandardSvProcedure);
    expect(support.isSameComplementary(other, june)).toBe(isSame);
  });

  // The card below holds the rights of 2023. Forcing 2024 differs from it, forcing 2023 doesn't,
  // and forcing without any period counts as a difference because the card has one. Without the
  // forcing flag another period is ignored, and another mutual number makes the card irrelevant to
  // both answers.
  test.each<[SupportFields, boolean, boolean]>([
    [{ ...rightsOfYear(2024), RightsPeriodForcing: true }, true, false],
    [{ ...rightsOfYear(2023), RightsPeriodForcing: true }, false, false],
    [{ RightsPeriodForcing: true, EffectiveGuaranties: "ONNNNNNN" }, true, true],
    [{ ...rightsOfYear(2024), EffectiveGuaranties: "OOOOOOOO" }, false, false],
    [{ mutnum: "87654321", RightsPeriodForcing: true, EffectiveGuaranties: "ONNNNNNN" }, false, false],
  ])("%j forces the card's rights: %s; its guaranties: %s", (fields, rights, guaranties) => {
    const card = cardSupport({ ...mutual, ...rightsOfYear(2023) });
    const support = patientSupport({ ...mutual, ...fields });
    expect(support.isVitaleComplementaryRightsForced(card, june)).toBe(rights);
    expect(support.isVitaleEffectiveGuarantiesForced(card, june)).toBe(guaranties);
    expect(support.isVitaleComplementaryRightsForced(null, june)).toBe(false);
  });
});

describe("a DRE", () => {
  // The answers stand for the modes true, false and BothThirdPaying, in that order. The third is
  // true just where the first two are: "12" allows one mode and "62" the other, so neither allows
  // both.
  test.each([
    ["", [true, true, true]],
    ["12", [false, true, false]],
    ["62", [true, false, false]],
    ["32", [true, true, true]],
    ["00", [false, false, false]],
  ])("is allowed by the indicator %j", (ProcessingIndicator, allowed) => {
    const support = patientSupport({ ProcessingIndicator });
    expect([true, false, AmcThirdPayingService.BothThirdPaying].map((mode) => support.isDreAllowed(mode))).toEqual(
      allowed,
    );
  });

  test("has its address in a separate support with all three parts", () => {
    const address = { RoutingCode: "SM", HostIdentifier: "001", DomainName: "example.fr" };
    // The second support fails on an empty text, not a missing field; the third has the whole
    // address but lacks separate management.
    const supports = [
      { ...separate, ...address },
      { ...separate, ...address, HostIdentifier: "" },
      { ...mutual, ...address },
    ];
    expect(supports.map((fields) => patientSupport(fields).isFullDreAddressComponents())).toEqual([true, false, false]);
  });
});

// A leading 1 announces one type of two characters and one end point of three. A leading 2
// announces two types and four end points, and each type is paired with each end point. In "2MU
// 111222   333" the second type and the third end point are blank; of the eight pairs, only the
// wholly blank one is dropped, which leaves seven. The display texts skip blanks. Another leading
// digit, or a blank content, gives no criteria at all.
test.each([
  ["1RO123", "RO/123", "RO", "123"],
  ["2ROAB111222", "RO/111 RO/222 RO/ RO/ AB/111 AB/222 AB/ AB/", "RO et AB", "111 et 222"],
  ["2MU  111222   333", "MU/111 MU/222 MU/ MU/333 /111 /222 /333", "MU", "111, 222, 333"],
  ["1     ", undefined, "", ""],
  ["3RO123", undefined, "", ""],
])("the criteria of the EDI number %j", (VitaleEdi, pairs, types, endPoints) => {
  const support = cardSupport({ VitaleEdi });
  const criteria = support.getVitaleEdiConventionAccessCriterions();
  expect(criteria?.map((c) => `${c.conventionType}/${c.secondaryEndPoint}`).join(" ")).toBe(pairs);
  expect([support.getUiVitaleEdiConventionTypeString(), support.getUiVitaleEdiSecondaryEndPointString()]).toEqual([
    types,
    endPoints,
  ]);
});

describe("the answer to a coverage request", () => {
  const answered = (PecThirdPayingMode: AmcPecResponseThirdPayingMode) =>
    patientSupport({ PecResponsePresentation: true, PecPeriodValid: true, PecReference: "R1", PecThirdPayingMode });

  test("binds the third-paying mode until it is taken out", () => {
    const support = answered(AmcPecResponseThirdPayingMode.OffThirdPaying);
    const modes = () => [true, false].map((isThirdPaying) => support.isPecThirdPayingModeCompatible(isThirdPaying));
    // The answer has to be fetched before the clearing, which empties the reference. Restoring it
    // afterwards shows that the fetched data don't depend on the support's own fields.
    const response = support.getPecResponseDatas();
    support.clearPecResponseDatas();
    expect([modes(), support.PecReference]).toEqual([[true, true], ""]);
    support.setPecResponseDatas(response);
    expect(modes()).toEqual([false, true]);
    expect(support).toMatchObject({ PecReference: "R1", PecPeriodValid: true, PecResponseByThisAmc: false });
  });

  test("refuses the other mode once the user has read why", () => {
    const host = HostDouble.install();
    const [support, done] = [answered(AmcPecResponseThirdPayingMode.NotSpecified), vi.fn()];
    // An unspecified mode accepts third paying, so the callback gets true at once and no alert is
    // raised.
    support.checkPecThirdPayingModeCompatiblity(true, done);
    support.checkPecThirdPayingModeCompatiblity(false, done);
    // The refusal is still pending here: the second call has raised its alert, but the callback
    // hears false only after "Ok" is pressed.
    expect(done.mock.calls).toEqual([[true]]);
    expect(host.alerts()).toMatchObject([
      {
        title: "Mode HTP AMC incompatible",
        message:
          "<p>Le mode « HTP AMC » est incompatible avec le mode « TP AMC » indiqué sur la réponse de prise en charge AMC.</p>",
      },
    ]);
    host.press("Ok");
    expect(done.mock.calls).toEqual([[true], [false]]);
  });
});

describe("the beneficiary's groups", () => {
  function written(support: AmcSupportBase, flow: AmcFlowType): Group104 {
    const beneficiary = new Group104();
    // "R" differs from the switch code "4" that a support below carries, so finding "R" in the
    // group proves that the argument is written and not the support's own field.
    support.addGroup107_Or_109(beneficiary, "R", flow);
    return beneficiary;
  }

  test("a card's AMC zone holds through its last day and goes into group 109", () => {
    // "XX" is a decoy: a card's group takes the EDI number as read and ignores the convention
    // type. No management is given either, yet the support reports a separate one.
    const zone = { AmcCode: "0000123456", VitaleEdi: "1MU123", ConventionType: "XX", StsSwitchCode: "4" };
    const support = cardSupport({ ...zone, rightsPeriods: [new RightsPeriod(emptyDate(), new Date(2024, 11, 31))] });
    expect(support.isSeparateManagement()).toBe(true);
    expect([new Date(2024, 11, 31), new Date(2025, 0, 1)].map((day) => support.isRightsOpened(day))).toEqual([
      true,
      false,
    ]);
    expect(written(support, InDre).G109).toMatchObject({
      P01: "123456",
      P02: "1MU123",
      P05: "",
      P06: "202412310000",
      P10: "R",
    });
  });

  test("other sources write their criteria in place of the EDI number, and one period at most", () => {
    // The EDI number "1MU999" must never show up in the result, since this support doesn't come
    // from a card.
    const edi = (fields: SupportFields) =>
      written(adriSupport({ ...separate, VitaleEdi: "1MU999", ...fields }), InDre).G109?.P02;
    expect(edi({ ConventionType: "MU", SecondaryEndPoint: "123" })).toBe("MU  123");
    expect(edi({ ConventionType: null, SecondaryEndPoint: "123" })).toBe("123");
    expect(() => edi({ rightsPeriods: [new RightsPeriod(), new RightsPeriod()] })).toThrow(
      "plusieurs périodes de droits",
    );
  });

  test("a mutual goes into group 107 with its own periods in order", () => {
    // The periods are given in the wrong order on purpose. The one without a beginning must come
    // first, and both null and the empty date are written as an empty bound.
    const rightsPeriods = [new RightsPeriod(june, emptyDate()), new RightsPeriod(null, new Date(2023, 0, 31))];
    const support = adriSupport({
      mutnum: "75500025",
      AmcCode: "0012345678",
      rightsPeriods,
      ...serviceOfYear(1, 2020),
    });
    expect(written(support, InFse).G107).toMatchObject({
      P01: "75500017",
      P02: "OOOOOOOO",
      P05: "0012345678",
      P06: "R",
      G108: [
        { P01: "", P02: "202301310000" },
        { P01: "202406150000", P02: "" },
      ],
    });
    // Without any period the subgroup stays null instead of becoming an empty list.
    expect(written(patientSupport(mutual), InFse).G107?.G108).toBeNull();
  });

  // The expected text lists the outcomes for InFse, InFseByCoordinatedManagement, InDre and InDrp,
  // in that order. The last row shows that a DRE needs no number, whereas both FSE flows do.
  test.each<[string, () => AmcSupportBase, string]>([
    ["a card's mutual", () => cardSupport(mutual), "107 107 109 -"],
    ["a card's AMC zone", () => cardSupport(separate), "- 109 109 -"],
    ["an AMC's attestation", () => patientSupport(separate), "107 109 109 -"],
    ["a CMU-C without any number", () => patientSupport({ CmuOrAmeType: CmuOrAmeType.CmuC }), "- - 109 -"],
  ])("the flow chooses the group of %s", (_, make, expected) => {
    const groups = [InFse, InFseByCoordinatedManagement, InDre, InDrp].map((flow) => written(make(), flow));
    // Writing both groups would give "107109", so the text also proves that no flow fills two.
    expect(groups.map(({ G107, G109 }) => `${G107 ? 107 : ""}${G109 ? 109 : ""}` || "-").join(" ")).toBe(expected);
  });
});
