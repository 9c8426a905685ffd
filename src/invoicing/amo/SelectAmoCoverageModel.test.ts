import { beforeEach, describe, expect, it, vi } from "vitest";
import { AmoRightsDocumentType } from "../../codes/amo/AmoRightsDocumentType.js";
import { PeriodPickerMode } from "../../codes/dialogs/PeriodPickerMode.js";
import { InvoiceStepMode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { PrescriptionValidationInputsMode } from "../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import { eCndaMode } from "../../codes/runtime/eCndaMode.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { setPropertyValue } from "../../foundation/model/Observable.js";
import { row } from "../../records/acts/acts.fixture.js";
import { AllowanceDiverse } from "../../records/acts/allowances/AllowanceDiverse.js";
import type { AmoSupport } from "../../records/amo/support/AmoSupport.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import {
  anAmoSupport,
  aPatientWithCard,
  aPrescription,
  march,
} from "../../records/prescriptions/prescriptions.fixture.js";
import { PopupDouble } from "../../records/settings/PopupDouble.fixture.js";
import { newPractice, type Practice, verdict } from "../../records/settings/settings.fixture.js";
import { InputsValidationResult } from "../../services/popups/InputsValidationResult.js";
import { PopupSavePageContext } from "../../services/popups/PopupSavePageContext.js";
import { stubEngine } from "../../stubEngine.fixture.js";
import { InvoiceStepContext } from "../contexts/wizardRun/InvoiceStepContext.js";
import { storedFund } from "../patients/patients.fixture.js";
import { resetSingletons } from "../referenceData/loading/ObjectLoader.js";
import { SelectAmoCoverageModel } from "./SelectAmoCoverageModel.js";
import { SelectAmoCoveragePageController } from "./SelectAmoCoveragePageController.js";

const plain = "Non exonéré";
const ald = "100 % si soins liés à une ALD - sinon non exonéré";
const tables = {
  allowanceDiverses: [row(AllowanceDiverse, "AMI")],
  amoCoverages: [plain, ald].map((CoverageText) => ({ CoverageText, Rate: 60, ExemptionCode: "0", RegimeList: "01" })),
};

/** Stands in for the validator, reduced to the coverage text that the degraded mode needs for invoicing. */
class AmoSupportInputsValidator {
  constructor(readonly mode: PrescriptionValidationInputsMode) {}

  validateAmoCoverage(support: AmoSupport, type: SecureType, isThirdPaying: boolean, isCardUsed: boolean) {
    const isInvoicing = this.mode === PrescriptionValidationInputsMode.forInvoicing;
    const isRequired = isInvoicing && type === SecureType.SV_Degraded && isThirdPaying && !isCardUsed;
    return isRequired && !support.AmoCoverageText
      ? new InputsValidationResult("amoCoverageDatas.AmoCoverageText", "", "Couverture AMO requise")
      : new InputsValidationResult(true);
  }
}

let practice: Practice;
beforeEach(() => {
  practice = newPractice();
  resetSingletons();
  stubEngine({ AmoSupportInputsValidator });
});

function modelOf(values: Partial<Prescription> = {}) {
  const prescription = aPrescription(values);
  const context = Object.assign(new InvoiceStepContext(), {
    currentTreatment: prescription,
    invoiceStepMode: InvoiceStepMode.InvoicingNewPrescription,
  });
  return { prescription, model: new SelectAmoCoverageModel(context, prescription) };
}

const onFile = { AmoId: "A1", AmoCoverageText: ald, AldBeneficiary: true, AldBeneficiaryBegin: march(1) };
const withCard = () => aPatientWithCard({ G106: [{ P04: "0100" }] }, { AmoSupport: anAmoSupport(undefined, onFile) });

describe("the coverage of a prescription", () => {
  it("reaches its support only once it is valid", () => {
    const { prescription, model } = modelOf({ Patient: withCard(), UseVitaleCoverage: false });
    const support = prescription.AmoSupport;
    model.amoSupport.WarPensioner = true;
    expect(verdict(model)).toBe("amoCoverageDatas.AmoCoverageText: Couverture AMO requise");
    expect(support?.WarPensioner).toBe(false);

    const entry = { AmoCoverageText: plain, AmoRightsDocumentType: AmoRightsDocumentType.RightsAttestation };
    Object.assign(model.amoSupport, entry);
    expect(verdict(model)).toBe("valid");
    expect(prescription.AmoSupport).toBe(support);
    expect(prescription).toMatchObject({ UseVitaleCoverage: false, AmoSupport: { ...entry, WarPensioner: true } });
  });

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
    model.set("useVitaleCoverage", false);
    expect(model).toMatchObject({ uiIsAmoVisible: true, amoSupport: { AmoCoverageText: ald, AldBeneficiary: false } });
    model.set("useVitaleCoverage", true);
    expect(model).toMatchObject({ uiIsAmoVisible: false, amoSupport: onFile });
    practice.config.cndaMode = eCndaMode.Enabled;
    model.set("useVitaleCoverage", false);
    expect(model.amoSupport).toMatchObject({ AmoCoverageText: null, LocalPlan: null });
  });

  it("is hidden by ADRi's, unless that is ignored", () => {
    const { VitaleADRi, None } = AmoRightsDocumentType;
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
    const { prescription, model } = modelOf({ SecureType: SecureType.SV_Vitale, AmoSupport, UseVitaleCoverage: true });
    const done = vi.fn();
    model.validateInputs(done);
    expect(done).not.toHaveBeenCalled();
    practice.request().reply({ Data: tables });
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
    practice.request().reply({ Data: { ...tables, allowanceDiverses: [] } });
    practice.host.press("Ok");
    expect([AmoSupport.AmoCoverageText, done.mock.calls]).toMatchObject([ald, [[{ success: true }]]]);
  });

  it("has its ALD period judged by the dates of each validation", () => {
    const model = new SelectAmoCoverageModel(anAmoSupport(undefined, { AldBeneficiary: true }), []);
    expect(verdict(model)).toBe("valid");
    Object.assign(model.amoSupport, { AldBeneficiaryBegin: march(2), AldBeneficiaryEnd: march(1) });
    expect(verdict(model)).not.toBe("valid");
  });
});

describe("the coverage page of a patient's file", () => {
  function openPage(support: AmoSupport) {
    const newField = () => ({
      value: "",
      innerHTML: "",
      hidden: false,
      setAttribute() {},
      focus() {},
      addEventListener: vi.fn(),
    });
    const fields: Record<string, ReturnType<typeof newField>> = {};
    const field = (selector: string) => {
      fields[selector] ??= newField();
      return fields[selector];
    };
    const model = new SelectAmoCoverageModel(support, []);
    const page = { querySelectorAll: (selector: string) => (selector.startsWith("#") ? [field(selector)] : []) };
    PopupDouble.install().openPopup(Object.assign(new PopupSavePageContext(), { model, page }));
    class KelmPeriodPicker {
      mode = () => PeriodPickerMode.From;
      startDate = () => march(3);
      endDate = () => null;
    }
    stubEngine({ KelmPeriodPicker });
    const controller = new SelectAmoCoveragePageController();
    controller.init();
    const [funds, coverages] = practice.server.sent;
    funds?.reply({ Data: [storedFund, { ...storedFund, Id: "A2", Name: "MSA", RegimeCode: "02" }] });
    coverages?.reply({ Data: tables });
    const choose = (selector: string, index: number) => {
      field(selector).value = String(index);
      field(selector).addEventListener.mock.calls[0]?.[1]();
    };
    return { model, controller, field, choose };
  }

  it("keeps the equivalent coverage when the ALD is ticked, and takes the picker's period", () => {
    const support = anAmoSupport(undefined, { AmoCoverageText: plain });
    const { model, controller, field } = openPage(support);
    expect([field("#amoNameComboBox").value, field("#aldPeriodPanel").hidden]).toEqual(["0", true]);
    setPropertyValue(model.amoSupport, "AldBeneficiary", true);
    expect(field("#aldPeriodPanel").hidden).toBe(false);
    const done = vi.fn();
    controller._validateInputs(done);
    expect(done.mock.calls).toEqual([[true]]);
    expect(support).toMatchObject({ AmoCoverageText: ald, AldBeneficiaryBegin: march(3) });
  });

  it("asks for the coverage again under a regime that doesn't have it", () => {
    const { model, choose } = openPage(anAmoSupport(undefined, { AmoCoverageText: plain }));
    choose("#amoNameComboBox", 1);
    expect(model.amoSupport).toMatchObject({ AmoId: "A2", AmoCoverageText: "" });
  });
});
