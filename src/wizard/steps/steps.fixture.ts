import { onTestFinished } from "vitest";
import { settled } from "../../../test/settled.fixture.js";
import { ePrescriptionEditingMode } from "../../codes/prescriptions/ePrescriptionEditingMode.js";
import type { InvoiceStep } from "../../codes/prescriptions/InvoiceStep.js";
import { InvoiceStepMode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { last } from "../../foundation/lists/elements.js";
import { required } from "../../foundation/objects/required.js";
import type { InvoiceStepContext } from "../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { storedFund } from "../../invoicing/patients/patients.fixture.js";
import { day } from "../../records/acts/acts.fixture.js";
import type { AmoSupport } from "../../records/amo/support/AmoSupport.js";
import type { Patient } from "../../records/people/patients/Patient.js";
import { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import { stored } from "../../records/prescriptions/prescriptions.fixture.js";
import { chosenCard } from "../../records/vitale/vitale.fixture.js";
import type { ValidateCallback } from "../../services/popups/inputsValidation.js";
import { resetWaitPopup } from "../../services/popups/WaitPopupMessageStackManager.js";
import { aRunContext, openWizardPractice, ScreenlessWizard } from "../stack/run.fixture.js";
import type { InvoiceStepJumper } from "./jumpers/InvoiceStepJumper.js";

/** The simulated practice, with what the tests of the wizard's steps share. */
export function openSteps() {
  const practice = openWizardPractice();
  // The count of open wait popups outlives a test that stops in the middle of an operation.
  onTestFinished(resetWaitPopup);
  practice.server.mocks.push({
    filter: ({ url }) => url === "Amo/GetOrCreateItems",
    response: () => ({ Item: [storedFund] }),
  });

  /** A run over a new degraded prescription of 01/03/2021, which starts from the patient's AMO support. */
  function contextOf(values: Partial<Prescription> = {}, mode = InvoiceStepMode.CreatingPrescription) {
    const patient = values.Patient ?? insured();
    const usual: Partial<Prescription> = {
      SecureType: SecureType.SV_Degraded,
      PrescriptionDate: day("01/03/2021"),
      editingMode: ePrescriptionEditingMode.CreatePrescription,
      Patient: patient,
      PatientId: patient.Id,
      AmoSupport: patient.AmoSupport,
      AmoSupportId: patient.AmoSupport?.Id,
    };
    const context = aRunContext(mode, Object.assign(new Prescription(), usual, values));
    context.treatmentEditingContext = practice.editingContext;
    return { context, prescription: context.currentTreatment };
  }

  /** A stored patient with a stored AMO support. */
  function insured(values: Partial<Patient> = {}, support: Partial<AmoSupport> = {}): Patient {
    const patient = practice.patient({ ...stored("patient-1"), AmoSupportId: "S1", ...values });
    Object.assign(required(patient, "AmoSupport"), stored("S1"), support);
    return patient;
  }

  /** Their card was read, and its rights are open. The changes are to its group 104. */
  function cardHolder(values: Partial<Patient> = {}, beneficiary: object = {}): Patient {
    const patient = insured({ VitaleRead: true, VitaleReadDate: new Date(), ...values });
    const G106 = [{ P01: "", P02: "", P03: "0", P04: "0100" }];
    patient.setVitale(chosenCard({ G105: [{ P01: "202001010000", P02: "000000000000" }], G106, ...beneficiary }));
    return patient;
  }

  const titles = () => practice.alerts().map(({ title }) => title);
  return { ...practice, contextOf, insured, cardHolder, titles };
}

/** Validates a model as its step does. The list fills with the outcomes, once their boxes are closed. */
export function submit(model: { validateInputs(callback: ValidateCallback): void }): boolean[] {
  const outcomes: boolean[] = [];
  model.validateInputs((result) =>
    result.success ? outcomes.push(true) : result.showInvalidMsgBox((isValid) => outcomes.push(isValid)),
  );
  return outcomes;
}

/** Plays the user of a run without screens. */
export class StepPlayer extends ScreenlessWizard {
  static push(jumper: InvoiceStepJumper, context: InvoiceStepContext): StepPlayer {
    const player = new StepPlayer();
    player._invoiceStepContext = context;
    player.pushJumper(jumper);
    return player;
  }

  get screen() {
    return last(this.shown, ({ jumper }) => jumper === this.peekJumper());
  }

  model<T>(Class: abstract new (...args: never[]) => T): T {
    const { model } = this.screen;
    if (!(model instanceof Class)) throw new Error(`The step shows a ${model.constructor.name}`);
    return model;
  }

  /** Validates the current step. The list fills with the outcome. */
  validate(): boolean[] {
    const outcomes: boolean[] = [];
    this.screen.jumper.validateUiInput(this.screen.model, (isValid) => outcomes.push(isValid));
    return outcomes;
  }

  /** Goes on from each step up to that one; one that asks or refuses fails the test. */
  async walkTo(step: InvoiceStep): Promise<void> {
    while (last(this.steps) < step) {
      const outcomes = this.validate();
      await settled();
      if (!outcomes[0]) throw new Error(`Step ${last(this.steps)} is not valid`);
      this.screen.next();
      await settled();
    }
  }
}
