/*
 * Checks the rules for choosing an act, ticking ALD and adding the first certification act, along
 * with the texts of a quotation. The rules change the care, treatment or prescription they are
 * given, so the tests build fresh records and read them back afterwards.
 */
import { expect, test, vi } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { eCndaMode } from "../../../codes/runtime/eCndaMode.js";
import { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import {
  aCare,
  anNgap,
  aPrescription,
  aTreatment,
  march,
  receivedHour,
} from "../../../records/prescriptions/prescriptions.fixture.js";
import { CndaParameter } from "../../../records/settings/CndaParameter.js";
import { addFirstCndaCare, chooseAct, setAldRelated } from "./careRules.js";
import { actText, quotationMarkup } from "./cellTexts.js";

const act = (code: string) => anNgap(code, { AllowanceCodeList: code });

// The 45 is carried over only from package to package. AMI has no share, so the second row ends
// with null. In the third the act before wasn't a package, so its 45 is dropped and BSB gets the
// default of 30.
test.each([
  ["BSA", "BSB", 45],
  ["BSA", "AMI", null],
  ["AMI", "BSB", 30],
])("from %s with a share of 45, choosing %s leaves %s", (before, after, share) => {
  const care = aCare({ BsiDistribution: 45 }, act(before));
  // Starts as true, so that the expected false proves that choosing an act resets it.
  const treatment = aTreatment({ aTXAndPLXasked: true });
  chooseAct(care, act(after), treatment);
  expect([care.AllowanceCode, care.BsiDistribution, treatment.aTXAndPLXasked]).toEqual([after, share, false]);
});

test("the ALD question counts as answered when the last tick goes, and is asked again after a tick", () => {
  const [first, second] = [aCare({ AldRelated: true }), aCare({ AldRelated: true })];
  // The ticks are in separate treatments because the rule looks through the whole prescription.
  const Treatments = [aTreatment({ TreatmentCares: [first] }), aTreatment({ TreatmentCares: [second] })];
  const prescription = aPrescription({ Treatments, RiskType: RiskType.Disease });
  vi.spyOn(prescription, "isAldQuestionDisplayable").mockReturnValue(true);
  const askedAfter = (care: TreatmentCare, isTicked: boolean) => {
    setAldRelated(care, isTicked, prescription);
    return prescription.PrescriptionAldAsked;
  };
  // The calls run in order on the same records. Without the first tick the second is still there,
  // so nothing is answered; without both the question counts as answered; the new tick takes that
  // back.
  expect([askedAfter(first, false), askedAfter(second, false), askedAfter(first, true)]).toEqual([false, true, false]);
});

test.each([
  [{ Quantity: 1, Coefficient: 1.5 }, ["", "AMI", "1,5"]],
  [{ Quantity: 2, Coefficient: 3 }, ["2", "AMI", "3"]],
  [null, ["", "", ""]],
])("the quotation of %j shows %j", (rule, parts) => {
  const care = rule ? aCare({}, anNgap("INJ", rule)) : new TreatmentCare();
  // Reads the text of the three spans in order: quantity, key, coefficient. A quantity of 1 is
  // left out, and 1.5 is shown with a comma.
  expect([...quotationMarkup(care, march(5)).matchAll(/>([^<]*)<\/span>/g)].map(([, text]) => text)).toEqual(parts);
  expect(actText(care, march(5))).toBe(rule ? "INJ" : "");
});

test.each([
  ["an act and an hour", true, { FirstCareNgapId: "n1", FirstCareHour: receivedHour(9) }, [["INJ", receivedHour(9)]]],
  ["an unknown act", true, { FirstCareNgapId: "n2" }, []],
  ["the mode off", false, { FirstCareNgapId: "n1" }, []],
])("the first care of a certification test with %s", (_, isOn, settings, cares) => {
  const cndaMode = isOn ? eCndaMode.Enabled : eCndaMode.Disabled;
  configure({ cndaMode, cndaParams: Object.assign(new CndaParameter(), settings) });
  const treatment = aTreatment({ TreatmentCares: [] });
  // Only "n1" is known. The settings with "n2" find no act and have no hour, so the rule returns
  // before it asks for a care.
  const ngaps = [Object.assign(anNgap("INJ"), { Id: "n1" })];
  // Both the prescription and the treatment must be empty, or no care is added. The callback
  // attaches the care itself, as the rule only fills in what it gets.
  addFirstCndaCare({ prescription: aPrescription({ Treatments: [] }), treatment }, ngaps, () => {
    const care = new TreatmentCare();
    treatment.TreatmentCares.push(care);
    return care;
  });
  expect(treatment.TreatmentCares.map(({ ngapName, Hour }) => [ngapName, Hour])).toEqual(cares);
});
