/*
 * Connects the controls for repeating cares, meaning the mode, the day count, the weekdays and the
 * calendar, with the interval settings of the treatment model. A change of mode decides which
 * inputs are enabled and what happens to the chosen dates. Picked days go to ChosenDates, which
 * changes the model; the change event of the settings then redraws the visible list.
 * buildRepetitionPart has to run before the other methods that use the form or the model.
 */
import { eSpecialityCodeHelper } from "../../../codes/people/professionals/eSpecialityCodeHelper.js";
import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import type { HtmlElement, Searchable } from "../../../platform/elements.js";
import { query, queryAll } from "../../../platform/elements.js";
import { endClick } from "../../../platform/endClick.js";
import { getWidget } from "../../../services/widgets/getWidget.js";
import { NumericBox } from "../../../services/widgets/inputs/NumericBox.js";
import * as UI from "../../../services/widgets/UI.js";
import type { TreatmentJPCModel } from "../../../wizard/steps/treatment/TreatmentJPCModel.js";
import { isEnteredInSessions } from "../../../wizard/workflows/treatments/TreatmentHelper.js";
import { ChosenDates } from "./ChosenDates.js";
import { MonthCalendar } from "./MonthCalendar.js";
import { RythmeDatesList } from "./RythmeDatesList.js";

/** What a rhythm asks for, and what becomes of the chosen dates when the user turns to it. */
interface ModeRules {
  /**
   * Left out when the mode needs neither, in which case both kinds of input are disabled.
   */
  input?: "dayCount" | "weekDays";
  dates: "keep" | "clear" | "reset";
}

/**
 * The rule for the dates is applied only where a calendar is used; the one for the inputs holds in
 * both cases.
 */
const rulesOf = chooseBy<CareIntervalType, ModeRules>("KelmEnums.CareIntervalType", {
  [CareIntervalType.None]: { dates: "keep" },
  [CareIntervalType.AllDays]: { dates: "clear" },
  [CareIntervalType.IntervalInDays]: { input: "dayCount", dates: "clear" },
  [CareIntervalType.WeekDays]: { input: "weekDays", dates: "clear" },
  [CareIntervalType.CalendarDates]: { dates: "reset" },
});

/** Runs the section of the treatment page that says how often the cares are repeated. */
export class RepetitionManager {
  /**
   * The fields marked with an exclamation mark are filled by buildRepetitionPart. Until then they
   * are undefined, although their types don't say so.
   */
  form!: Searchable;
  model!: TreatmentJPCModel;
  isRythmeOpened = false;
  private dates!: ChosenDates;
  private calendar: MonthCalendar | null = null;
  private list: RythmeDatesList | null = null;

  buildRepetitionPart(form: Searchable, model: TreatmentJPCModel, withCalendar: boolean): void {
    this.form = form;
    this.model = model;
    this.dates = new ChosenDates(model);
    this.find("#rythmeBt")?.addEventListener("click", () => this.showSection(!this.isRythmeOpened));
    // The section starts closed, and is hidden directly instead of with the slide that later
    // clicks use.
    this.showSection(false, UI.visible);
    const dayCount = this.find(this.isInfirmierPlanedRdvsVisible() ? "#intervalDayCount" : "#intervalDayCountKine");
    if (dayCount) this.intervalDayCountNumTextbox(dayCount);
    // Comes before the binding of the mode, so that the calendar and the list exist when a change
    // of mode has to prepare them.
    if (withCalendar) this.buildCalendar();
    this.bindModeChangedAndRefreshIntervalControls(withCalendar);
  }

  getRythmeCalendar(): MonthCalendar | null {
    return this.calendar;
  }

  getRythmeDatesList(): RythmeDatesList | null {
    return this.list;
  }

  isInfirmierPlanedRdvsVisible(): boolean {
    return !isEnteredInSessions();
  }

  isKinePlanedRdvsVisible(): boolean {
    return eSpecialityCodeHelper.isLikeKine();
  }

  /** The page's binding only hears of the value when the box is left; the arrows must show at once. */
  intervalDayCountNumTextbox(box: HtmlElement): void {
    // Reuses the number box if the page has already made one on this element. A new one takes
    // whole numbers from 1.
    const input = getWidget(box, NumericBox) ?? new NumericBox(box, { min: 1, decimals: 0 });
    // An empty box counts as 1, so the arrows never write null into the day count.
    input.onSpin(() => setPropertyValue(this.model, "treatmentIntervalConfig.dayCount", input.value ?? 1));
  }

  bindModeChangedAndRefreshIntervalControls(withCalendar: boolean): void {
    const config = this.model.treatmentIntervalConfig;
    // For physiotherapists another field can imply the mode. If chooseDatesAgenda changes while
    // the mode is different, the mode is set first; that raises a change of "mode", which implies
    // nothing and leads to onModeChanged. If the mode already fits, onModeChanged is called
    // directly.
    config.bind("change", ({ field }) => {
      const implied = eSpecialityCodeHelper.isLikeKine() ? this.impliedMode(field) : null;
      // Setting another mode comes back here.
      if (implied !== null && implied !== config.mode) config.set("mode", implied);
      else if (implied !== null || field === "mode") this.onModeChanged(withCalendar);
    });
    // The binding only hears of later changes, so the inputs are set once for the present mode.
    this.refreshControls();
  }

  /** Physiotherapists don't choose the mode itself. */
  private impliedMode(changedField: string): CareIntervalType | null {
    if (changedField === "chooseDatesAgenda") return CareIntervalType.CalendarDates;
    // Only unticking implies a mode. Ticking isPlanned gives null, as do the fields that aren't
    // named here.
    return changedField === "isPlanned" && !this.model.treatmentIntervalConfig.isPlanned ? CareIntervalType.None : null;
  }

  private onModeChanged(withCalendar: boolean): void {
    const { dates } = rulesOf(this.model.treatmentIntervalConfig.mode);
    if (withCalendar && dates === "clear") this.dates.clear();
    if (withCalendar && dates === "reset") {
      // The dates are written first, because initCalendar selects the last of them.
      this.dates.resetToCarePeriod();
      this.initCalendar();
    }
    this.refreshControls();
  }

  private refreshControls(): void {
    const { input } = rulesOf(this.model.treatmentIntervalConfig.mode);
    const dayCount = this.find("#intervalDayCountKine") ?? this.find("#intervalDayCount");
    if (dayCount) UI.enable(dayCount, input === "dayCount");
    // Both kinds of input are set each time. Turning from an interval in days to weekdays thus
    // disables the count as well as enabling the weekday boxes.
    for (const box of queryAll(".intervalWeekDays", this.form)) UI.enable(box, input === "weekDays");
  }

  /**
   * The state is recorded even if the form lacks the section or its button.
   */
  private showSection(isOpen: boolean, show: typeof UI.visible = UI.slideToggle): void {
    this.isRythmeOpened = isOpen;
    const [section, button] = [this.find("#rythmeDiv"), this.find("#rythmeBt")];
    if (section) show(section, isOpen);
    const caption = isOpen ? "Masquer les répétitions possibles" : "Afficher les répétitions possibles";
    if (button) button.innerHTML = `<i class="qfx qfx-chevron-${isOpen ? "up" : "down"}"></i>${caption}`;
  }

  /**
   * Each of the three elements may be absent from the form; the parts that are there work without
   * the others.
   */
  private buildCalendar(): void {
    const [calendar, list, remove] = ["#rythme-datetoadd", "#rythmeDates", "#removeSelectedDateButton"].map((id) =>
      this.find(id),
    );
    // A refused day comes back as null and leaves the selection alone. The list is looked up at
    // the time of the pick, as it is made only after this function.
    const onPicked = (day: Date) => this.dates.pick(day, (entry) => entry && this.list?.select(entry));
    if (calendar) this.calendar = new MonthCalendar(calendar, onPicked);
    // The button for removing is enabled only while an entry is selected. While the list is still
    // being constructed, `this.list` is null, which counts as no selection.
    if (list) this.list = new RythmeDatesList(list, () => remove && UI.enable(remove, this.list?.selected != null));
    remove?.addEventListener("click", () => this.removeSelectedDate());
    // The model too empties or replaces the list, when the unit of the duration changes.
    this.model.treatmentIntervalConfig.bind("change", () => this.list?.show(this.dates.entries));
    // Shows what the model already holds, since the binding above reacts only to changes.
    this.list?.show(this.dates.entries);
    // A treatment opened in this mode keeps its stored dates. They are reset only when the user
    // turns to the mode.
    if (this.model.treatmentIntervalConfig.mode === CareIntervalType.CalendarDates) this.initCalendar();
  }

  /** The last date is selected, so that the user can remove the end date at once. */
  private initCalendar(): void {
    const { CareBeginDate: begin, CareEndDate: end } = this.model.treatment;
    const { calendar } = this;
    // A day that the calendar already shows is kept as long as it lies in the care period.
    // Otherwise the calendar goes to the beginning of the period, or to no day if there is none.
    if (calendar && !(calendar.value && Dates.isBetween(calendar.value, begin, end))) {
      calendar.value = Dates.isNullOrEmpty(begin) ? null : begin;
    }
    this.list?.select(this.dates.entries.at(-1));
  }

  private removeSelectedDate(): void {
    const entry = this.list?.selected;
    if (!entry) return;
    endClick();
    // Has to be noted before the removal, as the entry can't be found afterwards.
    const position = this.dates.entries.indexOf(entry);
    this.dates.remove(entry);
    // The entry that moves into the gap is selected. Removing the 8th from 5, 8, 14 selects the
    // 14th, now at position 1; removing the 14th finds nothing at position 2 and falls back to the
    // last, the 8th. An emptied list selects nothing.
    this.list?.select(this.dates.entries[position] ?? this.dates.entries.at(-1));
  }

  private find(selector: string): HtmlElement | null {
    return query(selector, this.form);
  }
}
