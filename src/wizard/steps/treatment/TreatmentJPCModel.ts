/*
 * Holds the state of a treatment's screen and keeps it in step with the treatment while the user
 * types. The constructor reads the rhythm, the ticks and the snapshots from the treatment, then
 * `listen` ties the fields together, so that a change of unit, duration, appointments or acts
 * updates what depends on it. The rhythm and the increases live in the model until
 * `validateInputs` writes them to the treatment and has the result validated. Planning, the
 * editing of acts and the display rules are functions of other modules, mixed in as methods that
 * work on this same state.
 */
import type { PageControllerMode } from "../../../codes/dialogs/PageControllerMode.js";
import { ePrescriptionEditingMode } from "../../../codes/prescriptions/ePrescriptionEditingMode.js";
import { ArgumentException } from "../../../foundation/exceptions/ArgumentException.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import { sortMax } from "../../../foundation/objects/Values.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { addChangeListener } from "../../../platform/changes.js";
import { isObservableObject } from "../../../platform/isObservableObject.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { TreatmentInterval } from "../../../records/prescriptions/treatments/TreatmentInterval.js";
import { TreatmentIntervalConfig } from "../../../records/prescriptions/treatments/TreatmentIntervalConfig.js";
import type { ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { PrescriptionInputsValidator } from "../../validation/prescription/PrescriptionInputsValidator.js";
import type { ManyTreatmentCareJPCModel } from "../cares/ManyTreatmentCareJPCModel.js";
import { TreatmentCareJPCModel } from "../cares/TreatmentCareJPCModel.js";
import * as careEditing from "./careEditing.js";
import * as display from "./display.js";
import { buildNewTreatment, initCareBeginDate, initTreatmentInterval } from "./newTreatment.js";
import * as planning from "./planning.js";

/** The editing of one treatment: a new one, or a copy that the caller puts in its place once it is valid. */
export class TreatmentJPCModel extends WithOperations(TreatmentCareJPCModel, planning, careEditing, display) {
  /**
   * Field names as change events carry them. A name that ends in `()` stands for a method, whose
   * result can't announce itself: whoever changes what the method reads has to pass the name to
   * `notifyChange`, as `listen` does.
   */
  static readonly properties = {
    automaticMauAddingAllowed: "automaticMauAddingAllowed",
    automaticMciAddingAllowed: "automaticMciAddingAllowed",
    automaticMieMipAddingAllowed: "automaticMieMipAddingAllowed",
    UI_IS_ILLIMITEDRDV: "uiIsIllimitedRdv()",
    UI_IS_CARE_DURATION_DISABLED: "uiIsCareDurationDisabled()",
    UI_IS_AUTOMATIC_MIE_ADDING_ALLOWED_VISIBLE: "uiIsAutomaticMieAddingAllowedVisible()",
    UI_IS_AUTOMATIC_MIP_ADDING_ALLOWED_VISIBLE: "uiIsAutomaticMipAddingAllowedVisible()",
    UI_IS_PERIOD_VISIBLE: "uiIsPeriodVisible()",
    UI_IS_REPETITION_VISIBLE: "uiIsRepetitionVisible()",
    UI_IS_COMBORDVCAREDURATION_VISIBLE: "uiIsComboRdvCareDurationVisible()",
  } as const;

  /**
   * Lets callers reach these functions through the class, without a model, as the step for a new
   * treatment does to build the treatment it passes to the constructor.
   */
  static readonly buildNewTreatment = buildNewTreatment;
  static readonly initCareBeginDate = initCareBeginDate;
  static readonly initTreatmentInterval = initTreatmentInterval;

  treatmentIntervalConfig: TreatmentIntervalConfig;
  /**
   * The positive form of the treatment's `...Disabled` flags, read in the constructor and turned
   * round again in `validateInputs`. Between the two, the treatment still has its old flags.
   */
  automaticMauAddingAllowed: boolean;
  automaticMciAddingAllowed: boolean;
  automaticMieMipAddingAllowed: boolean;
  /**
   * Unlike the ticks above, this one reaches the treatment at once, through the listener that sets
   * `CareDuration`.
   */
  uiIsIllimitedRdvForCheckbox: boolean;
  /** A stored treatment as it was, by which the validation sees that its appointments would be planned anew. */
  serverTreatment?: Treatment;
  /**
   * Filled by `buildTreatmentCareEditingModel` and emptied by a successful `saveTreatmentCare`.
   * After a failed one it stays, so that the user can correct the same act.
   */
  currentTCEditingModel: ManyTreatmentCareJPCModel | null = null;
  /** Set by a grid of acts, whose hour column depends on the unit. */
  onCareDurationTypeChanged: (() => void) | null = null;
  /** The one hour of a physiotherapist's repeated passages, which only a web page asks for. */
  Hour: Date | null = null;

  constructor(
    context: InvoiceStepContext,
    prescription: Prescription,
    public treatment: Treatment,
    mode: PageControllerMode,
  ) {
    super(context, prescription);
    // The listeners below depend on the treatment's change events, so a plain object is refused
    // before anything is built on it.
    if (!isObservableObject(treatment)) throw new ArgumentException("_treatment n'est pas Observable");
    this.mode = mode;
    this.treatmentIntervalConfig = new TreatmentIntervalConfig(prescription, treatment);
    this.automaticMauAddingAllowed = !treatment.MauAddingDisabled;
    this.automaticMciAddingAllowed = !treatment.MciAddingDisabled;
    this.automaticMieMipAddingAllowed = !treatment.MieAddingDisabled;
    this.uiIsIllimitedRdvForCheckbox = treatment.isUnLimitedDurationCare();
    // Runs ahead of `listen`, so the handlers bound there don't react to the preparation itself.
    this._preparePlanning();
    this.listen();
    // Copies of the intervals as they were at the opening, since the list itself is changed by the
    // rhythm. `??=` keeps the first snapshot when another model is opened over the same treatment;
    // taking a new one would record edited intervals as if they were the stored ones.
    treatment.treatmentIntervalCache ??= treatment.TreatmentIntervals.map((interval) =>
      buildWithProperties(interval, TreatmentInterval),
    );
    treatment.ngapIdCache ??= treatment.TreatmentCares.map(({ NgapId }) => NgapId);
    // For a new treatment, or in another editing mode, `serverTreatment` stays undefined and the
    // validation has nothing to compare with.
    if (prescription.editingMode === ePrescriptionEditingMode.EditPrescription && !treatment.isNew()) {
      this.serverTreatment = buildWithProperties(treatment, Treatment);
    }
  }

  getInvoiceStepContext(): InvoiceStepContext {
    return this.context;
  }

  /**
   * Finds the object that goes with `CareBeginHpId`, to be called after the id has changed. An
   * empty id, an id that isn't in the list or a missing editing context gives null, which also
   * removes the former choice.
   */
  updateCareBeginHp(): void {
    const id = this.treatment.CareBeginHpId;
    const hpExecutes = Guid.isNullOrEmpty(id) ? [] : this.context.treatmentEditingContext?.hpExecutes;
    this.treatment.CareBeginHp = hpExecutes?.find(({ Id }) => Id === id) ?? null;
  }

  /** First gives the treatment the edited rhythm and increases, which it keeps whatever the result. */
  override validateInputs(callback: ValidateCallback): void {
    const { treatment, prescription, serverTreatment, treatmentIntervalConfig } = this;
    // The rhythm and the three flags have to be on the treatment before the validator is given it;
    // otherwise the values from before the edit would be checked.
    this._applyPlanning();
    treatment.MauAddingDisabled = !this.automaticMauAddingAllowed;
    treatment.MciAddingDisabled = !this.automaticMciAddingAllowed;
    treatment.MieAddingDisabled = !this.automaticMieMipAddingAllowed;
    const validator = new PrescriptionInputsValidator(this.context, false);
    validator.validateTreatment(treatment, serverTreatment, prescription, treatmentIntervalConfig, callback);
  }

  /**
   * Called once, at construction, when the rhythm's configuration exists. The handlers hold on to
   * this treatment and this prescription, so a model can't be moved to another treatment by
   * assigning the field.
   */
  private listen(): void {
    const { treatment, prescription } = this;
    const names = TreatmentJPCModel.properties;
    const announce = (...fields: string[]) => {
      for (const field of fields) this.notifyChange(field);
    };
    const followActs = () =>
      announce(names.UI_IS_AUTOMATIC_MIE_ADDING_ALLOWED_VISIBLE, names.UI_IS_AUTOMATIC_MIP_ADDING_ALLOWED_VISIBLE);

    // The begin depends on the planned appointments, so it is worked out again when they change.
    this.treatmentIntervalConfig.bind("change", ({ field }) => {
      if (field === "newPlannedRdvs") initCareBeginDate(prescription, treatment);
    });
    this.bind("change", ({ field }) => {
      if (field !== "uiIsIllimitedRdvForCheckbox") return;
      // Goes through `setPropertyValue` so that the treatment announces its new duration. A tick
      // writes `sortMax`, which `isUnLimitedDurationCare` recognises; removing it writes 1.
      setPropertyValue(treatment, "CareDuration", this.uiIsIllimitedRdvForCheckbox ? sortMax : 1);
      announce(names.UI_IS_ILLIMITEDRDV, names.UI_IS_CARE_DURATION_DISABLED);
    });
    // Changes to the acts can be reported by the list or by the treatment's `TreatmentCares`
    // field, so both lead to the same handler.
    addChangeListener(treatment.TreatmentCares, followActs);
    addChangeListener(treatment, ({ field }) => {
      if (field === "TreatmentCares") followActs();
      if (field !== "CareDurationType") return;
      // The begin is settled before the screen is told to read the visible parts again, and the
      // rhythm is fitted last. Going from weeks to sessions, for example, leaves no begin and
      // turns a rhythm of `AllDays` into `CalendarDates`.
      initCareBeginDate(prescription, treatment);
      announce(names.UI_IS_PERIOD_VISIBLE, names.UI_IS_REPETITION_VISIBLE, names.UI_IS_COMBORDVCAREDURATION_VISIBLE);
      this.onCareDurationTypeChanged?.();
      this._fitRhythmToUnit();
    });
  }
}
