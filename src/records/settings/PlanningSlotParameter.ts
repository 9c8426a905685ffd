/*
 * Holds the agenda's hours as dates while the program uses them and as texts while they travel.
 * Received values are converted in finalizeCtorMappings, and _isPropertySerializable writes them
 * back as hours and minutes. Before a save, the page's validation goes through an ordered table of
 * rules and reports the first broken one. The record in use is a single instance kept in the
 * configuration, which the popup updates in place after a successful save.
 */
import type { eAgendaDayMode } from "../../codes/planning/eAgendaDayMode.js";
import type { eAgendaPeriodList } from "../../codes/planning/eAgendaPeriodList.js";
import type { eAgendaTimeSlot } from "../../codes/planning/eAgendaTimeSlot.js";
import { ParameterType } from "../../codes/runtime/ParameterType.js";
import { setNewTime, toTime } from "../../foundation/dates/arithmetic.js";
import * as Dates from "../../foundation/dates/Dates.js";
import { formatDate } from "../../foundation/dates/formatDate.js";
import type { ValueBag } from "../../foundation/model/ValueBag.js";
import { dateNow } from "../../foundation/objects/Values.js";
import type { SaveResult } from "../../foundation/requests/SaveResult.js";
import { globals } from "../../shared.js";
import type { InputProblem } from "../core/InputProblem.js";
import { ParameterBase } from "./ParameterBase.js";
import { toReceivedTime } from "./receivedTime.js";

const saveUrl = "Parameter/SavePlanningSlotParameter";

/**
 * Both conversions go by this list. A time field that is missing here would neither become a date
 * on arrival nor leave as a text.
 */
const timeNames = ["WorkDayStart", "WorkDayEnd", "MorningStart", "AfternoonStart", "EveningStart"] as const;

type TimeName = (typeof timeNames)[number];

/**
 * True means that the rule is broken, not that it holds.
 */
type Test = (slots: PlanningSlotParameter) => boolean;

const missing =
  (name: TimeName): Test =>
  (slots) =>
    !slots[name];

/**
 * Builds a test on the order of two times of day, whatever their dates. It is false when either is
 * null, so a missing time is left to its own rule. With 06:00 as the end and 07:00 as the start of
 * the working day, before(end, start) compares to -1 and is true.
 */
const comparing =
  (order: number) =>
  (name: TimeName, other: TimeName): Test =>
  ({ [name]: time, [other]: otherTime }) =>
    time != null && otherTime != null && Dates.compare(toTime(time), toTime(otherTime)) === order;

const same = comparing(0);
const before = comparing(-1);

/**
 * The third part of a problem, which names the group of hours that it belongs to.
 */
const tours = "Horaires des tournées";
const workDay = "Horaires de la journée de travail";

/** In the order in which they are reported. The tours needn't lie within the working day. */
// biome-ignore format: one rule a line
const rules: readonly (readonly [isBroken: Test, ...problem: InputProblem])[] = [
  [missing("MorningStart"), "MorningStart", "L'heure de début de la tournée du matin doit être renseignée.", tours],
  [missing("AfternoonStart"), "AfternoonStart", "L'heure de début de la tournée de l'après-midi doit être renseignée.", tours],
  [missing("WorkDayStart"), "WorkDayStart", "L'heure de début de la journée de travail doit être renseignée.", workDay],
  [missing("WorkDayEnd"), "WorkDayEnd", "L'heure de fin de la journée de travail doit être renseignée.", workDay],
  [same("WorkDayStart", "WorkDayEnd"), "WorkDayStart", "L'horaire de début de la journée de travail doit être différent de celui de fin.", workDay],
  [before("WorkDayEnd", "WorkDayStart"), "WorkDayEnd", "L'horaire de fin de la journée de travail doit être supérieur à celui du début.", workDay],
  [missing("EveningStart"), "EveningStart", "L'heure de début de la tournée du soir doit être renseignée.", tours],
  [same("AfternoonStart", "MorningStart"), "AfternoonStart", "L'horaire de début de la tournée de l'après midi doit être différent de celui du matin.", tours],
  [same("EveningStart", "AfternoonStart"), "EveningStart", "L'horaire de début de la tournée du soir doit être différent de celui de l'après-midi.", tours],
  [before("AfternoonStart", "MorningStart"), "AfternoonStart", "L'horaire de début de la tournée de l'après midi doit être supérieur à celui du matin.", tours],
  [before("EveningStart", "AfternoonStart"), "EveningStart", "L'horaire de début de la tournée du soir doit être supérieur à celui de l'après-midi.", tours],
];

/** The hours of the agenda and of its tours. Of the five dates, only the time of day matters. */
export class PlanningSlotParameter extends ParameterBase {
  /**
   * A new record has no hours, so it can't pass validation until all five are filled in.
   */
  WorkDayStart: Date | null = null;
  WorkDayEnd: Date | null = null;
  MorningStart: Date | null = null;
  AfternoonStart: Date | null = null;
  EveningStart: Date | null = null;
  AgendaDayMode?: eAgendaDayMode;
  AgendaPeriodList?: eAgendaPeriodList;
  /** Also how long an appointment or a care lasts by default. */
  AgendaTimeSlot?: eAgendaTimeSlot;
  ShowArchivedRdv?: boolean;

  /** The record of the configuration, created where there is none yet. */
  static current(): PlanningSlotParameter {
    // Storing the new record at once makes later callers share the instance that the popup
    // changes.
    globals.KelmConfig.agendaPlanning ??= new PlanningSlotParameter();
    return globals.KelmConfig.agendaPlanning;
  }

  /**
   * After a save, the server's values are merged into the live record, and finalizeCtorMappings
   * then brings its times back to dates of the expected form. The callback ignores whether the
   * save happened, so it runs after a cancel too.
   */
  static override show(): void {
    const slots = PlanningSlotParameter.current();
    ParameterBase._showParamsPopup("Parameter/PlanningSlotParameter", saveUrl, slots, () =>
      slots.finalizeCtorMappings(),
    );
  }

  getParameterType(): ParameterType {
    return ParameterType.PlanningSlotParameter;
  }

  /**
   * Two steps for each time: toReceivedTime reads what came from the server, then inCurrentYear
   * settles its day. On 11 March 2024, "07:05:42" becomes that day at 07:05:42, and null stays
   * null.
   */
  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    for (const name of timeNames) this[name] = inCurrentYear(toReceivedTime(this[name]));
  }

  /**
   * Replaces the value in the bag, not in the record, so the record keeps its dates while the
   * request carries texts. A date at 07:05:42 leaves as "07:05:00". A null isn't a Date and goes
   * on unchanged.
   */
  override _isPropertySerializable(name: string, bag: ValueBag): boolean {
    if (bag.value instanceof Date && timeNames.some((timeName) => timeName === name)) {
      bag.value = `${formatDate(bag.value, "HH:mm")}:00`;
    }
    // The inherited method still decides whether the property is sent at all; this one only
    // changes its form.
    return super._isPropertySerializable(name, bag);
  }

  /**
   * Saves without the popup, to the same address. The outcome goes to the callback alone.
   */
  save(callback: (result: SaveResult<PlanningSlotParameter>) => void): void {
    ParameterBase._saveParams<PlanningSlotParameter>(saveUrl, this, callback);
  }

  /**
   * Only the first broken rule counts, so the order of the table decides what the user reads. With
   * neither MorningStart nor WorkDayEnd, the answer is about MorningStart, the first rule.
   */
  protected override _findInputProblem(): InputProblem | null {
    const broken = rules.find(([isBroken]) => isBroken(this));
    if (!broken) return null;
    // Drops the test and keeps the field name, the message and the group, which make up an
    // InputProblem.
    const [, ...problem] = broken;
    return problem;
  }
}

/** A time of another year moves to today, as a new date: the copy that a page edits shares its dates. */
function inCurrentYear(time: Date | null): Date | null {
  const today = dateNow();
  // A time of the current year comes back as the same object with its own day, so 2 January isn't
  // moved to 11 March.
  if (!time || time.getFullYear() === today.getFullYear()) return time;
  // The hours are written into today's date, never into the one received. On 11 March 2024, 2
  // January 2023 at 08:00 gives 11 March 2024 at 08:00.
  setNewTime(today, time);
  return today;
}
