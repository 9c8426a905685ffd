/*
 * Checks the answers a support gives about its cover: management, public scheme, formula and
 * convention, rights, and the texts shown to the user. Most supports come from fixtures that
 * combine number, service and dates, and are questioned for 15 June 2024. The day and the ACS
 * setting are read from shared globals, which are reset before each test. Tables hold functions
 * instead of supports, since a support's answers depend on those globals.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { AmcDataType } from "../../../codes/amc/AmcDataType.js";
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { AmcSpecificityOrigin } from "../../../codes/amc/AmcSpecificityOrigin.js";
import { AmcSupportContentType } from "../../../codes/amc/AmcSupportContentType.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { eAcsTpiFlowType } from "../../../codes/amc/eAcsTpiFlowType.js";
import { ServerDouble } from "../../../foundation/requests/ServerDouble.fixture.js";
import { globals } from "../../../shared.js";
import { InvoicingParameter } from "../../settings/InvoicingParameter.js";
import {
  adriSupport,
  amoService,
  attestationSupport,
  cardSupport,
  patientSupport,
  rightsOfYear,
  serviceOfYear,
} from "../amcSupports.fixture.js";
import { RightsPeriod } from "../rights/RightsPeriod.js";
import { Amc } from "./Amc.js";
import type { AmcSupportBase } from "./AmcSupportBase.js";
import { AmcSupportFromVitaleADRi } from "./AmcSupportFromVitaleADRi.js";
import { PatientAmcSupport } from "./PatientAmcSupport.js";

const { AmoCoordinatedPayment, StandardSvProcedure } = eAcsTpiFlowType;
const june = new Date(2024, 5, 15);
const mutual = { mutnum: "12345678" };
/**
 * Ten digits, so the code appears unchanged in the names and descriptions expected below.
 */
const separate = { ManagementType: AmcManagementType.Separate, AmcCode: "0000123456" };
/**
 * A card support that has a service and no insurer. The service runs for one whole year: the
 * default 2024 is open in June, while 2023 has ended.
 */
const service = (code: number, year = 2024) => cardSupport(serviceOfYear(code, year));

/**
 * Replaces the shared parameters as a whole. A support that was already built notices the change
 * when it computes its management again.
 */
const useAcsFlow = (AcsTpiFlow: eAcsTpiFlowType) => {
  globals.KelmConfig.invoicingParams = Object.assign(new InvoicingParameter(), { AcsTpiFlow });
};

// Some tests switch to the standard procedure, and the next one must not inherit that.
beforeEach(() => {
  globals.KelmConfig.dateNow = june;
  useAcsFlow(AmoCoordinatedPayment);
});

/**
 * The tables are evaluated before `beforeEach` runs, so a support built there would not see the
 * day and the setting of its test.
 */
type Make = () => AmcSupportBase;

describe("management", () => {
  // Joins the names of the three values that are derived together: kind of data, management and
  // content.
  const typesOf = (support: AmcSupportBase) =>
    `${AmcDataType[support.DataType]} ${AmcManagementType[support.getComputedManagementType()]} ${AmcSupportContentType[support.ContentType]}`;

  // A scheme overrides the entered management: basic AME entered as separate is computed as
  // single. Code 3 alone needs an attestation, else single management, but an insurer in separate
  // management beside it gives plain `Separate`. Where the card says 1 and the AMO support says
  // 13, the latter decides and gives `AcsTpiB`.
  test.each<[string, Make]>([
    ["None None NoAmc", () => patientSupport({})],
    ["Mutual None AmcPresent", () => patientSupport({ ...mutual, ManagementType: AmcManagementType.None })],
    ["Mutual Single AmcPresent", () => patientSupport({ AmcCode: "123456" })],
    ["Amc Separate AmcPresent", () => patientSupport(separate)],
    [
      "Amc Separate CmuOperatedByAmcInSeparateManagement",
      () => patientSupport({ ...separate, CmuOrAmeType: CmuOrAmeType.CmuC }),
    ],
    [
      "Mutual Single AmeB",
      () => patientSupport({ ManagementType: AmcManagementType.Separate, CmuOrAmeType: CmuOrAmeType.AmeB }),
    ],
    ["Mutual Single AmeC", () => cardSupport({ mutnum: "75500017" })],
    ["Mutual AttestationRequiredElseNoAmc CmuOutgoing", () => cardSupport({ mutnum: "55555551" })],
    ["BeneficiaryAmoService Single CmuOperatedByAmo", () => service(1)],
    ["BeneficiaryAmoService Single CmuOperatedByAmcInSingleManagement", () => service(2)],
    [
      "BeneficiaryAmoService AttestationRequiredElseSingle CmuOperatedByAmcInSeparateManagementIfAttestation",
      () => service(3),
    ],
    ["BeneficiaryAmoService AttestationRequiredElseNoAmc CmuOutgoing", () => service(10)],
    ["BeneficiaryAmoService AttestationRequiredElseNoAmc NoAmc", () => service(11)],
    ["BeneficiaryAmoService Single AcsTpiB", () => cardSupport(serviceOfYear(1, 2024), amoService(13))],
    ["BeneficiaryAmoServiceAndMutual Single AmcPresent", () => patientSupport(mutual, amoService(11))],
    [
      "BeneficiaryAmoServiceAndAmc Separate CmuOperatedByAmcInSeparateManagement",
      () => cardSupport({ ...separate, ...serviceOfYear(3, 2024) }),
    ],
  ])("%s", (expected, make) => {
    const support = make();
    expect(typesOf(support)).toBe(expected);
    // Giving the same AMO support again repeats the derivation on fields that the first pass has
    // already written. The result must not drift.
    support.setAmoSupport(support.getAmoSupport());
    expect(typesOf(support)).toBe(expected);
  });

  // `DataType` first combined the mutual with the service. It must be derived afresh, or the
  // service would linger after the AMO support is gone.
  test("forgets a service that was taken off the AMO support", () => {
    const support = patientSupport(mutual, amoService(1));
    support.setAmoSupport(null);
    expect(typesOf(support)).toBe("Mutual Single AmcPresent");
  });

  // An ACS contract is recognised from a reserved number, a service code or the entered scheme.
  // Under coordinated payment the three are in single management; under the standard procedure the
  // computed value asks for an attestation. `ManagementType` follows for the two card supports,
  // while the patient file keeps the user's `Single`.
  test("an ACS contract needs an attestation under the standard procedure; the user's entry stays", () => {
    const supports = [
      cardSupport({ mutnum: "11111119" }),
      service(12),
      patientSupport({ CmuOrAmeType: CmuOrAmeType.AcsTpiA }),
    ];
    expect(supports.map((support) => support.isSingleManagement())).toEqual([true, true, true]);
    for (const support of supports) support.setDesiredAcsTpiFlowType(StandardSvProcedure);
    expect(
      supports.map((s) => [s.getComputedManagementType(), s.ManagementType].map((type) => AmcManagementType[type])),
    ).toEqual([
      ["AttestationRequired", "AttestationRequired"],
      ["AttestationRequired", "AttestationRequired"],
      ["AttestationRequired", "Single"],
    ]);
  });

  // The support is built under coordinated payment. Passing `None` after the setting has changed
  // makes it compute again from the setting.
  test("an invoice that chose no ACS flow follows the setting", () => {
    const support = cardSupport({ mutnum: "11111119" });
    useAcsFlow(StandardSvProcedure);
    support.setDesiredAcsTpiFlowType(eAcsTpiFlowType.None);
    expect(support.isManagementTypeAttestationRequired()).toBe(true);
  });

  // A bare object was told nothing, which differs from being told null. Both questions refuse to
  // answer and name the missing call.
  test("is unknown before the AMO support is given", () => {
    expect(() => new PatientAmcSupport().isSingleManagement()).toThrow("setAmoSupport");
    expect(() => new PatientAmcSupport().getRightsPeriod(june)).toThrow("setAmoSupport");
  });

  // The text depends on where the information came from: the card, the attestation shown, or the
  // scheme entered. It throws when no attestation is required, so callers must ask
  // `isManagementTypeAttestationRequired` first.
  test("says why an attestation is required", () => {
    expect(service(3).isManagementTypeAttestationRequired()).toBe(true);
    expect(service(3).getAttestationRequiredMessageInfos()).toBe(
      "<strong>La carte Vitale</strong> du patient indique qu'il est bénéficiaire d'une <strong>CMU-C gérée par une AMC</strong> (code Service AMO bénéficiaire : 03).",
    );
    expect(attestationSupport({ mutnum: "55555551" }).getAttestationRequiredMessageInfos()).toMatch(
      /^<strong>L'attestation présentée.*sortant de CMU-C<\/strong> \(MUTNUM : 55555551\)\.$/,
    );
    expect(patientSupport({ CmuOrAmeType: CmuOrAmeType.AcsTpiA }).getAttestationRequiredMessageInfos()).toMatch(
      /contrat A<\/strong> »\.$/,
    );
    expect(() => patientSupport(separate).getAttestationRequiredMessageInfos()).toThrow("Cas inattendu");
  });
});

describe("specificity", () => {
  // In separate management, this indicator makes the insurer a potential CMU-C; the last row of
  // the table shows that it does nothing on a mutual.
  const potentialCmu = { ...separate, ProcessingIndicator: "62" };

  // An open service is the origin of the scheme; once ended, code 1 leaves it to the support,
  // where the number 11111119 gives `AcsTpiA`. Beside a potential CMU-C, the ended code 3 still
  // counts. The number 75500017 means `AmeC` on a card but `AmeB` on an attestation. A potential
  // CMU-C is `Unknown` on a patient file until the mandatory insurer's attestation is confirmed.
  // The index in the title tells rows with the same expectation apart.
  test.each<[string, Make]>([
    ["BeneficiaryAmoService CmuC", () => service(1)],
    ["AmcSupport CmuC", () => service(1, 2023)],
    ["AmcSupport AcsTpiA", () => cardSupport({ mutnum: "11111119", ...serviceOfYear(1, 2023) })],
    ["BeneficiaryAmoService CmuC", () => cardSupport({ ...potentialCmu, ...serviceOfYear(3, 2023) })],
    ["AmcSupport AmeC", () => cardSupport({ mutnum: "75500017" })],
    ["AmcSupport AmeB", () => attestationSupport({ mutnum: "75500017" })],
    ["AmcSupport Unknown", () => patientSupport(potentialCmu)],
    ["AmcSupport None", () => cardSupport(potentialCmu)],
    ["AmcSupport CmuC", () => patientSupport({ ...potentialCmu, AmoCmuAttestation: true })],
    ["AmcSupport AcsTpiA", () => patientSupport({ CmuOrAmeType: CmuOrAmeType.AcsTpiA }, amoService(11))],
    ["None None", () => patientSupport({ ...mutual, ProcessingIndicator: "62" })],
  ])("%s (%#)", (expected, make) => {
    const { origin, cmuOrAmeType } = make().getAmcSpecificityInfos(june);
    expect(`${AmcSpecificityOrigin[origin]} ${CmuOrAmeType[cmuOrAmeType]}`).toBe(expected);
  });

  // The period ended in 2023. Without the attestation the rights are closed and one is asked for.
  // With it the support counts as CMU-C, so coordinated management is allowed and the rights open
  // despite that period.
  test("a potential CMU-C waits for the AMO's attestation, which opens its rights", () => {
    const answers = [false, true].map((AmoCmuAttestation) => {
      const support = patientSupport({ ...potentialCmu, ...rightsOfYear(2023), AmoCmuAttestation });
      const infos = support.getAmcSpecificityInfos(june);
      return [
        infos.isAmoCmuAttestationRequired(),
        infos.isCoordinatedManagementAllowed(),
        support.isRightsOpened(june),
      ];
    });
    expect(answers).toEqual([
      [true, false, false],
      [false, true, true],
    ]);
  });

  // Both conditions matter: the number 75500017 fails from ADRi, and the basic AME number fails on
  // a patient file.
  test("only a basic AME from ADRi lends its period to the mandatory rights", () => {
    const ame = { mutnum: "75500025", ...rightsOfYear(2024) };
    expect(adriSupport(ame).getADRiAmeBRightsPeriod()?.toText()).toBe("du 01/01/2024 au 31/12/2024");
    expect(adriSupport({ ...ame, mutnum: "75500017" }).getADRiAmeBRightsPeriod()).toBeNull();
    expect(patientSupport(ame).getADRiAmeBRightsPeriod()).toBeNull();
  });

  // Public schemes impose a formula, even where the period or service ended in 2020. CMU-C in
  // separate management is the mixed case: it imposes 052 and still needs a convention. An
  // ordinary insurer is named by its number, and an empty support has neither name nor formula.
  test.each<[string, string, boolean, Make]>([
    ["CMU-C", "052", false, () => service(1)],
    ["CMU-C gérée par une AMC", "052", false, () => cardSupport({ mutnum: "88888888", ...rightsOfYear(2020) })],
    ["CMU-C", "052", true, () => patientSupport({ ...separate, CmuOrAmeType: CmuOrAmeType.CmuC })],
    ["AME complémentaire", "052", false, () => cardSupport({ mutnum: "75500017" })],
    ["AME", "060", false, () => adriSupport({ mutnum: "75500025" })],
    ["TPi ACS contrat C", "052", false, () => service(14, 2020)],
    ["MUTNUM : 12345678", "", true, () => cardSupport(mutual)],
    ["N° AMC : 0000123456", "", true, () => cardSupport(separate)],
    ["", "", true, () => patientSupport({})],
  ])("%j imposes the formula %j; needs a convention: %s", (name, code, needsConvention, make) => {
    const support = make();
    expect(support.getComputedAmcName()).toBe(name);
    expect(support.getDefaultAmcFormulaCode()).toBe(code);
    expect(support.isAmcConventionRequiredForEditingAmcSupport()).toBe(needsConvention);
  });

  test("under the standard procedure an ACS contract needs a formula and a convention, unless the invoice is coordinated", () => {
    useAcsFlow(StandardSvProcedure);
    const { InFse, InFseByCoordinatedManagement: coordinated } = AmcFlowType;
    // The same ACS service, running in June 2024 and ended in 2023.
    const [open, closed] = [service(12), service(12, 2023)];
    expect(open.getDefaultAmcFormulaCode()).toBe("");
    // The open contract needs a convention in an ordinary FSE flow. Coordination lifts that,
    // whether it comes as the invoice's ACS flow or as the AMC flow.
    expect(open.isAmcConventionRequiredForInvoicing(june, false, InFse, null)).toBe(true);
    expect(open.isAmcConventionRequiredForInvoicing(june, false, InFse, AmoCoordinatedPayment)).toBe(false);
    expect(open.isAmcConventionRequiredForInvoicing(june, false, coordinated, null)).toBe(false);
    // Coordination doesn't help once the service has ended: a convention is required again, and
    // coordinated payment applies only when the rights are forced.
    expect(closed.isAmcConventionRequiredForInvoicing(june, false, coordinated, null)).toBe(true);
    expect(
      [false, true].map((isForced) => closed.isAcsTpiFlowByCoordinatedPayment(june, isForced, coordinated)),
    ).toEqual([false, true]);
  });

  // For an ordinary mutual the callback gets false at once and no request leaves. The reply for
  // CMU-C lists 060 first, so taking the first formula would fail: the one with the imposed code
  // must be picked before the callback gets true.
  test("the imposed formula is looked up and attached; an ordinary mutual asks for nothing", () => {
    const server = ServerDouble.install();
    const [ordinary, cmu, done] = [cardSupport(mutual), service(1), vi.fn()];
    ordinary.fillFormulaCode(done);
    expect(server.sent).toEqual([]);
    cmu.fillFormulaCode(done);
    server.sent[0]?.reply({ Data: { amcFormulas: [{ Code: "060" }, { Code: "052", Expression: "%TM" }] } });
    expect(done.mock.calls).toEqual([[false], [true]]);
    expect(cmu.AmcSupportFormula).toMatchObject({ FormulaCode: "052", FormulaExpression: "%TM" });
  });
});

describe("rights", () => {
  // A period without bounds is open on any day, so rows that use it and expect false are closed by
  // something else.
  const always = { rightsPeriods: [new RightsPeriod()] };

  // A list replaces the stored period even when empty, so an empty one closes the rights. Forcing
  // ignores the list and goes by the stored fields. `RightsPeriodOpened` counts on an attestation
  // but not on a card's AMC zone. Service 1 opens a mutual that has no period of its own, while
  // service 10 doesn't. Missing guaranties close a card but not an attestation, whose "N" in first
  // place does.
  test.each<[string, boolean, Make]>([
    [
      "the card's list, before the stored period",
      true,
      () => cardSupport({ ...mutual, ...rightsOfYear(2023), ...always }),
    ],
    ["an empty list", false, () => cardSupport({ ...mutual, ...rightsOfYear(2024), rightsPeriods: [] })],
    ["rights forced shut", false, () => cardSupport({ ...mutual, ...always, RightsPeriodForcing: true })],
    [
      "an AMC zone not read as open",
      true,
      () => cardSupport({ ...separate, ...rightsOfYear(2024), RightsPeriodOpened: false }),
    ],
    [
      "an attestation not ticked as open",
      false,
      () => patientSupport({ ...separate, ...rightsOfYear(2024), RightsPeriodOpened: false }),
    ],
    ["a service that names a complementary", true, () => cardSupport({ ...mutual, ...serviceOfYear(1, 2024) })],
    ["a service that names none", false, () => cardSupport({ ...mutual, ...serviceOfYear(10, 2024) })],
    ["a card without guaranties", false, () => cardSupport({ ...mutual, ...always, EffectiveGuaranties: "" })],
    ["an attestation without guaranties", true, () => patientSupport({ ...mutual, ...always })],
    [
      "an attestation without fees",
      false,
      () => patientSupport({ ...mutual, ...always, EffectiveGuaranties: "NOOOOOOO" }),
    ],
  ])("with %s they are open: %s", (_, isOpen, make) => {
    expect(make().isRightsOpened(june)).toBe(isOpen);
  });

  // Without a period, or inside one, the day is today. A period still to come gives its first day,
  // 1 January 2025, and a past one its last, 31 December 2023. The null start comes after the
  // spread, so that it replaces the year's first day.
  test("a support is judged today, or else inside its nearest period", () => {
    const fields = [{}, rightsOfYear(2024), rightsOfYear(2025), { ...rightsOfYear(2023), RightsPeriodBegin: null }];
    const days = fields.map((rights) => patientSupport({ ...mutual, ...rights }).builAmcSupportRefDate());
    expect(days).toEqual([june, june, new Date(2025, 0, 1), new Date(2023, 11, 31)]);
  });

  // The comparison is by calendar day, not by elapsed hours: 23:00 on 14 June is one hour before
  // the test's present and already obsolete. A missing date counts as obsolete too. The note gives
  // the day after the query, 15 June, as the start.
  test("an ADRi answer holds on the day of its query", () => {
    const supports = [june, new Date(2024, 5, 14, 23), null].map((date) => new AmcSupportFromVitaleADRi(date));
    expect(supports.map((support) => support.isADRiQueryDatasObsolete())).toEqual([false, true, true]);
    expect(supports[1]?.addPrescriptionEditingWithADRiQueryDatasNotesHtml()).toContain("périmées depuis le 15/06/24");
    expect(supports[1]?.addPrescriptionEditingWithADRiQueryDatasNotesHtml([])).toBe("");
  });
});

describe("descriptions", () => {
  // The name contains characters that HTML reserves, and the rights ended in 2023.
  const named = () =>
    patientSupport({ ...separate, ...rightsOfYear(2023), Amc: Object.assign(new Amc(), { Name: "A <b> & B" }) });

  // The insurer's name must not be read as markup. Without a name the mutual number takes its
  // place, and the brackets disappear when there are no details to show.
  test("give the name and the details, encoded", () => {
    expect(named().getComplementaryDescriptionHtml(june)).toBe(
      "<strong>A &lt;b&gt; &amp; B</strong> (0000123456 - Gestion séparée (DRE) - du 01/01/2023 au 31/12/2023)",
    );
    expect(patientSupport({ ...mutual, ManagementType: 0 }).getComplementaryDescriptionHtml(june)).toBe(
      "<strong>12345678</strong>",
    );
    expect(patientSupport({}).getComplementaryDescriptionHtml(june)).toBe("");
  });

  // Rights that end on 31 December 2023 are reported closed since the next day, 1 January 2024,
  // whether the dates belong to the insurer or to the service.
  test("tell the state of the rights, also of a service that has ended", () => {
    const closed = /les droits sont <strong>fermés<\/strong> <strong>depuis le 01\/01\/2024<\/strong>\.$/;
    expect(named().getComplementaryBeneficiaryMessageInfos({ refDate: june })).toMatch(closed);
    expect(service(1, 2023).getComplementaryBeneficiaryMessageInfos({ refDate: june })).toMatch(closed);
    expect(service(1).getComplementaryBeneficiaryMessageInfos({ refDate: june, shortDescription: true })).toBe(
      "- CMU-C<br/> - Droits ouverts <strong>du 01/01/2024 au 31/12/2024</strong> <br/>",
    );
    expect(patientSupport({}).getComplementaryBeneficiaryMessageInfos({ refDate: june })).toBe("");
  });

  // The expected message is put together from its two parts, so this checks the separator: a blank
  // line by default, a single line break with `noSeparateEmptyLine`.
  test("end with the need of an attestation, unless told not to", () => {
    const message = (options = {}) => service(3).getComplementaryBeneficiaryMessageInfos({ refDate: june, ...options });
    const paragraphs = [
      message({ withoutAttestationRequirementMessage: true }),
      service(3).getAttestationRequiredMessageInfos(),
    ];
    expect([message(), message({ noSeparateEmptyLine: true })]).toEqual([
      paragraphs.join("\n\n"),
      paragraphs.join("\n"),
    ]);
  });
});
