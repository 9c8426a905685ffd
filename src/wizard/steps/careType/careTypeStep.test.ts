/*
 * Tests the care type screen through its model: an answer is set, then the prescription and the
 * visible questions are compared with what should follow. Each test opens its own model on a new
 * practice, so none depends on another. The cases go from maternity, ALD and complementary rights
 * to the accident of private life and the portable reader. The last one submits the model, since
 * the acts and the free-care amount change only at validation.
 */
import { expect, test } from "vitest";
import { AmcDataType } from "../../../codes/amc/AmcDataType.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { AmoSupportedCareType } from "../../../codes/amo/AmoSupportedCareType.js";
import { EditingAldQuestionResponse } from "../../../codes/amo/EditingAldQuestionResponse.js";
import { EditingRiskType } from "../../../codes/amo/EditingRiskType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { day } from "../../../records/acts/acts.fixture.js";
import { attestationSupport, rightsOfYear } from "../../../records/amc/amcSupports.fixture.js";
import type { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { aCare, aTreatment } from "../../../records/prescriptions/prescriptions.fixture.js";
import { openSteps, submit } from "../steps.fixture.js";
import { EditAmoSupportedCareTypeJPCModel } from "./EditAmoSupportedCareTypeJPCModel.js";

const Care = AmoSupportedCareType;
const Risk = EditingRiskType;
const { AllAldCare, AnyAldCare, NoAldCare } = EditingAldQuestionResponse;

/**
 * The support's values go to the insured patient. The prescription's values are spread last, so a
 * Patient given there would replace the insured one.
 */
function openCareType(support: Partial<AmoSupport> = {}, values: Partial<Prescription> = {}) {
  const practice = openSteps();
  const { context, prescription } = practice.contextOf({ Patient: practice.insured({}, support), ...values });
  return { ...practice, context, prescription, model: new EditAmoSupportedCareTypeJPCModel(context, prescription) };
}

const withAld = { AldBeneficiary: true };

test("a maternity is asked for first, and a no takes it back", () => {
  // This coverage text is what brings up the maternity question, and the risks stay hidden until
  // it is answered.
  const { model, prescription } = openCareType({ AmoCoverageText: "100 % accouchement" });
  expect(model).toMatchObject({
    boundMaternityQuestionVisible: true,
    boundRiskChoicesVisible: false,
    boundMaternityChoiceVisible: false,
  });
  model.set("editingMaternityResponse", true);
  // Entered after the yes, so that the no below has a date to erase.
  prescription.MaternityDate = day("01/10/2020");
  expect(prescription).toMatchObject({ amoSupportedCareType: Care.Maternity, AmoPayingThird: true });
  expect(model).toMatchObject({ editingRiskType: Risk.Maternity, boundRiskChoicesVisible: false });
  // The no empties the risk, which gives the care type None and clears the date; only now are the
  // risks offered.
  model.set("editingMaternityResponse", false);
  expect(prescription).toMatchObject({ amoSupportedCareType: Care.None, MaternityDate: null });
  expect(model.boundRiskChoicesVisible).toBe(true);
});

// The columns are the answers in turn, the care type, the ALD on the prescription, and whether the
// accident and the particularities are offered. The last two rows change AllAldCare to another
// answer and must end exactly like the rows that give that answer at once.
test.each([
  [[AllAldCare], Care.AllAld, true, false, false],
  [[AnyAldCare], Care.AnyAld, true, false, true],
  [[NoAldCare], Care.Other, false, true, true],
  [[AllAldCare, AnyAldCare], Care.AnyAld, true, false, true],
  [[AllAldCare, NoAldCare], Care.Other, false, true, true],
])(
  "the ALD answers %j for a disease give the care type %i",
  (answers, careType, isAld, offersAccident, offersSpecificities) => {
    const { model, prescription } = openCareType(withAld);
    expect(model.boundRiskChoicesVisible).toBe(false);
    for (const answer of answers) model.set("editingAldResponse", answer);
    // Choosing the disease afterwards must keep the particularity that the ALD answer has set.
    model.set("editingRiskType", Risk.Disease);
    // The ALD counts as asked only where it was denied, hence the opposite of isAld.
    expect(prescription).toMatchObject({
      amoSupportedCareType: careType,
      PrescriptionAld: isAld,
      PrescriptionAldAsked: !isAld,
    });
    expect(model).toMatchObject({
      boundWorkAccidentChoiceVisible: offersAccident,
      boundDiseaseSpecificityVisible: offersSpecificities,
    });
  },
);

test("a disease of a CMU-C patient proposes both third payings", () => {
  // Rights open in 2021 with a CMU-C make the complementary suggest its own care type, which the
  // disease then takes as its particularity.
  const AmcSupport = attestationSupport({
    ...rightsOfYear(2021),
    mutnum: "99999997",
    CmuOrAmeType: CmuOrAmeType.CmuC,
    DataType: AmcDataType.Mutual,
  });
  const { model, prescription } = openCareType({}, { AmcSupport });
  model.set("editingRiskType", Risk.Disease);
  expect(prescription).toMatchObject({ amoSupportedCareType: Care.CmuC, AmoPayingThird: true, AmcPayingThird: true });
});

test("an accident of private life keeps its date until another risk is chosen", () => {
  const date = day("20/02/2021");
  // The accident is on the prescription before the model opens, which shows that reading the
  // answers doesn't clear its date.
  const { model, prescription } = openCareType(
    {},
    { amoSupportedCareType: Care.Other, isPrivacyAccident: true, PrivacyAccidentDate: date },
  );
  expect([model.editingRiskType, prescription.PrivacyAccidentDate]).toEqual([Risk.PrivacyAccident, date]);
  model.set("editingRiskType", Risk.Disease);
  // The cleared date is emptyDate() and not null, unlike the maternity date.
  expect(prescription).toMatchObject({ isPrivacyAccident: false, PrivacyAccidentDate: emptyDate() });
  model.set("editingRiskType", null);
  // An emptied risk leaves the care type null, whereas the risk None gives Care.None.
  expect(prescription.amoSupportedCareType).toBeNull();
});

// Twelve characters of which the date takes the first eight; month index 9 is October. Zeros and
// an empty text still preset the maternity, but without a date.
test.each([
  ["202010010000", new Date(2020, 9, 1)],
  ["000000000000", null],
  ["", null],
])("a maternity on the portable reader, dated %j", (P05, date) => {
  const { context, prescription } = openCareType();
  // Holds just the two members that the preset reads.
  const reading = { extractContextRiskType: () => RiskType.Maternity, Value: { group: { G110: { P05 } } } };
  // The preset happens in the constructor, so a second model is opened on the same prescription
  // once the reading is in the context.
  new EditAmoSupportedCareTypeJPCModel(Object.assign(context, { tlaBeneficiaryCache: reading }), prescription);
  expect(prescription).toMatchObject({ amoSupportedCareType: Care.Maternity, MaternityDate: date });
});

test("the validation marks all acts for the ALD, and drops a free-care amount", () => {
  // One act marked and one not: enough for the message, and a difference that the validation has
  // to remove.
  const Treatments = [aTreatment({ TreatmentCares: [aCare({ AldRelated: true }), aCare()] })];
  const { model, prescription } = openCareType({ ...withAld, SmgAmount: 50 }, { Treatments });
  model.updateBoundAldMessageText();
  expect(model.boundAldMessageText).toBe("ALD est actuellement coché sur certains actes de cette prescription.");
  model.set("editingAldResponse", AllAldCare);
  // The answer alone leaves the acts as they are; the submission marks the second one and brings
  // the amount from 50 to 0.
  expect(submit(model)).toEqual([true]);
  expect([prescription.areAllCaresAldRelated(), prescription.AmoSupport?.SmgAmount]).toEqual([true, 0]);
});
