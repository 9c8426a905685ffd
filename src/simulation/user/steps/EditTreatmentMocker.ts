/*
 * Plays the treatment step by filling the treatment being edited and adding it to the
 * prescription. The acts must be loaded first, so the update is asynchronous: its outcome goes
 * through `reportWhenDone`, which turns an exception into the box that is reported. Once the acts
 * are there, the general fields, the intervals and the cares are entered, the cares are split, and
 * only then is the treatment added. Act names are resolved against the loaded list, and a name
 * must match exactly one act.
 */
import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import type { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import type { Ratio } from "../../../codes/acts/Ratio.js";
import type { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import type { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import type { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { NullReferenceException } from "../../../foundation/exceptions/NullReferenceException.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { Ngap } from "../../../records/acts/ngap/Ngap.js";
import type { HpExecute } from "../../../records/people/professionals/HpExecute.js";
import { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import { TreatmentInterval } from "../../../records/prescriptions/treatments/TreatmentInterval.js";
import { globals } from "../../../shared.js";
import type { TreatmentJPCModel } from "../../../wizard/steps/treatment/TreatmentJPCModel.js";
import { enter, enterSilently } from "../enter.js";
import { StepMockerBaseG, type UpdateCallback } from "../StepMockerBaseG.js";

interface IntervalOptions {
  intervalInDays?: number | null;
  intervalType?: CareIntervalType;
  passingDate?: Date | null;
  passingDayOfWeek?: number | null;
}

interface CareOptions {
  hour?: Date | null;
  /**
   * Compared exactly with the name that an act gives for itself. No match and several matches both
   * fail the update.
   */
  ngapName: string;
  /** Replaces the coefficient of every rule of the act, unless it is 0. */
  forcingCoefficient?: number | null;
  /** The number of passages at that hour: usually 1. */
  counting?: number | null;
  nightIncrease?: boolean;
  aldRelated?: boolean;
  aldRelatedQuestionAsked?: boolean;
  /**
   * Giving a ratio also switches off the automatic one.
   */
  ngapRatio?: Ratio;
  qualifierCode?: QualifierCode;
  exceedingAmount?: number | null;
}

/** What is left out replaces the step's default too: without an end date there is one visit. */
interface Options {
  /**
   * A function is called when the step is played, so it can give a value that isn't known yet when
   * the scenario is built.
   */
  careBeginHpId?: string | null | (() => string | null);
  careBeginHp?: HpExecute | null | (() => HpExecute | null);
  careLocation?: CareLocationType;
  careDurationType?: CareDurationType;
  careDuration?: number;
  /**
   * Required, because it is also the date with which each care's act is set.
   */
  careBeginDate: Date;
  careEndDate?: Date | null;
  careOnPublicHoliday?: boolean;
  increaseOnPublicHolidayDisabled?: boolean;
  increaseOnFirstSaturday?: boolean;
  mciPalliativeSupport?: boolean;
  mauAddingDisabled?: boolean;
  mciAddingDisabled?: boolean;
  treatmentIntervalOptions: readonly IntervalOptions[];
  treatmentCareOptions: readonly CareOptions[];
}

/** Enters one treatment, and adds it to the prescription. */
export class EditTreatmentMocker extends StepMockerBaseG<InvoiceStepContext, Options | null> {
  getStep(): InvoiceStep {
    return InvoiceStep.EditTreatment;
  }

  updateModel(context: InvoiceStepContext, report: UpdateCallback): void {
    if (this.options) this.reportWhenDone(addTreatment(context, this.options), report);
    else report(null);
  }
}

/**
 * Returns null for success, as the report expects. Failures are thrown, not returned.
 */
async function addTreatment(context: InvoiceStepContext, options: Options): Promise<null> {
  // Read once: the context gets a new one whenever the step is asked for its number.
  const model = context.currentTreatmentEditingModel;
  if (!model) throw new NullReferenceException("Aucun traitement n'est en cours de saisie.");
  // The acts are awaited before the first field is entered, so a failed load leaves the treatment
  // as it was. An unknown act name fails later, when the care provider is already entered, but
  // still before the treatment is added.
  completeTreatment(model, options, await loadNgaps(model));
  context.currentTreatment.Treatments.push(model.treatment);
  return null;
}

/** The acts that are in force today, whatever the dates of the care. */
const loadNgaps = (model: TreatmentJPCModel): Promise<Ngap[]> =>
  new Promise((resolve, reject) =>
    model.getNgaps(globals.KelmConfig.dateNow, resolve, () =>
      reject(new InvalidOperationException("Les actes ngap n'ont pas pu être chargés.")),
    ),
  );

function completeTreatment({ treatment }: TreatmentJPCModel, options: Options, ngaps: readonly Ngap[]): void {
  const { careBeginHpId, careBeginHp, careBeginDate } = options;
  const CareBeginHpId = typeof careBeginHpId === "function" ? careBeginHpId() : careBeginHpId;
  const CareBeginHp = typeof careBeginHp === "function" ? careBeginHp() : careBeginHp;
  // The id is entered first so that the model can react to it. The silent write that follows puts
  // back the id and sets the provider, so both end with the scenario's values whatever that
  // reaction changed.
  enter(treatment, { CareBeginHpId });
  enterSilently(treatment, { CareBeginHpId, CareBeginHp });
  // The intervals and cares are built while this object is put together, before any of its fields
  // is entered. They come last in it, so the model has its dates and duration when it receives
  // them. Two care options get the line numbers 1 and 2.
  enter(treatment, {
    CareLocation: options.careLocation,
    CareDurationType: options.careDurationType,
    CareDuration: options.careDuration,
    CareBeginDate: careBeginDate,
    CareEndDate: options.careEndDate,
    CareOnPublicHoliday: options.careOnPublicHoliday,
    IncreaseOnPublicHolidayDisabled: options.increaseOnPublicHolidayDisabled,
    IncreaseOnFirstSaturday: options.increaseOnFirstSaturday,
    MciPalliativeSupport: options.mciPalliativeSupport,
    MauAddingDisabled: options.mauAddingDisabled,
    MciAddingDisabled: options.mciAddingDisabled,
    TreatmentIntervals: options.treatmentIntervalOptions.map(buildTreatmentInterval),
    TreatmentCares: options.treatmentCareOptions.map((care, i) =>
      buildTreatmentCare(care, careBeginDate, i + 1, ngaps),
    ),
  });
  // Has to come after the entries above, since it works on the cares that they put in place.
  treatment.splitCares();
}

/**
 * Each interval gets an id of its own. An option left out is written as undefined over the value
 * that a new interval starts with.
 */
const buildTreatmentInterval = (options: IntervalOptions): TreatmentInterval =>
  enterSilently(new TreatmentInterval(), {
    Id: Guid.newGuid(),
    IntervalInDays: options.intervalInDays,
    IntervalType: options.intervalType,
    PassingDate: options.passingDate,
    PassingDayOfWeek: options.passingDayOfWeek,
  });

function buildTreatmentCare(options: CareOptions, date: Date, line: number, ngaps: readonly Ngap[]): TreatmentCare {
  const care: TreatmentCare = toObservable(new TreatmentCare());
  enterSilently(care, { Id: Guid.newGuid(), LineNumber: line, Hour: options.hour });
  // The act is set before the fields below, so that the scenario's count, ratio and amount have
  // the last word over anything that setting it changes.
  care.setNgap(withCoefficient(findNgap(ngaps, options.ngapName), options.forcingCoefficient), date);
  // Without a ratio, `AutomaticInvoicingRatio` is true and `InvoicingRatio` undefined. With one,
  // the flag is false and the given ratio is stored. The night increase is either on or none, so a
  // flag left out means none.
  return enterSilently(care, {
    Counting: options.counting,
    IncreaseCode: options.nightIncrease ? FixedIncreaseCode.Night : FixedIncreaseCode.None,
    AldRelated: options.aldRelated,
    AldQuestionAsked: options.aldRelatedQuestionAsked,
    AutomaticInvoicingRatio: options.ngapRatio == null,
    InvoicingRatio: options.ngapRatio,
    CostQualifier: options.qualifierCode,
    ExcessAmount: options.exceedingAmount,
  });
}

function findNgap(ngaps: readonly Ngap[], name: string): Ngap {
  // Two matches are enough to tell the cases apart: no first one means unknown, and a second one
  // means ambiguous.
  const [ngap, other] = ngaps.filter((candidate) => candidate.getNgapName() === name);
  if (!ngap) throw new InvalidOperationException(`Impossible de trouver l'acte ngap pour ${name}`);
  if (other) throw new InvalidOperationException(`Il y a plusieurs actes ngap pour ${name}`);
  return ngap;
}

/** On a copy, since the treatment may hold the same act with its own coefficient. */
function withCoefficient(ngap: Ngap, coefficient: number | null | undefined): Ngap {
  // Null, undefined and 0 all return the loaded act itself, with its own coefficients.
  if (!coefficient) return ngap;
  const copy = buildWithProperties(ngap, Ngap);
  // One value goes to all the rules: a coefficient of 2 on an act with three rules gives 2 three
  // times, whatever they had before.
  for (const rule of copy.NgapRules) rule.Coefficient = coefficient;
  return copy;
}
