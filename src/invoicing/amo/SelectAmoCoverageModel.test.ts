/*
 * Checks the form of a mandatory coverage: which parts it shows, how the card's and ADRi's data
 * act on it, and when an entry reaches the support behind it. `modelOf` builds the form for a
 * prescription within an invoicing step, while the last test builds the one for a patient's file.
 * A fresh practice and emptied singletons precede each test, so that rate tables loaded by one
 * can't serve the next.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { AmoRightsDocumentType } from "../../codes/amo/AmoRightsDocumentType.js";
import { InvoiceStepMode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { eCndaMode } from "../../codes/runtime/eCndaMode.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { row } from "../../records/acts/acts.fixture.js";
import { AllowanceDiverse } from "../../records/acts/allowances/AllowanceDiverse.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import {
  anAmoSupport,
  aPatientWithCard,
  aPrescription,
  march,
} from "../../records/prescriptions/prescriptions.fixture.js";
import { newPractice, type Practice, verdict } from "../../records/settings/settings.fixture.js";
import { InvoiceStepContext } from "../contexts/wizardRun/InvoiceStepContext.js";
import { resetSingletons } from "../referenceData/loading/ObjectLoader.js";
import { SelectAmoCoverageModel } from "./SelectAmoCoverageModel.js";

const plain = "Non exonéré";
const ald = "100 % si soins liés à une ALD - sinon non exonéré";
/**
 * Both texts share rate, exemption code and regime and differ only in the ALD, which makes either
 * the equivalent of the other. The single act gives the search something to price.
 */
const tables = {
  allowanceDiverses: [row(AllowanceDiverse, "AMI")],
  amoCoverages: [plain, ald].map((CoverageText) => ({ CoverageText, Rate: 60, ExemptionCode: "0", RegimeList: "01" })),
};

let practice: Practice;
beforeEach(() => {
  practice = newPractice();
  resetSingletons();
});

function modelOf(values: Partial<Prescription> = {}) {
  const prescription = aPrescription(values);
  const context = Object.assign(new InvoiceStepContext(), {
    currentTreatment: prescription,
    invoiceStepMode: InvoiceStepMode.InvoicingNewPrescription,
  });
  return { prescription, model: new SelectAmoCoverageModel(context, prescription) };
}

/**
 * Serves as the input for the patient's file and as the expected content of the form once the
 * card's coverage is chosen.
 */
const onFile = { AmoId: "A1", AmoCoverageText: ald, AldBeneficiary: true, AldBeneficiaryBegin: march(1) };
/**
 * A function, so that each test changes a patient of its own.
 */
const withCard = () => aPatientWithCard({ G106: [{ P04: "0100" }] }, { AmoSupport: anAmoSupport(undefined, onFile) });

describe("the coverage of a prescription", () => {
  it("reaches its support only once it is valid", () => {
    const { prescription, model } = modelOf({ Patient: withCard(), UseVitaleCoverage: false });
    const support = prescription.AmoSupport;
    // The edit goes to the model's copy. As the missing text makes the entry invalid, the support
    // still has its old value below.
    model.amoSupport.WarPensioner = true;
    expect(verdict(model)).toBe("amoCoverageDatas.AmoCoverageText: Couverture AMO requise");
    expect(support?.WarPensioner).toBe(false);

    const entry = { AmoCoverageText: plain, AmoRightsDocumentType: AmoRightsDocumentType.RightsAttestation };
    Object.assign(model.amoSupport, entry);
    expect(verdict(model)).toBe("valid");
    // The entry is copied into the same support rather than replacing it, so whoever else holds
    // that object sees the new values too.
    expect(prescription.AmoSupport).toBe(support);
    // The flag set before the failed check is written along with the rest, since the copy kept it.
    expect(prescription).toMatchObject({ UseVitaleCoverage: false, AmoSupport: { ...entry, WarPensioner: true } });
  });

  // The three flags stand for the fund and coverage text, the choice of the card's coverage, and
  // the rights document. With a card in degraded mode, the choice is offered and taken as yes,
  // which hides the text: false, true, true. The values are functions because the rows are built
  // before `beforeEach` has run.
  it.each<[string, () => Partial<Prescription>, boolean[]]>([
    ["degraded with a card", () => ({ Patient: withCard() }), [false, true, true]],
    ["degraded without one", () => ({}), [true, false, true]],
    ["on paper", () => ({ SecureType: SecureType.Paper, Patient: withCard() }), [true, false, false]],
    ["secured", () => ({ SecureType: SecureType.SV_Vitale }), [false, false, false]],
    ["without a secure type", () => ({ SecureType: SecureType.None }), [false, false, false]],
  ])("%s shows its own parts", (_, values, shown) => {
    const { model } = modelOf(values());
    expect([model.uiIsAmoVisible, model.uiVitaleCoverageUsageVisible, model.uiIsRightsDocumentTypeVisible]).toEqual(
      shown,
    );
  });

  it("follows the choice of the card's coverage", () => {
    const { model } = modelOf({ Patient: withCard() });
    // `set` is needed here, as the form reacts to the change event. Declining the card still
    // proposes the text on file, but not its ALD period.
    model.set("useVitaleCoverage", false);
    expect(model).toMatchObject({ uiIsAmoVisible: true, amoSupport: { AmoCoverageText: ald, AldBeneficiary: false } });
    model.set("useVitaleCoverage", true);
    expect(model).toMatchObject({ uiIsAmoVisible: false, amoSupport: onFile });
    // In this mode a declined card empties the coverage fields instead. The step before had filled
    // them, so the nulls show that they were cleared.
    practice.config.cndaMode = eCndaMode.Enabled;
    model.set("useVitaleCoverage", false);
    expect(model.amoSupport).toMatchObject({ AmoCoverageText: null, LocalPlan: null });
  });

  it("is hidden by ADRi's, unless that is ignored", () => {
    const { VitaleADRi, None } = AmoRightsDocumentType;
    // The query date matters as much as the document type: it is what allows `VitaleADRi` to be
    // put back once the data are no longer ignored.
    const AmoSupport = anAmoSupport(undefined, { AmoRightsDocumentType: VitaleADRi, ADRiQueryDate: march(1) });
    const { model } = modelOf({ AmoSupport });
    const state = () => [model.uiIsAmoVisible, model.amoSupport.AmoRightsDocumentType];
    model.setIgnoreAmoSupportFromADRi(true);
    expect(state()).toEqual([true, None]);
    model.setIgnoreAmoSupportFromADRi(false);
    expect(state()).toEqual([false, VitaleADRi]);
  });

  it("has a hidden text corrected before it is applied", () => {
    const AmoSupport = anAmoSupport(undefined, { AmoCoverageText: ald });
    // The text speaks of an ALD that the support doesn't have. A secured prescription hides the
    // text from the user, so validation has to replace it.
    const { prescription, model } = modelOf({ SecureType: SecureType.SV_Vitale, AmoSupport, UseVitaleCoverage: true });
    const done = vi.fn();
    model.validateInputs(done);
    // The correction waits for the rate tables, and so does the answer.
    expect(done).not.toHaveBeenCalled();
    practice.request().reply({ Data: tables });
    // The stored choice becomes null because the form doesn't offer the card's coverage here.
    expect([AmoSupport.AmoCoverageText, prescription.UseVitaleCoverage, done.mock.calls.length]).toEqual([
      plain,
      null,
      1,
    ]);
  });

  it("keeps that text, and still answers, where the tables can't price it", () => {
    const AmoSupport = anAmoSupport(undefined, { AmoCoverageText: ald });
    const done = vi.fn();
    modelOf({ SecureType: SecureType.SV_Vitale, AmoSupport }).model.validateInputs(done);
    // Without an act to price, the search throws. The old text stays, and the result of the
    // earlier check is still passed on after the box is closed.
    practice.request().reply({ Data: { ...tables, allowanceDiverses: [] } });
    practice.host.press("Ok");
    expect([AmoSupport.AmoCoverageText, done.mock.calls]).toMatchObject([ald, [[{ success: true }]]]);
  });

  it("has its ALD period judged by the dates of each validation", () => {
    const model = new SelectAmoCoverageModel(anAmoSupport(undefined, { AldBeneficiary: true }), []);
    expect(verdict(model)).toBe("valid");
    // The same model passed without dates; now the period ends on the 1st, before it begins on the
    // 2nd.
    Object.assign(model.amoSupport, { AldBeneficiaryBegin: march(2), AldBeneficiaryEnd: march(1) });
    expect(verdict(model)).not.toBe("valid");
  });
});
