/*
 * Checks that every way of naming a public scheme leads to consistent answers: reserved numbers,
 * contract types, service codes of the mandatory insurer and the scheme itself. Most tests turn
 * enumeration values back into member names and compare whole rows, so a failure can be read
 * without looking up numbers. The flow tests replace the shared settings and put them back after
 * each test. The last group fixes the exact wording of the messages, including who is named as the
 * source and when nothing is said.
 */
import { afterEach, beforeEach, describe, expect, test } from "vitest";
import { getValues } from "../../foundation/enums/Enum.js";
import { globals } from "../../shared.js";
import { AmcContractType, AmcContractTypeHelper } from "./AmcContractType.js";
import { AmcManagementType } from "./AmcManagementType.js";
import { AmcSupportContentType, AmcSupportContentTypeHelper } from "./AmcSupportContentType.js";
import { BeneficiaryAmoServiceCode, BeneficiaryAmoServiceCodeHelper } from "./BeneficiaryAmoServiceCode.js";
import { CmuOrAmeType, CmuOrAmeTypeHelper } from "./CmuOrAmeType.js";
import { eAcsTpiFlowType, eAcsTpiFlowTypeHelper } from "./eAcsTpiFlowType.js";
import { Mutnum } from "./Mutnum.js";
import { RightsSupportType } from "./RightsSupportType.js";

const { Single, Separate, AttestationRequired, AttestationRequiredElseSingle } = AmcManagementType;
const { AmoCoordinatedPayment, StandardSvProcedure } = eAcsTpiFlowType;
const { VitaleCard, VitaleADRi, PatientFile, OrganizationCertificate } = RightsSupportType;
/**
 * Has the length of a reserved number without being one, so what is tested is the value and not
 * the format.
 */
const ordinary = "12345678";

test("a reserved number says the scheme, the content of the support and its management", () => {
  // Builds a row of eight cells: the number, two schemes, two contents and three managements. The
  // defaults passed in, NoAmc and None, show up wherever the number decides nothing.
  const describeNumber = (number: string) => [
    number,
    ...[false, true].map((isFromVitale) => CmuOrAmeType[Mutnum.toCmuOrAmeType(number, isFromVitale)]),
    ...[false, true].map(
      (isFromVitale) =>
        AmcSupportContentType[Mutnum.toAmcSupportContentType(number, AmcSupportContentType.NoAmc, isFromVitale)],
    ),
    ...[StandardSvProcedure, AmoCoordinatedPayment, null].map(
      (flow) => AmcManagementType[Mutnum.toAmcManagementType(number, flow, AmcManagementType.None)],
    ),
  ];
  const toDirectTransmission = "CmuOperatedByAmcInSeparateManagementIfAttestation";
  const elseNoAmc = "AttestationRequiredElseNoAmc";
  const elseSingle = "AttestationRequiredElseSingle";
  // Scheme and content, from an attestation then from Vitale data; management for each ACS flow.
  const table = [
    ["", "None", "None", "NoAmc", "NoAmc", "None", "None", "None"],
    ["99999997", "CmuC", "CmuC", "CmuOperatedByAmo", "CmuOperatedByAmo", "Single", "Single", "Single"],
    ["88888888", "CmuC", "CmuC", toDirectTransmission, toDirectTransmission, elseSingle, elseSingle, elseSingle],
    ["55555551", "CmuOutgoing", "CmuOutgoing", "CmuOutgoing", "CmuOutgoing", elseNoAmc, elseNoAmc, elseNoAmc],
    ["75500017", "AmeB", "AmeC", "AmeB", "AmeC", "Single", "Single", "Single"],
    ["75500025", "AmeB", "AmeB", "AmeB", "AmeB", "Single", "Single", "Single"],
    ["11111119", "AcsTpiA", "AcsTpiA", "AcsTpiA", "AcsTpiA", "AttestationRequired", "Single", "Single"],
    ["22222228", "AcsTpiB", "AcsTpiB", "AcsTpiB", "AcsTpiB", "AttestationRequired", "Single", "Single"],
    ["33333337", "AcsTpiC", "AcsTpiC", "AcsTpiC", "AcsTpiC", "AttestationRequired", "Single", "Single"],
  ];
  // Ties the rows to the reserved numbers in their declared order; a number added without a row
  // fails here. The filter drops the functions of the same object.
  expect(getValues(Mutnum).filter((value) => typeof value === "string")).toEqual(table.map(([number]) => number));
  expect(table.map(([number]) => describeNumber(number as string))).toEqual(table);
  // An ordinary number has to behave like the empty one in all cells but the first.
  expect(describeNumber(ordinary)).toEqual([ordinary, ...(table[0] as string[]).slice(1)]);
});

// Each row has the code, the result of checkReservation and that of the looser test. They part on
// the padding: "000088888888" and "088888888" are reserved for the second only, because
// checkReservation accepts two zeros in a text of ten characters.
test.each([
  ["88888888", "88888888", true],
  ["0088888888", "88888888", true],
  ["000088888888", null, true],
  ["088888888", null, true],
  [" 88888888", null, false],
  [ordinary, null, false],
  ["        ", null, false],
  ["", null, false],
  [null, null, false],
])("the number %j is reserved: %j; behind any zeros: %s", (code, reserved, isReserved) => {
  expect(Mutnum.checkReservation(code)).toBe(reserved);
  expect(Mutnum.isCmuOrAmeTypeMutnum(code)).toBe(isReserved);
});

test("a number has a name and a standard form", () => {
  expect(Mutnum.toName("75500025", true)).toBe("AME (Aide Médicale d'Etat)");
  // An ordinary number is shown unless only reserved ones count; an empty one has no name either
  // way.
  expect([Mutnum.toName(ordinary), Mutnum.toName(ordinary, true), Mutnum.toName("")]).toEqual([
    "Mutuelle n° 12345678",
    "",
    "",
  ]);
  // Only the exact number is replaced. The padded "0075500025" comes back as it is, so a caller
  // has to remove the zeros beforehand.
  expect(["75500025", "0075500025", null].map((number) => Mutnum.toStandardMutnum(number))).toEqual([
    "75500017",
    "0075500025",
    null,
  ]);
  // The message shows the number without its zeros, next to the label of the scheme it was
  // compared with.
  expect(Mutnum.buildInconsistentMutnumException("0088888888", CmuOrAmeType.AmeC).message).toContain(
    "« 88888888 » ne correspond pas au type « AME complémentaire »",
  );
});

test("only the ACS has labels", () => {
  expect(Mutnum.toAcsTpiLabel("22222228")).toBe("TPi ACS contrat B");
  // This table has no default, so a reserved number outside the ACS throws. The error quotes the
  // number itself here, and the member name for the numeric enumeration below.
  expect(() => Mutnum.toAcsTpiLabel("75500017")).toThrow(
    "La valeur « 75500017 » ne fait pas partie ou n'est pas gérée dans l'enum « svEnums.Mutnum ».",
  );
  expect(() => CmuOrAmeTypeHelper.toAcsTpiLabel(CmuOrAmeType.CmuC)).toThrow("La valeur « CmuC » de l'enum");
});

test("a contract type leads to its reserved number", () => {
  const numbers = getValues(AmcContractType).map((type) => AmcContractTypeHelper.toMutnum(type));
  // The list follows the declared order of the contract types; the first and the last have no
  // reserved number.
  expect(numbers).toEqual(["", "55555551", "99999997", "11111119", "22222228", "33333337", ""]);
  expect(AmcContractTypeHelper.toMutnum("05")).toBe("");
});

test("a service code of the mandatory insurer leads to a scheme", () => {
  const { toCmuOrAmeType, isAcs, isAcsTpi, dataSource, toText } = BeneficiaryAmoServiceCodeHelper;
  const schemes = getValues(BeneficiaryAmoServiceCode).map((code) => CmuOrAmeType[toCmuOrAmeType(code)]);
  // The sixth code, 11, gives None although it is an ACS: it carries no TPi contract, and the
  // scheme only knows those. The next assertion but one shows the same split between isAcs and
  // isAcsTpi.
  expect(schemes.join(" ")).toBe("None CmuC CmuC CmuC CmuOutgoing None AcsTpiA AcsTpiB AcsTpiC");
  expect(toCmuOrAmeType(null)).toBe(CmuOrAmeType.None);
  expect([isAcs(11), isAcsTpi(11), isAcsTpi(12)]).toEqual([true, false, true]);
  // The codes are padded to two digits in the texts, so 0 appears as "00".
  expect(dataSource().map(({ text }) => text.slice(0, 5))).toEqual(
    ["00", "01", "02", "03", "10", "11", "12", "13", "14"].map((code) => `${code} - `),
  );
  // 4 lies in the gap between 3 and 10 and stands for an unknown code.
  expect(() => toText(4 as BeneficiaryAmoServiceCode)).toThrow("svEnums.BeneficiaryAmoServiceCode");
});

describe("the content of a complementary support", () => {
  // NoAmc becomes a complementary as soon as either number is filled in, and AcsTpiB is one
  // without any. With None, the outgoing CMU number as AMC code gives false even beside an
  // ordinary mutual number, yet its padded form "0055555551" counts as ordinary. With AmcPresent
  // that same number does not matter.
  test.each([
    ["AcsSocial", null, null, false],
    ["None", "", "", false],
    ["NoAmc", ordinary, null, true],
    ["NoAmc", null, ordinary, true],
    ["CmuOutgoing", "55555551", null, false],
    ["None", ordinary, "55555551", false],
    ["None", "0055555551", null, true],
    ["AmcPresent", "55555551", null, true],
    ["AcsTpiB", null, null, true],
  ] as const)("%s with the numbers %j and %j is a complementary: %s", (content, mutnum, amcCode, expected) => {
    const { isComplementary } = AmcSupportContentTypeHelper;
    expect(isComplementary(AmcSupportContentType[content], mutnum, amcCode)).toBe(expected);
  });

  test("follows from the scheme, and for the CMU-C from the management too", () => {
    const { toAmcSupportContentType } = CmuOrAmeTypeHelper;
    // Runs all schemes in declared order under one management, with NoAmc as the default, so the
    // three results can be compared position by position.
    const contentsIn = (management: AmcManagementType) =>
      getValues(CmuOrAmeType)
        .map((type) => AmcSupportContentType[toAmcSupportContentType(type, AmcSupportContentType.NoAmc, management)])
        .join(" ");
    const others = "AmeB AmeC AcsTpiA AcsTpiB AcsTpiC";
    expect(contentsIn(Single)).toBe(`NoAmc NoAmc CmuOutgoing CmuOperatedByAmo ${others}`);
    expect(contentsIn(Separate)).toBe(`NoAmc NoAmc CmuOutgoing CmuOperatedByAmcInSeparateManagement ${others}`);
    // Only the fourth position, the CMU-C, changes with the management. Outside single and
    // separate management it takes the default, here NoAmc; the other schemes ignore the
    // management.
    expect(contentsIn(AttestationRequiredElseSingle)).toBe(`NoAmc NoAmc CmuOutgoing NoAmc ${others}`);
  });
});

// The rows with a null flow matter most: by scheme, an ACS without numbers then requires an
// attestation, whereas the lookup by reserved number gives single management for a null flow. One
// number is enough to lift the requirement, as the AMC code "0012345678" shows. The CMU-C without
// numbers keeps the default, since the rule concerns the ACS alone.
test.each([
  ["AcsTpiB", "", "", StandardSvProcedure, AttestationRequired],
  ["AcsTpiB", null, null, null, AttestationRequired],
  ["AcsTpiB", "", "", AmoCoordinatedPayment, Separate],
  ["AcsTpiB", "", "0012345678", StandardSvProcedure, Separate],
  ["AmeB", ordinary, "", null, Single],
  ["AmeC", ordinary, "", null, Single],
  ["CmuC", "", "", StandardSvProcedure, Separate],
  ["Unknown", "", "", StandardSvProcedure, Separate],
] as const)(
  "the management of %s with the numbers %j and %j and the flow %s: %s",
  (type, mutnum, code, flow, expected) => {
    // Separate is passed as the default, so it is the expected result wherever no rule applies. An
    // AME gives Single in spite of it.
    expect(CmuOrAmeTypeHelper.toAmcManagementType(CmuOrAmeType[type], mutnum, code, flow, Separate)).toBe(expected);
  },
);

test("a form offers the schemes that its management allows", () => {
  const { dataSource } = CmuOrAmeTypeHelper;
  const offer = (management?: AmcManagementType) =>
    dataSource(management)
      .map(({ value }) => CmuOrAmeType[value])
      .join(" ");
  expect(offer(Single)).toBe("Unknown None CmuOutgoing CmuC AmeB AmeC AcsTpiA AcsTpiB AcsTpiC");
  // Separate management loses exactly the two AME choices.
  expect(offer(Separate)).toBe("Unknown None CmuOutgoing CmuC AcsTpiA AcsTpiB AcsTpiC");
  // Any other management, or none, leaves just the empty choice, so the form still has something
  // to show.
  expect(offer(AttestationRequired)).toBe("Unknown");
  expect(offer()).toBe("Unknown");
  expect(dataSource(Single)[0]?.text).toBe("Sélectionner une valeur");
  // Index 7 is contract B because the empty choice takes index 0. The short wording is the one
  // used when the settings do not say that the application runs in HTML.
  expect(dataSource(Single)[7]?.text).toBe("Oui, TPi ACS contrat B");
});

test("no value is no scheme", () => {
  const { isNoneOrUnknown, isMutual, toLabel } = CmuOrAmeTypeHelper;
  // Null is neither None nor Unknown for this test, so a caller that may hold null has to handle
  // it itself.
  expect([CmuOrAmeType.None, CmuOrAmeType.Unknown, null].map(isNoneOrUnknown)).toEqual([true, true, false]);
  // Leaving the CMU-C is a scheme but not a complementary insurance.
  expect([CmuOrAmeType.AmeB, CmuOrAmeType.CmuOutgoing, null].map(isMutual)).toEqual([true, false, false]);
  // Null and Unknown share the fallback label, which is a text and not empty, unlike the label of
  // None.
  expect(toLabel(null)).toBe(toLabel(CmuOrAmeType.Unknown));
});

describe("the flow of an ACS TPi invoice", () => {
  // Keeps the original settings object, which afterEach needs to restore it.
  const { KelmConfig } = globals;
  const { isAcsTpiFlowByCoordinatedPaymentDesired, isAcsTpiFlowBySvStandard } = eAcsTpiFlowTypeHelper;
  const flowsOf = (desired: eAcsTpiFlowType | null) => [
    isAcsTpiFlowByCoordinatedPaymentDesired(desired),
    isAcsTpiFlowBySvStandard(desired),
  ];

  beforeEach(() => {
    const invoicingParams = { AcsTpiFlow: StandardSvProcedure };
    // The new object inherits all other settings from the original and covers only
    // invoicingParams. The original is not modified, so later tests see it unchanged.
    globals.KelmConfig = Object.assign(Object.create(KelmConfig), { invoicingParams });
  });
  afterEach(() => {
    // The settings are shared by all tests of the module; without this step the replaced flow
    // would leak into the next ones.
    globals.KelmConfig = KelmConfig;
  });

  test("is its own, or else that of the settings", () => {
    expect(flowsOf(AmoCoordinatedPayment)).toEqual([true, false]);
    // None on the invoice counts as no choice, exactly like null, and the standard procedure from
    // the settings applies.
    expect(flowsOf(eAcsTpiFlowType.None)).toEqual([false, true]);
    expect(flowsOf(null)).toEqual([false, true]);
    // Changes the object made for this test, not the original settings. With None in both places
    // neither flow is wanted, so the two tests are not opposites of each other.
    Object.assign(globals.KelmConfig, { invoicingParams: { AcsTpiFlow: eAcsTpiFlowType.None } });
    expect(flowsOf(null)).toEqual([false, false]);
  });
});

describe("the message on the beneficiary's scheme", () => {
  test("names the service of the mandatory insurer and its source", () => {
    const { toBeneficiaryMessageInfos: message } = BeneficiaryAmoServiceCodeHelper;
    expect(message(12, VitaleCard)).toBe(
      "<strong>La carte Vitale</strong> du patient indique qu'il est bénéficiaire du dispositif <strong>« TPi ACS contrat A »</strong>",
    );
    expect(message(3)).toBe("Le patient est bénéficiaire d'une <strong>CMU-C gérée par une AMC</strong>");
    // Compares the beginning only, since the rest of the sentence is not the point here.
    expect(message(10, VitaleADRi)).toMatch(/^<strong>Le service ADR<\/strong> indique que le patient est/);
    // For code 0 the source changes the sentence: the ADR service is named, while a certificate
    // gives the plain statement about the patient.
    expect(message(0, VitaleADRi)).toBe("Les données du service ADR ne comporte pas de service AMO bénéficiaire");
    expect(message(0, OrganizationCertificate)).toBe("Le patient n'est pas bénéficiaire d'un service AMO");
    expect(() => message(4 as BeneficiaryAmoServiceCode)).toThrow("svEnums.BeneficiaryAmoServiceCode");
  });

  test("names the scheme and its source", () => {
    const { toBeneficiaryMessageInfos: message } = CmuOrAmeTypeHelper;
    // The ADR service has no wording of its own in the table of sources here, so the sentence
    // starts with the neutral "Le patient".
    expect(message(CmuOrAmeType.AmeB, VitaleADRi)).toBe("Le patient est bénéficiaire de l'<strong>AME</strong>");
    expect(message(CmuOrAmeType.AcsTpiC, PatientFile)).toBe(
      "La complémentaire enregistrée en fiche du Patient indique qu'il est bénéficiaire du dispositif « <strong>TPi ACS contrat C</strong> »",
    );
    // Without a scheme the whole message is empty; the source alone would leave half a sentence.
    expect(message(CmuOrAmeType.Unknown, VitaleCard)).toBe("");
  });

  test("reads a reserved number, or else the scheme", () => {
    const { toBeneficiaryMessageInfos: message } = Mutnum;
    const { None, AmeB, AmeC, CmuOutgoing } = CmuOrAmeType;
    // The number and its Vitale source win over the scheme passed in: AmeB is given, but 75500017
    // on the card means the complementary AME.
    expect(message("75500017", VitaleCard, AmeB)).toBe(
      "<strong>La carte Vitale</strong> du patient indique qu'il est bénéficiaire d'une <strong>AME complémentaire</strong>",
    );
    // The last argument asks for a list item: a dash, the bare name and a line break, without the
    // source. From the patient file, the result agrees with the AmeC passed in.
    expect(message("75500017", PatientFile, AmeC, true)).toBe("- AME complémentaire<br/>");
    // 75500025 means the basic AME whatever scheme is passed, here AmeC.
    expect(message("75500025", VitaleADRi, AmeC)).toBe(
      "<strong>Le service ADR</strong> indique que le patient est bénéficiaire d'une <strong>AME</strong>",
    );
    expect(message("55555551", null, None, true)).toBe("- Sortant de CMU-C<br/>");
    // An ordinary number says nothing about a scheme, so the one passed in is described.
    expect(message(ordinary, null, CmuOutgoing)).toBe(
      "Le patient est bénéficiaire du dispositif de <strong>sortant de CMU-C</strong>",
    );
    // Neither number nor scheme gives anything to say, and the list form then stays empty too,
    // without a lone dash.
    expect([message(ordinary, VitaleCard, None), message(null, VitaleCard, null, true)]).toEqual(["", ""]);
  });
});
