/*
 * Runs the grid of a treatment's acts: its rows and columns, the buttons around it, the columns
 * that come and go, and the list of proposed hours above an hour cell. The base class builds the
 * grid and calls the overridden hooks, while changes of the acts end in a fresh look at the
 * repartition column. Proposed hours are loaded into the treatment's proposedHours, shown when an
 * hour is edited, and written into the remembered row when one is clicked. That row and the last
 * row before a removal are the state kept between calls.
 */
import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import { PageControllerMode } from "../../../codes/dialogs/PageControllerMode.js";
import { eSpecialityCodeHelper } from "../../../codes/people/professionals/eSpecialityCodeHelper.js";
import { datePart } from "../../../foundation/dates/arithmetic.js";
import { convertStringRepresentationToDate } from "../../../foundation/dates/convertStringRepresentationToDate.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import type { HtmlElement } from "../../../platform/elements.js";
import { onClickWithin, query } from "../../../platform/elements.js";
import type { Ngap } from "../../../records/acts/ngap/Ngap.js";
import { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import type { TreatmentProposedHour } from "../../../records/prescriptions/treatments/TreatmentProposedHour.js";
import {
  getProposedHours,
  isCndaTestsTreatmentEditingMode,
} from "../../../wizard/workflows/treatments/TreatmentHelper.js";
import { appendCare, openCarePopup } from "../cares/carePopup.js";
import {
  fillRepartitions,
  hasRepartition,
  isHourColumnVisible,
  setAldRelated,
  takeHourOfActs,
} from "../cares/careRules.js";
import { chooseProposedHours, getHoursOfOtherTreatments } from "../cares/proposedHours.js";
import { actProperties, boxes, buildActColumns } from "./actColumns.js";
import { baseProperties } from "./baseProperties.js";
import type { CareColumn } from "./CareColumn.js";
import { GridManagerBase } from "./GridManagerBase.js";

/** The grid of a treatment's acts. A physiotherapist's assessments have their own. */
export class TreatmentCareGridManager extends GridManagerBase {
  static readonly properties = actProperties;

  readonly gridId = "gridActes";
  /** How many hours are proposed at most. */
  readonly nbMaxHoraires = 5;
  /** The row whose hour is being entered, or was last. */
  private timedCare?: TreatmentCare | null;
  /** The last row before one was removed. */
  private removedCare?: TreatmentCare | null;

  get proposedHoursContainer(): HtmlElement | null {
    return query("#proposedHours", this.form);
  }

  /**
   * Whoever counts as like a physiotherapist sees only the acts, as the assessments are in another
   * list. For the others the grid works on the full list of cares.
   */
  protected get rows(): TreatmentCare[] {
    const { treatment } = this.model;
    return eSpecialityCodeHelper.isLikeKine() ? treatment.actes : treatment.TreatmentCares;
  }

  protected buildColumns(): CareColumn[] {
    return buildActColumns(this);
  }

  protected addCare(): TreatmentCare {
    const care = this.model.buildNewManyTreatmentCare();
    // The hour is taken before the care is appended, so the new row is not yet among the acts of
    // the list.
    takeHourOfActs(care, this.model.treatment, this.removedCare);
    return appendCare(this.rows, care);
  }

  /**
   * Assessments are left out only where they have a grid of their own. While CNDA tests are
   * edited, and for other professions, the list is returned as it came.
   */
  filterNgaps(ngaps: Ngap[]): Ngap[] {
    const hasOwnGrid = eSpecialityCodeHelper.isKine() && !isCndaTestsTreatmentEditingMode();
    return hasOwnGrid ? ngaps.filter((ngap) => !ngap.isBdk()) : ngaps;
  }

  initColumnCheckbox(): void {
    const { Night, None } = FixedIncreaseCode;
    this.onBoxChanged(boxes.agreement, (care, isChecked) => setPropertyValue(care, "AgreementRequired", isChecked));
    // Unticking writes None, whatever increase code the care held before.
    this.onBoxChanged(boxes.night, (care, isChecked) =>
      setPropertyValue(care, "IncreaseCode", isChecked ? Night : None),
    );
    this.onBoxChanged(boxes.ald, (care, isChecked) => setAldRelated(care, isChecked, this.model.prescription));
  }

  /**
   * Called by the base class once the grid has its rows. It forgets the removed row of an earlier
   * build, connects the buttons that the page has, and sets the hour column for the current kind
   * of duration.
   */
  override additionnalInitGrid(): void {
    this.removedCare = null;
    const actions = {
      addActe: () => this.openPopup(null, PageControllerMode.Unknown),
      editActe: () => this.editSelected(),
      removeActe: () => this.removeSelected(),
      upActe: () => this.rowManager.onUpItem(),
      downActe: () => this.rowManager.onDownItem(),
    };
    for (const [id, action] of Object.entries(actions)) query(`#${id}`, this.form)?.addEventListener("click", action);
    const hours = this.proposedHoursContainer;
    // The edited hour keeps the focus, and so the entries, until the click has landed.
    hours?.addEventListener("mousedown", (event) => event.preventDefault());
    // One listener on the container serves all entries, including those that are listed after a
    // later load.
    if (hours) onClickWithin(hours, ".set-hour", (entry) => this.onProposedHourClicked(entry));
    this.onCareDurationTypeChanged();
  }

  private editSelected(): void {
    const care = this.rowManager.getGridSelectedItem("modifier");
    if (care) this.openPopup(care, PageControllerMode.Editing);
  }

  private removeSelected(): void {
    // Must be read before the removal. It is the last row, not necessarily the removed one: with
    // rows A and B, removing A remembers B. If the grid is already empty, the former value stays.
    this.removedCare = this.rows.at(-1) ?? this.removedCare;
    this.rowManager.onRemoveItem();
    this.onActsChanged();
  }

  private openPopup(original: TreatmentCare | null, mode: PageControllerMode): void {
    const model = this.model.buildNewTreatmentCareEditingModel(original, mode);
    // Only a new act takes over an hour; an edited one keeps its own.
    if (!original) takeHourOfActs(model.treatmentCare, this.model.treatment, this.removedCare);
    const onStored = () => {
      // The rows are shown first, since the next step changes the visibility and widths of columns
      // of the drawn grid.
      this.setManyTcGridDataSource();
      this.onActsChanged();
    };
    openCarePopup({ view: "EditTreatmentCare", model, mode, rows: this.rows, original, onStored });
  }

  /** The warning on heavy dressings with analgesia held for the former acts. */
  private onActsChanged(): void {
    this.onRepartitionAvailable();
    this.model.treatment.aTXAndPLXasked = false;
  }

  /**
   * Reached when the grid is built and through the callback that the base class chains onto the
   * model.
   */
  override onCareDurationTypeChanged(): void {
    this.setColumnVisible(baseProperties.HOUR_COLUMN_TITLE, isHourColumnVisible(this.model.treatment));
  }

  override isRepartitionAvailable(): boolean {
    return hasRepartition(this.model.treatment);
  }

  override onRepartitionAvailable(): void {
    if (!TreatmentCare.isBsiRepartitionAvailable()) return;
    // The repartitions are filled in before the question whether there are any, which decides on
    // the column.
    fillRepartitions(this.model.treatment);
    this.setRepartitionColumnAvailable(this.isRepartitionAvailable());
  }

  setRepartitionColumnAvailable(isVisible: boolean): void {
    this.setColumnVisible(actProperties.REPARTITION_COLUMN_TITLE, isVisible);
  }

  // The hours of the patient's other treatments, which the page lists from the treatment's `proposedHours`.

  setProposedHours(): void {
    // Loads the hours in two states: null while the answer is awaited, then a list that may be
    // empty. Setting null first clears the hours of an earlier load. After a failure null stays,
    // and only the loading mark is taken away.
    const { treatment, prescription } = this.model;
    // Without its time of day, so that a treatment ending on this very day still counts as
    // running.
    const beginDate = datePart(this.referenceDate);
    const showLoading = (isLoading: boolean) => this.proposedHoursContainer?.classList.toggle("loading", isLoading);
    const onLoaded = (served: TreatmentProposedHour[]) => {
      // The prescription's own hours are worked out when the answer arrives, and so include
      // changes made during the wait.
      const all = [...served, ...this.getProposedHoursFromCurrentPrescription(beginDate)];
      const hours = chooseProposedHours(all, this.nbMaxHoraires);
      setPropertyValue(treatment, "proposedHours", hours);
      if (hours.length === 0) this.hideProposedHours();
      showLoading(false);
    };
    setPropertyValue(treatment, "proposedHours", null);
    showLoading(true);
    const patientId = prescription.Patient?.Id ?? prescription.PatientId;
    getProposedHours(patientId, beginDate, prescription.Id, onLoaded, () => showLoading(false));
  }

  getProposedHoursFromCurrentPrescription(beginDate: Date): TreatmentProposedHour[] {
    return getHoursOfOtherTreatments(this.model.prescription, this.model.treatment, beginDate);
  }

  /** Above the cell, once the grid has given it its place. */
  override showProposedHours(cell: HtmlElement): void {
    // Remembered now, because a later click on an entry tells the hour but not the row.
    this.timedCare = this.grid?.dataItem(cell);
    setTimeout(() => {
      const hours = this.proposedHoursContainer;
      // On a busy page, a Tab may have left the cell meanwhile.
      const isLeft = this.grid?.editedCell !== cell;
      // Only an empty list keeps the container hidden. Null passes, so that the user sees the
      // loading mark.
      if (!hours || isLeft || this.model.treatment.proposedHours?.length === 0) return;
      const origin = query("#divPopupWindow")?.getBoundingClientRect().top ?? 0;
      // The offset is counted from the top of the popup window, or of the viewport without one. A
      // cell at 420 in a window at 100 gives 320px, and the shift by -100% then lifts the
      // container by its own height, so that it ends where the cell begins.
      const top = `${cell.getBoundingClientRect().top - origin}px`;
      Object.assign(hours.style, { position: "absolute", top, transform: "translateY(-100%)" });
      fade(hours, true);
    }, 0);
  }

  override hideProposedHours(): void {
    const hours = this.proposedHoursContainer;
    if (hours) fade(hours, false);
  }

  /** The user goes on with the act. */
  onProposedHourClicked(entry: HtmlElement): void {
    const care = this.timedCare;
    const actCell = care && this.cellOf(care, "NgapId");
    // Without a remembered row or a cell for its act, nothing is written.
    if (!care || !actCell) return;
    // Moving to the act's cell first ends the editing of the hour, and the chosen hour is set
    // after that.
    this.rowManager.selectRowAndEditCell(actCell);
    // The hour is read back from the entry's visible text, so a change to how entries are written
    // must stay readable for this conversion.
    setPropertyValue(care, "Hour", convertStringRepresentationToDate(entry.textContent?.trim()));
    this.model.treatment.aTXAndPLXasked = false;
  }
}

/** What fades out lets the clicks through: they are meant for the cells below. */
function fade(element: HtmlElement, isShown: boolean): void {
  // Visibility switches at once when showing, but 150 ms late when hiding. Without that delay the
  // element would vanish before its opacity had faded.
  Object.assign(element.style, {
    transition: `opacity 150ms, visibility 0s ${isShown ? 0 : 150}ms`,
    opacity: isShown ? "1" : "0",
    visibility: isShown ? "visible" : "hidden",
    pointerEvents: isShown ? "auto" : "none",
  });
}
