/*
 * Checks how the service details are read from the different kinds of source, and which answers
 * and texts they give. The first test feeds the same service through supports and beneficiaries,
 * from the card, from ADRi or keyed in, and compares the origin found. The others set the fields
 * of an empty object directly, since its methods read nothing but these fields and the CNDA mode.
 */
import { expect, test } from "vitest";
import { configure } from "../../../test/configure.fixture.js";
import { BeneficiaryAmoServiceCode } from "../../codes/amc/BeneficiaryAmoServiceCode.js";
import { RightsSupportType } from "../../codes/amc/RightsSupportType.js";
import { AmoRightsDocumentType } from "../../codes/amo/AmoRightsDocumentType.js";
import { eCndaMode } from "../../codes/runtime/eCndaMode.js";
import { emptyDate } from "../../foundation/objects/Values.js";
import { engine } from "../../shared.js";
import { day } from "../acts/acts.fixture.js";
import { BeneficiaryAmoServiceInfos } from "./BeneficiaryAmoServiceInfos.js";

const { None, CmuOperatedByAmo, CmuOutgoing, AcsSocialAmo, AcsTpiB } = BeneficiaryAmoServiceCode;

/**
 * The two ADRi codes differ on purpose, so that a result shows which field it was read from. The
 * empty end date makes the period open-ended.
 */
const service = {
  BeneficiaryAmoService: true,
  BeneficiaryAmoServiceCode: CmuOperatedByAmo,
  BeneficiaryAmoServiceBegin: day("01/01/2024"),
  BeneficiaryAmoServiceEnd: emptyDate(),
  ADRiRightsSupportCode: "support",
  ADRiBeneficiaryAmoRightsSupportCode: "beneficiary",
};

/**
 * The document type decides only whether the ADRi code is kept; the support type is the
 * certificate in both cases.
 */
const keyedIn = (document: AmoRightsDocumentType) =>
  Object.assign(new engine.AmoSupport(), service, { AmoRightsDocumentType: document });

// Each source is a function because the test builds it twice, once with the service and once
// without.
test.each([
  [() => Object.assign(new engine.AmcSupportFromVitaleCard(), service), RightsSupportType.VitaleCard, null],
  [() => Object.assign(new engine.AmcSupportFromVitaleADRi(), service), RightsSupportType.VitaleADRi, "support"],
  [() => keyedIn(AmoRightsDocumentType.VitaleCard), RightsSupportType.OrganizationCertificate, null],
  [() => keyedIn(AmoRightsDocumentType.VitaleADRi), RightsSupportType.OrganizationCertificate, "beneficiary"],
  [() => Object.assign(new engine.VitaleBeneficiaryCard(), service), RightsSupportType.VitaleCard, "beneficiary"],
  [() => Object.assign(new engine.VitaleBeneficiaryADRi(), service), RightsSupportType.VitaleADRi, "beneficiary"],
])("source %# names its origin, unless it holds no service", (build, rightsSupportType, adriRightsSupportCode) => {
  const infos = new BeneficiaryAmoServiceInfos(build());
  expect(infos).toMatchObject({ serviceCode: CmuOperatedByAmo, rightsSupportType, adriRightsSupportCode });
  expect(infos.getRightsPeriodText()).toBe("à partir du 01/01/2024");
  // The first day belongs to the period, the day before doesn't.
  expect([infos.isRightsOpened(day("31/12/2023")), infos.isRightsOpened(day("01/01/2024"))]).toEqual([false, true]);

  const without = Object.assign(build(), { BeneficiaryAmoServiceCode: None });
  // Without a service code the dates and ADRi codes that are still on the source must be ignored,
  // giving the same object as no source at all.
  expect(new BeneficiaryAmoServiceInfos(without)).toEqual(new BeneficiaryAmoServiceInfos());
});

// The first row shows that the two answers aren't opposites: without a service both are false.
test.each([
  [None, false, false],
  [CmuOperatedByAmo, true, false],
  [CmuOutgoing, false, true],
  [AcsSocialAmo, false, true],
  [AcsTpiB, true, false],
])("the code %d names an insurer: %s, something else: %s", (serviceCode, isMutual, isAnythingElse) => {
  const infos = Object.assign(new BeneficiaryAmoServiceInfos(), { serviceCode });
  expect(infos.isMutualInBeneficiaryAmoServiceWorkable()).toBe(isMutual);
  expect(infos.isAnythingElseInBeneficiaryAmoService()).toBe(isAnythingElse);
  // Must come after the expectations above, as this mode makes the answer true even for None.
  configure({ cndaMode: eCndaMode.Enabled });
  expect(infos.isMutualInBeneficiaryAmoServiceWorkable()).toBe(true);
});

test("the texts tell the service and its period", () => {
  const infos = new BeneficiaryAmoServiceInfos();
  // A function, so that the texts are computed afresh after each change to `infos`.
  const texts = () => [infos.getCodeAndText(), infos.getRightsPeriodText(), infos.getMessageInfos()];
  expect(texts()).toEqual(["/", "/", "Le patient n'est pas bénéficiaire d'un service AMO."]);
  expect(infos.isRightsOpened(day("01/01/2024"))).toBe(false);

  infos.serviceCode = CmuOperatedByAmo;
  const sentence = "Le patient est bénéficiaire d'une <strong>CMU-C gérée par une AMO</strong>";
  // With both dates null the period text says there is no limit, while the message simply ends
  // after the service.
  expect(texts()).toEqual(["01 - CMU-C gérée par une AMO", "non limité dans le temps", `${sentence}.`]);

  infos.serviceEndDate = day("31/12/2024");
  // An end date alone gives a period that reads "jusqu'au", without a beginning.
  expect(infos.getMessageInfos()).toBe(`${sentence} <strong>jusqu'au 31/12/2024</strong>.`);
});
