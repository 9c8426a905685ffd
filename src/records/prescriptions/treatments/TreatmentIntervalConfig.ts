/*
 * Holds a treatment's rhythm in an editable form between two conversions of its intervals. Reading
 * picks a mode from the intervals and fills the day count, the checked days and the planned
 * sessions; writing turns the state of the current mode back into intervals. What differs between
 * the modes is delegated to rhythmOf, so the methods here stay free of cases. Screens bind to the
 * fields and to computed members, whose changes are announced by a handler bound in the
 * constructor.
 */
import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { ObservableArray } from "../../../platform/ObservableArray.js";
import { ObservableObject } from "../../../platform/ObservableObject.js";
import { engine, globals } from "../../../shared.js";
import type { RdvItem } from "../../planning/agenda/RdvItem.js";
import { notDeleted } from "../deletion.js";
import type { Prescription } from "../prescription/Prescription.js";
import { rhythmOf, startOf, toRdvItem } from "./rhythms.js";
import type { Treatment } from "./Treatment.js";
import { TreatmentInterval } from "./TreatmentInterval.js";
import { TreatmentIntervalConfigCheckedDays } from "./TreatmentIntervalConfigCheckedDays.js";

/** The repetition rhythm of a treatment while it is edited. */
export class TreatmentIntervalConfig extends ObservableObject {
  /**
   * Names ending in brackets stand for computed members. They are passed to notifyChange as they
   * are, so they must match the method names.
   */
  static readonly properties = {
    FN_GET_RYTHME_DESCRIPTION: "getRythmeDescription()",
    FN_UI_IS_SPECIFIC_DATE_VISIBLE: "uiIsSpecificDateVisible()",
    MODE: "mode",
    ISPLANNED: "isPlanned",
    CHOOSE_DATE_AGENDA: "chooseDatesAgenda",
    REPEATEDDATE: "repeatedDate",
    DAY_COUNT: "dayCount",
    DAYS: "days",
    NEW_PLANNED_RDVS: "newPlannedRdvs",
  } as const;

  mode: CareIntervalType = CareIntervalType.None;
  isPlanned?: boolean | null;
  /** The sessions are chosen in the agenda. */
  chooseDatesAgenda?: boolean | null;
  /** The sessions repeat by a rule. */
  repeatedDate?: boolean | null;
  /**
   * The constant stands below the class, which works because field initialisers run when an
   * instance is built, after the module has loaded.
   */
  dayCount = defaultDayCount;
  days = toObservable(new TreatmentIntervalConfigCheckedDays());
  newPlannedRdvs: RdvItem[] = new ObservableArray();

  /** A rebuild gives no arguments, and sets the two afterwards. */
  constructor(
    public prescription: Prescription = new engine.Prescription(),
    public treatment: Treatment = new engine.Treatment(),
  ) {
    super();
    this.initWithTreatmentIntervals(treatment.TreatmentIntervals);
    // Bound after the first reading, so this handler does not run for the values set during
    // construction.
    this.bind("change", ({ field }) => this.announceComputedMembers(field));
    // Without a rhythm isPlanned and chooseDatesAgenda stay undefined, which differs from a choice
    // of false.
    if (this.mode === CareIntervalType.None) return;
    this.isPlanned = true;
    this.chooseDatesAgenda = this.mode === CareIntervalType.CalendarDates;
  }

  /**
   * A notification comes back here as a change of its own. The first test keeps the description
   * from announcing itself without end. A new mode announces the description, then the visibility,
   * whose own change announces the description once more.
   */
  private announceComputedMembers(field: string): void {
    const { FN_GET_RYTHME_DESCRIPTION, FN_UI_IS_SPECIFIC_DATE_VISIBLE, MODE } = TreatmentIntervalConfig.properties;
    if (field !== FN_GET_RYTHME_DESCRIPTION) this.notifyChange(FN_GET_RYTHME_DESCRIPTION);
    if (field === MODE) this.notifyChange(FN_UI_IS_SPECIFIC_DATE_VISIBLE);
  }

  /** The intervals are all of one type. */
  initWithTreatmentIntervals(this: TreatmentIntervalConfig, allIntervals: readonly TreatmentInterval[]): void {
    const intervals = notDeleted(allIntervals);
    const [first] = intervals;
    // A treatment in sessions without intervals still gets the calendar mode, so that its
    // description can count 0 planned sessions.
    const isInSessions = !first && this.treatment.isRdvCareDurationType();
    const mode = isInSessions ? CareIntervalType.CalendarDates : (first?.IntervalType ?? CareIntervalType.None);
    const { dayCount, days, plannedRdvs } = rhythmOf(mode).read(intervals);
    // A rhythm returns just the parts it uses. The fallbacks here and below reset the others, so
    // nothing of the former rhythm remains when the mode changes.
    this.set("dayCount", dayCount ?? defaultDayCount);
    this.set("days", toObservable(new TreatmentIntervalConfigCheckedDays(days)));
    this.set("newPlannedRdvs", new ObservableArray(plannedRdvs));
    // Set last, so the description announced with the new mode is computed from the new days and
    // dates.
    this.set("mode", mode);
  }

  getRythmeDescription(summary = false): string {
    return rhythmOf(this.mode).describe(this, summary);
  }

  uiIsSpecificDateVisible(): boolean {
    return this.mode === CareIntervalType.CalendarDates;
  }

  calculateRythmeData(): ObservableArray<TreatmentInterval> {
    return toObservable(this.calculateRythmeDataCore());
  }

  /**
   * The values of the rhythm are laid over a new interval, so properties it does not give keep
   * their defaults. They come after the mode and would win over it.
   */
  calculateRythmeDataCore(): TreatmentInterval[] {
    return rhythmOf(this.mode)
      .write(this)
      .map((values) => Object.assign(new TreatmentInterval(), { IntervalType: this.mode }, values));
  }

  uiGetPlannedRdvs(): string {
    return this.newPlannedRdvs.map((rdv) => formatDate(startOf(rdv), "ddd dd/MM/yyyy HH'h'mm")).join(", ");
  }

  /** Opens the planning window of the web editor. */
  onShowPlanification(): void {
    const Manager = globals.kelm?.agenda?.InPrescriptionRdvPlanificationManager;
    if (!Manager) throw new InvalidOperationException("La planification des rendez-vous n'est pas disponible.");
    // These are the sessions as loaded, next to the edited ones in newPlannedRdvs. Without a cache
    // the window gets an empty list.
    const loadedRdvs = (this.treatment.treatmentIntervalCache ?? []).map(toRdvItem);
    engine.KelmToolsPrescriptionHelper.openPlanificationWindow(
      new Manager(this.prescription, this.treatment, this.newPlannedRdvs, loadedRdvs),
    );
  }
}

const defaultDayCount = 2;
