/*
 * Tests the checks of a mandatory insurance by comparing a validator for saving with one for
 * invoicing. The helpers start from a prescription whose coverage is complete, so that each row of
 * a table spoils one aspect and names the title expected for it. The first table holds what may be
 * missing until invoicing, the second what is judged alike in both modes. The last tests cover a
 * bare support, the period of a service and the question about a zero amount.
 */
import { expect, test } from "vitest";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { PeriodPickerMode } from "../../../codes/dialogs/PeriodPickerMode.js";
import { PrescriptionValidationInputsMode } from "../../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { Amo } from "../../../records/amo/Amo.js";
import { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { aPrescription, march } from "../../../records/prescriptions/prescriptions.fixture.js";
import { newPractice } from "../../../records/settings/settings.fixture.js";
import { outcomeOf, screen } from "../treatments/validators.fixture.js";
import { AmoSupportInputsValidator } from "./AmoSupportInputsValidator.js";

const { forSaving, forInvoicing } = PrescriptionValidationInputsMode;
const saving = new AmoSupportInputsValidator(forSaving);
const invoicing = new AmoSupportInputsValidator(forInvoicing);

/**
 * The given values are assigned last, so a row can blank one field of an otherwise complete
 * organisation.
 */
const fund = (values: Partial<Amo> = {}) => Object.assign(new Amo("017510001"), { Name: "CPAM" }, values);

/**
 * Passing null gives a prescription without any AMO support, which differs from a support with
 * empty fields.
 */
function covered(values: Partial<AmoSupport> | null, others: Partial<Prescription> = {}): Prescription {
  // These three values are enough for invoicing to accept the coverage. NoPiece counts as a chosen
  // document type, whereas None is refused as missing.
  const complete = {
    Amo: fund(),
    AmoCoverageText: "Non exonéré",
    AmoRightsDocumentType: AmoRightsDocumentType.NoPiece,
  };
  return aPrescription({ AmoSupport: values && Object.assign(new AmoSupport(), complete, values), ...others });
}

// The rows follow the order in which the validator looks at the data: the support, its
// organisation and coverage text, the three codes and the name, and finally the document.
test.each<[Partial<AmoSupport> | null, string]>([
  [null, "Support AMO requis"],
  [{ Amo: null }, "AMO requise"],
  [{ AmoCoverageText: "" }, "Couverture AMO requise"],
  [{ Amo: fund({ RegimeCode: null }) }, "Code régime incomplet"],
  [{ Amo: fund({ CaisseCode: "7A1" }) }, "Code caisse incorrect"],
  [{ Amo: fund({ CentreCode: "00011" }) }, "Code centre incorrect"],
  [{ Amo: fund({ Name: " " }) }, "Nom de l'AMO requis"],
  [{ AmoRightsDocumentType: AmoRightsDocumentType.None }, "Type de pièce justificative AMO requis"],
])("%j can be saved, but invoicing gives: %s", (values, title) => {
  expect(outcomeOf(saving.validateAmoSupport(covered(values)))).toBe("valid");
  // The rows about codes and name also rely on the default prescription being secured with cards,
  // since the organisation isn't examined otherwise.
  expect(outcomeOf(invoicing.validateAmoSupport(covered(values)))).toBe(title);
});

const ald = "100 % soins particuliers ALD";
/**
 * Without an end date for the maternity this is incomplete; rows add an end on the 4th, which is
 * too early, or on the 5th, which is accepted because both dates may be equal.
 */
const born = { ChildBirthAtOtherDate: true, ChildBirthRealDate: march(5) };

// Null differs from the default here: the ALD text is refused while AldBeneficiary keeps its
// default, but accepted once it is null, and LocalPlan behaves the same way. The birth in 2999
// shows that a future date is reported before the missing maternity end.
test.each<[Partial<AmoSupport>, string]>([
  [{}, "valid"],
  [
    { AldBeneficiary: true, AldBeneficiaryBegin: march(2), AldBeneficiaryEnd: march(1) },
    "Date de début de la couverture ALD incohérente",
  ],
  [{ AldBeneficiary: true }, "ALD absent dans la couverture AMO"],
  [{ AldBeneficiary: true, AmoCoverageText: "Agent SNCF" }, "valid"],
  [{ AmoCoverageText: ald }, "Période Ald non indiquée"],
  [{ AmoCoverageText: ald, AldBeneficiary: null }, "valid"],
  [{ LocalPlan: true }, "Régime local absent dans la couverture AMO"],
  [{ LocalPlan: true, AmoCoverageText: "Taux FSV" }, "valid"],
  [{ AmoCoverageText: "Taux Alsace-Moselle" }, "Régime local non indiqué"],
  [{ AmoCoverageText: "Taux Alsace-Moselle", LocalPlan: null }, "valid"],
  [
    { BeneficiaryAmoService: true, BeneficiaryAmoServiceBegin: march(2), BeneficiaryAmoServiceEnd: march(1) },
    "Date de début de la période des droits au Service AMO Bénéficiaire incohérente",
  ],
  [{ SmgSupport: true, SmgAmount: -1 }, "Montant SMG négatif"],
  [born, "Date de fin de l'exonération Maternité requise"],
  [{ ...born, MaternityRiskEndDate: march(4) }, "Date réelle d'accouchement incohérente"],
  [{ ...born, ChildBirthRealDate: new Date(2999, 0, 1) }, "Date réelle d'accouchement incohérente"],
  [{ ...born, MaternityRiskEndDate: march(5) }, "valid"],
])("%j gives in every mode: %s", (values, title) => {
  for (const validator of [saving, invoicing])
    expect(outcomeOf(validator.validateAmoSupport(covered(values)))).toBe(title);
});

test("a care sheet only needs a coverage in third paying, and the Vitale coverage replaces the chosen one", () => {
  // A bare support can't tell how it is used, so the secure type, third paying and Vitale use are
  // passed along with it.
  const titleFor = (type: SecureType, isThirdPaying: boolean, isVitaleUsed: boolean) =>
    outcomeOf(invoicing.validateAmoCoverage(new AmoSupport(), type, isThirdPaying, isVitaleUsed));
  expect(titleFor(SecureType.Paper, false, false)).toBe("valid");
  expect(titleFor(SecureType.Paper, true, false)).toBe("AMO requise");
  // With the Vitale coverage in use, the missing organisation and coverage text are no longer
  // reported, so the next check, the document type, is the one that fails.
  expect(titleFor(SecureType.SV_Degraded, true, true)).toBe("Type de pièce justificative AMO requis");
  expect(invoicing.validateAmoCoverage(covered({ Amo: null })).invalidMsgBoxInfo?.message).toBe(
    "L'AMO n'a pas été indiquée dans la prescription.",
  );
  // A null source is a programming error and throws, unlike a prescription whose support is null,
  // which gets an ordinary result.
  expect(() => invoicing.validateAmoSupport(null as never)).toThrow("null au lieu de AmoSupport ou Prescription");
});

test("the period of a service may be open, unless its picker asks for both dates", () => {
  expect(saving.validateBeneficiaryAmoPeriode(march(1), null, true).success).toBe(true);
  // The same dates are now refused because the picker mode FromTo requires an end as well.
  const { invalidMsgBoxInfo } = saving.validateBeneficiaryAmoPeriode(march(1), null, true, PeriodPickerMode.FromTo);
  expect(invalidMsgBoxInfo?.message).toContain("du Tiers-Payant ACS");
});

test("free care needs its amount to be invoiced, and a zero is confirmed once", () => {
  // No support exists here, so the risk type of the prescription is the only sign of free care.
  const withoutSupport = covered(null, { RiskType: RiskType.FreeCare });
  expect([saving, invoicing].map((validator) => outcomeOf(validator.validateSmg(withoutSupport)))).toEqual([
    "valid",
    "Montant SMG requis",
  ]);

  const { host, alerts } = newPractice();
  const { callback, outcomes } = screen();
  const data = { SmgSupport: true, SmgAmount: 0 };
  // "Non" stores a refusal, so the next pass asks again; "Oui" stores the confirmation that the
  // call after the loop relies on.
  for (const answer of ["Non", "Oui"]) {
    saving.validateSmg(data, true, callback);
    host.press(answer);
  }
  saving.validateSmg(data, true, callback);
  // The question itself never reaches this callback, only the answers do. That gives three
  // outcomes for three calls, although only two boxes were shown.
  expect(outcomes()).toEqual(["silent", "valid", "valid"]);
  expect(alerts().map(({ title }) => title)).toEqual(Array(2).fill("Montant de prise en charge SMG nul ?"));
});
