/*
 * Drives the AMO step through its model as a screen would, then checks which support object the
 * prescription is left with. openAmoData builds a prescription and pushes the step once, so each
 * test using it starts after a first visit. The tests then set ticks or fields, submit, and
 * compare the prescription's support with the record in the patient's file. An entry has to land
 * on a support with a null Id, and the file's record has to stay as it was. The last test walks a
 * whole StepPlayer instead, because it needs the free care steps passed beforehand.
 */
import { describe, expect, test } from "vitest";
import { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { EditingRiskType } from "../../../codes/amo/EditingRiskType.js";
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import type { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { required } from "../../../foundation/objects/required.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { day } from "../../../records/acts/acts.fixture.js";
import { adriSupport } from "../../../records/amc/amcSupports.fixture.js";
import { Amo } from "../../../records/amo/Amo.js";
import { AmoSupport as AmoSupportClass } from "../../../records/amo/support/AmoSupport.js";
import { AmoSupportFromVitaleADRi } from "../../../records/amo/support/AmoSupportFromVitaleADRi.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { stored } from "../../../records/prescriptions/prescriptions.fixture.js";
import { EditAmoSupportedCareTypeJPCModel } from "../careType/EditAmoSupportedCareTypeJPCModel.js";
import { EditFreeCareInfosModel } from "../freeCare/EditFreeCareInfosModel.js";
import { openSteps, StepPlayer, submit } from "../steps.fixture.js";
import { InvoiceStepSelectAmoDatasToEdit } from "./InvoiceStepSelectAmoDatasToEdit.js";
import { SelectAmoDatasToEditJPCModel } from "./SelectAmoDatasToEditJPCModel.js";
import { isFromADRi } from "./supportSources.js";

/**
 * The callback receives the opened practice, so a test can build its patient with the same
 * cardHolder or insured helpers that the context comes from. Config flags that a test sets on the
 * result take effect only after the first visit, which has already happened here.
 */
function openAmoData(
  values: (practice: ReturnType<typeof openSteps>) => Partial<Prescription> = () => ({}),
  mode?: InvoiceStepMode,
) {
  const practice = openSteps();
  const { context, prescription } = practice.contextOf(values(practice), mode);
  // Each call pushes a new step onto the same context, which lets a test simulate coming back to
  // the screen with the prescription as the earlier visit left it.
  const visit = () =>
    StepPlayer.push(new InvoiceStepSelectAmoDatasToEdit(), context).model(SelectAmoDatasToEditJPCModel);
  return {
    ...practice,
    prescription,
    visit,
    model: visit(),
    onFile: required(required(prescription, "Patient"), "AmoSupport"),
  };
}

const withCard = ({ cardHolder }: ReturnType<typeof openSteps>) => ({
  SecureType: SecureType.SV_Visite,
  Patient: cardHolder(),
});

// The end date is never set by the test: setting the birth date derives it by adding 12 days. 2020
// is a leap year, so 20 February plus 12 days is 3 March.
test("what is entered goes on a support of the prescription's own", () => {
  const { model, prescription, onFile } = openAmoData((practice) => ({ ...withCard(practice), ...stored("P1") }));
  model.set("ChildBirthAtOtherDate", true);
  model.set("ChildBirthRealDate", day("20/02/2020"));
  expect(submit(model)).toEqual([true]);
  expect(prescription.AmoSupport).toMatchObject({ Id: null, MaternityRiskEndDate: day("03/03/2020") });
  expect([prescription.AmoSupportId, onFile.ChildBirthAtOtherDate]).toEqual([null, false]);

  // Taking the tick off clears both the birth date and the derived end. With no entry left, the
  // prescription must point at the file's record again, and toBe checks for that very object, not
  // for an equal one.
  model.set("ChildBirthAtOtherDate", false);
  expect([submit(model), model.MaternityRiskEndDate]).toEqual([[true], null]);
  expect(prescription.AmoSupport).toBe(onFile);
});

// The patient's file holds support S2. The first and third rows give the prescription's support
// the Id S1, while the second leaves it as S2, so there it counts as the file's record by its Id.
test.each([
  ["a former fund", stored("P1"), { Id: "S1", Amo: new Amo("027510001") }],
  ["the patient's file", stored("P1"), {}],
  ["the renewed prescription", { Id: "P2" }, { Id: "S1" }],
])(
  "on a web page too, a pension leaves the stored support of %s to the other prescriptions",
  (_name, identity, values) => {
    const { model, prescription, onFile, config } = openAmoData(({ insured }) => {
      const Patient = insured({}, stored("S2"));
      const AmoSupport = buildWithProperties(required(Patient, "AmoSupport"), AmoSupportClass);
      return { ...identity, Patient, AmoSupport: Object.assign(AmoSupport, values), AmoSupportId: AmoSupport.Id };
    });
    config.isInHtml = true;
    // Taken before submitting, because the submit puts another support on the prescription and the
    // former one could no longer be reached through it.
    const shared = required(prescription, "AmoSupport");
    model.coverageModel.amoSupport.WarPensioner = true;
    // The coverage form is submitted before the step itself. Each submit returns an array of
    // outcomes, so both are spread into one list.
    expect([...submit(model.coverageModel), ...submit(model)]).toEqual([true, true]);
    expect(prescription.AmoSupport).toMatchObject({ Id: null, WarPensioner: true });
    expect([shared.WarPensioner, onFile.WarPensioner]).toEqual([false, false]);
  },
);

test("on a web page, a return to the card's coverage also brings back its fund", () => {
  const { model, prescription, onFile, config } = openAmoData(({ cardHolder }) => ({ Patient: cardHolder() }));
  config.isInHtml = true;
  const { coverageModel } = model;
  coverageModel.set("useVitaleCoverage", false);
  // Both the fund and its identifier are replaced, so the final check would notice if either "A2"
  // or the other fund survived the return to the card's coverage.
  Object.assign(coverageModel.amoSupport, { Amo: Object.assign(new Amo("027510001"), stored("A2")), AmoId: "A2" });
  coverageModel.set("useVitaleCoverage", true);
  expect([...submit(coverageModel), ...submit(model)]).toEqual([true, true]);
  expect(prescription).toMatchObject({ UseVitaleCoverage: true, AmoSupport: { AmoId: onFile.AmoId } });
});

// Deriving the end again from the birth date would give 4 March 2021, 12 days after 20 February.
// The stored 20 March must survive the opening of the step.
test("a stored end of the maternity exemption stays", () => {
  const end = day("20/03/2021");
  const { model } = openAmoData(({ insured }) => ({
    Patient: insured(
      {},
      { ChildBirthAtOtherDate: true, ChildBirthRealDate: day("20/02/2021"), MaternityRiskEndDate: end },
    ),
  }));
  expect(model.MaternityRiskEndDate).toEqual(end);
});

test.each<[string, object]>([
  ["a stored prescription", { ChildBirthAtOtherDate: true, ChildBirthRealDate: day("20/02/2021") }],
  ["a prescription without a birth", {}],
])("a web page can change the end of the maternity exemption alone: %s", (_name, birth) => {
  const { model, prescription, config } = openAmoData(({ insured }) => {
    const Patient = insured({}, stored("S2"));
    const AmoSupport = buildWithProperties(required(Patient, "AmoSupport"), AmoSupportClass);
    return { ...stored("P1"), Patient, AmoSupport: Object.assign(AmoSupport, stored("S1"), birth), AmoSupportId: "S1" };
  });
  config.isInHtml = true;
  model.set("ChildBirthAtOtherDate", true);
  // Only the end is set. Setting ChildBirthRealDate afterwards would overwrite it with the derived
  // date.
  model.set("MaternityRiskEndDate", day("20/03/2021"));
  expect(submit(model)).toEqual([true]);
  // Spreading the row's values also checks that a stored birth date is still there. For the row
  // without a birth, only the end is compared.
  expect(prescription.AmoSupport).toMatchObject({ ...birth, MaternityRiskEndDate: day("20/03/2021") });
});

test.each([false, true])(
  "an exemption that a web page takes off again ends beside a birth too (on file: %s)",
  (isOnFile) => {
    const { model, prescription, config } = openAmoData(({ insured }) => ({
      SecureType: SecureType.SV_Visite,
      Patient: insured({}, { AldBeneficiary: isOnFile }),
    }));
    config.isInHtml = true;
    model.set("ChildBirthAtOtherDate", true);
    model.set("ChildBirthRealDate", day("20/02/2020"));
    model.set("uiEditAmoCoverageDatas", true);
    // Filled in after the tick is turned on, since turning it on can empty the form in one of the
    // runtime modes.
    Object.assign(model.coverageModel.amoSupport, { AldBeneficiary: true, WarPensioner: true });
    expect([submit(model), prescription.AmoSupport?.WarPensioner]).toEqual([[true], true]);
    // Turning the tick off empties the coverage form, but the birth keeps the prescription on a
    // support of its own. That support must then take AldBeneficiary back from the file and lose
    // WarPensioner, which was only typed in.
    model.set("uiEditAmoCoverageDatas", false);
    expect(submit(model)).toEqual([true]);
    expect(prescription.AmoSupport).toMatchObject({ AldBeneficiary: isOnFile, WarPensioner: false });
  },
);

test("another fund replaces the identifier of the former one", () => {
  const { model, prescription } = openAmoData();
  // Only the fund is assigned, not AmoId, so the "A2" expected in the sent data has to be derived
  // from the fund.
  model.coverageModel.amoSupport.Amo = Object.assign(new Amo("027510001"), stored("A2"));
  expect(submit(model)).toEqual([true]);
  expect(asSent(required(prescription, "AmoSupport"))).toMatchObject({ AmoId: "A2" });
});

test.each([true, false])(
  "a second visit keeps the coverage that the user must enter (tick left on: %s)",
  (isTicked) => {
    const { model, visit, prescription, onFile } = openAmoData();
    model.set("uiEditAmoCoverageDatas", isTicked);
    submit(model);
    // The model is the same object at the second visit, so a form emptied by turning the tick off
    // is still empty when the step comes back. The visit has to turn the tick on and refill the
    // fund from the prescription's support.
    expect(visit()).toBe(model);
    expect([model.uiEditAmoCoverageDatas, submit(model)]).toEqual([true, [true]]);
    expect(prescription.AmoSupport?.isSameAmoSupportDescription(onFile)).toBe(true);
  },
);

test("the end of a service's period can be removed again", () => {
  const { model, prescription, titles } = openAmoData(withCard);
  Object.assign(model, {
    BeneficiaryAmoService: true,
    BeneficiaryAmoServiceCode: BeneficiaryAmoServiceCode.AcsTpiA,
    BeneficiaryAmoServiceBegin: day("01/01/2021"),
    BeneficiaryAmoServiceEnd: day("31/12/2021"),
  });
  expect(submit(model)).toEqual([true]);
  model.BeneficiaryAmoServiceEnd = null;
  expect([submit(model), prescription.AmoSupport?.BeneficiaryAmoServiceEnd]).toEqual([[true], null]);
  // With the service still ticked, a missing code blocks the step: submit gives no outcome at all,
  // and a message asks for the code.
  model.BeneficiaryAmoServiceCode = null;
  expect([submit(model), titles()]).toEqual([[], ["Code du Service AMO Bénéficiaire requis"]]);
});

describe("a prescription that was entered with the rights service", () => {
  // A function, so that each test gets fresh objects. The rights period covers 2020 only, which
  // the test of the notes relies on to have a reference date outside it.
  const fromService = (): Partial<Prescription> => ({
    ...stored("P1"),
    AmoSupport: Object.assign(new AmoSupportFromVitaleADRi(day("15/03/2021")), {
      Amo: new Amo("027510001"),
      ADRiRightsPeriodBegin: day("01/01/2020"),
      ADRiRightsPeriodEnd: day("31/12/2020"),
    }),
    AmoSupportId: "S2",
    AmcSupport: adriSupport({ mutnum: "12345678" }),
    AmcPayingThird: true,
  });

  test.each([
    ["Ignorer la mutuelle du service ADR", true],
    ["Annuler", false],
  ])("asks before its complementary is ignored too: %s", (answer, isIgnored) => {
    const { model, prescription, host } = openAmoData(fromService);
    model.set("uiIgnoreVitaleADRiDatas", true);
    // The array is kept because its outcome depends on the button pressed next, and it is read
    // only after that.
    const outcomes = submit(model);
    host.press(answer);
    expect(outcomes).toEqual([isIgnored]);
    // The complementary, its third-party payment and the service's support go together: all three
    // are dropped on confirmation, and all three stay on cancelling.
    expect([!prescription.AmcSupport, !prescription.AmcPayingThird, !isFromADRi(prescription.AmoSupport)]).toEqual([
      isIgnored,
      isIgnored,
      isIgnored,
    ]);
  });

  test("keeps that support while nothing is ticked", () => {
    const { model, prescription } = openAmoData(fromService);
    expect([submit(model), prescription.AmoSupport?.getAmoCode()]).toEqual([[true], "027510001"]);
  });

  test("compares it with the patient's file, and notes its period", () => {
    const { model, config } = openAmoData(fromService);
    // Null because the service's feature is still off. The flag is read at each call, so switching
    // it on below is enough for the text to appear.
    expect(model.uiGetAmoCoverageInfosHtml()).toBeNull();
    config.isADRiFeatureActivated = true;
    // The order matters here: the file's sentence, then the service's differing fund, then the
    // notes, ending with the period that misses the prescription date.
    expect(model.uiGetAmoCoverageInfosHtml()).toMatch(
      /^<strong>En fiche Patient<\/strong>, le patient est rattaché .*\.<br\/><br\/><strong>Pour le service ADR<\/strong>, le patient est rattaché à la caisse 02 751 0001\.<br \/><br \/><u>Notes<\/u> :<br \/>Cette prescription .*<br \/>La <strong>période de droits.*la <strong>date de prescription<\/strong> se situe/,
    );
  });
});

test("free care stays on the prescription when the step is passed again with nothing ticked", async () => {
  const { cardHolder } = openSteps();
  const player = new StepPlayer();
  player.startPrescription(null, cardHolder());
  const prescription = player._invoiceStepContext.currentTreatment;
  prescription.PrescriptionDate = day("01/03/2021");
  await player.walkTo(InvoiceStep.EditAmoSupportedCareType);
  player.model(EditAmoSupportedCareTypeJPCModel).set("editingRiskType", EditingRiskType.FreeCare);
  await player.walkTo(InvoiceStep.EditFreeCareInfos);
  player.model(EditFreeCareInfosModel).set("SmgAmount", 150);
  expect(player.validate()).toEqual([true]);

  player.popJumper(InvoiceStep.SelectAmoDatasToEdit);
  // Free care isn't one of this step's ticks, so nothing counts as edited. Passing the step must
  // still not swap the prescription's support for the file's, which would lose the amount of 150.
  expect([player.model(SelectAmoDatasToEditJPCModel).isSomethingEdited(), player.validate()]).toEqual([false, [true]]);
  expect(prescription.AmoSupport).toMatchObject({ Id: null, SmgSupport: true, SmgAmount: 150 });
  expect(prescription.Patient?.AmoSupport).toMatchObject({ SmgSupport: false, SmgAmount: 0 });
});
