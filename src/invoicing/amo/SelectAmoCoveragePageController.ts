/*
 * Fills and keeps in step the drop-down lists, ALD period picker and help of a popup in which the
 * user sets a patient's AMO support. Choices are written to the model's `amoSupport`, whose
 * changes come back through one listener. The coverage list needs reference tables that arrive by
 * callback, so `reloadCoverages` does nothing until both tables and list are there. It runs again
 * on a reload, on a new regime and on a change of either flag. The period is copied to the model
 * only at validation.
 */
import { AmoRightsDocumentTypeHelper } from "../../codes/amo/AmoRightsDocumentType.js";
import { reportError } from "../../foundation/exceptions/reportError.js";
import { setPropertyValue } from "../../foundation/model/Observable.js";
import { ValueTextTuple } from "../../foundation/objects/ValueTextTuple.js";
import { escapeText } from "../../foundation/texts/escapeText.js";
import { addChangeListener } from "../../platform/changes.js";
import { type HtmlElement, query } from "../../platform/elements.js";
import { Amo } from "../../records/amo/Amo.js";
import type { ValidationCallback } from "../../services/pageControllers/PopupPageController.js";
import { PopupPageObservableModelController } from "../../services/pageControllers/PopupPageObservableModelController.js";
import { ListRemoteDataLoader } from "../../services/popups/ListRemoteDataLoader.js";
import { getWidget } from "../../services/widgets/getWidget.js";
import { DropDownList } from "../../services/widgets/inputs/DropDownList.js";
import { showByAnswer } from "../../services/widgets/inputs/inputChecks.js";
import { KelmPeriodPicker } from "../../services/widgets/inputs/KelmPeriodPicker.js";
import { getOptions } from "../../services/widgets/PeriodPickerModeHelper.js";
import { AmoRateGettingContext } from "../referenceData/AmoRateGettingContext.js";
import type { SelectAmoCoverageModel } from "./SelectAmoCoverageModel.js";

/** More than any practice has records of. */
const mostFunds = 1000;

/** The web page of a mandatory coverage. The coverages that it offers depend on the regime and on two flags. */
export class SelectAmoCoveragePageController extends PopupPageObservableModelController<SelectAmoCoverageModel> {
  /**
   * The regime that the coverage list is built for. It is kept so that choosing another fund of
   * the same regime doesn't rebuild the list.
   */
  private regimeCode = "";
  /**
   * Null until the reference data has called back.
   */
  private tables: AmoRateGettingContext | null = null;
  private coverages?: DropDownList<string>;
  /** What the present regime or flags don't offer: a slip of the hand mustn't cost the user their choice. */
  private droppedCoverage = "";
  private aldPeriodPicker?: KelmPeriodPicker;

  /**
   * The regime is read first because the list is built from it. An error in one step is reported
   * and skips the steps after it, but doesn't reach the caller.
   */
  override init(): void {
    try {
      this.regimeCode = this._model.getRegimeCode();
      addChangeListener(this._model.amoSupport, ({ field }) => this.onSupportChanged(field));
      this.initFunds();
      this.initCoverages();
      this.initRightsDocuments();
      this.initAldPeriod();
      this.initHelp();
      this._onReload(false);
    } catch (error) {
      reportError(error);
    }
  }

  /**
   * The coverages come first, so that on a refresh the binding already finds the coverage that was
   * kept or emptied. `init` passes false and so binds nothing again.
   */
  override _onReload(refresh: boolean): void {
    this.reloadCoverages();
    if (refresh) {
      this._model.updateUiBinding();
      this.refreshBinding();
    }
    this.showAldPeriod();
  }

  override _validateInputs(callback?: ValidationCallback | null): void {
    const { amoSupport } = this._model;
    // The picker doesn't write to the model by itself, so its mode and dates must be copied before
    // the base class validates. Without the ALD ticked they are left as they were.
    if (amoSupport.AldBeneficiary && this.aldPeriodPicker) {
      this._model.aldPeriodMode = this.aldPeriodPicker.mode();
      amoSupport.AldBeneficiaryBegin = this.aldPeriodPicker.startDate();
      amoSupport.AldBeneficiaryEnd = this.aldPeriodPicker.endDate();
    }
    super._validateInputs(callback);
  }

  private initFunds(): void {
    const list = this.listIn<Amo>("amoNameComboBox", (amo) => this.onAmoSelected(amo));
    if (!list) return;
    // The list stays empty until the reply, and a reply without items counts as an empty one.
    new ListRemoteDataLoader("Amo", Amo).load(0, mostFunds, (items) => {
      const funds = (items ?? []).filter((item) => item instanceof Amo);
      list.setItems(funds.map((amo) => new ValueTextTuple(amo, amo.getDescription())));
      // Compared by code because the loaded funds are other objects than the one in the model.
      // Without a match nothing is selected.
      list.value = funds.find((amo) => amo.getAmoCode() === this._model.amoSupport.getAmoCode());
    });
  }

  private initCoverages(): void {
    this.coverages = this.listIn<string>("selectAmoCoverageText", (text) => this.setCoverageText(text));
    // The list is assigned before the wait, so the callback finds it however early it comes. Null
    // tables leave the list as it is.
    AmoRateGettingContext.waitOnSingletonLoading((_success, tables) => {
      this.tables = tables;
      this.reloadCoverages();
    });
  }

  private initRightsDocuments(): void {
    const { amoSupport } = this._model;
    const choices = AmoRightsDocumentTypeHelper.toTextValuePairArray();
    const list = this.listIn<(typeof choices)[number]["value"]>("cmbPiece", (type) =>
      setPropertyValue(amoSupport, "AmoRightsDocumentType", type),
    );
    if (!list) return;
    list.setItems(choices);
    list.value = amoSupport.AmoRightsDocumentType;
  }

  private initAldPeriod(): void {
    const { AldBeneficiaryBegin, AldBeneficiaryEnd, AldBeneficiary } = this._model.amoSupport;
    const element = this.find("aldPeriodPicker");
    // A flag that was never set counts as not ticked.
    const options = getOptions(AldBeneficiaryBegin, AldBeneficiaryEnd, AldBeneficiary ?? false, 250);
    if (element) this.aldPeriodPicker = new KelmPeriodPicker(element, options);
  }

  private initHelp(): void {
    const help = "Cette couverture est utilisée pour les prescriptions en mode SV Dégradé ou Papier uniquement.";
    this.find("amoCoverageHelp")?.setAttribute("title", help);
    // Without card coverages there are no rows, and the table is emptied.
    const rows = (this._model.vitaleCoverages ?? []).map(
      (coverage) =>
        `<tr><td>${escapeText(coverage.getFormattedCodeSituation())}</td><td>${coverage.getCoveragePeriodeText()}</td></tr>`,
    );
    const table = this.find("vitaleCoverages");
    if (table) table.innerHTML = rows.join("");
  }

  private onAmoSelected(amo: Amo): void {
    setPropertyValue(this._model.amoSupport, "Amo", amo);
    // A stored fund travels by its identifier alone.
    setPropertyValue(this._model.amoSupport, "AmoId", amo.Id);
    // The model's regime is compared after the new fund is set, since the fund may change it.
    if (this._model.getRegimeCode() === this.regimeCode) return;
    this.regimeCode = this._model.getRegimeCode();
    this.reloadCoverages();
  }

  private onSupportChanged(field: string): void {
    const { amoSupport } = this._model;
    // Shows in the list a text that was set elsewhere, for instance by the model's own
    // `updateAmoCoverageText`.
    if (field === "AmoCoverageText" && this.coverages) this.coverages.value = amoSupport.AmoCoverageText;
    if (field !== "AldBeneficiary" && field !== "LocalPlan") return;
    this.showAldPeriod();
    this.reloadCoverages();
    // A user who has just ticked the ALD enters its period first.
    const isPeriodNext = field === "AldBeneficiary" && amoSupport.AldBeneficiary;
    // This must follow the reload, which can empty the coverage. Where the user may not edit the
    // text, the model works it out; otherwise the focus goes to a list that is left without a
    // choice.
    if (!this._model.isCoverageTextEditingAllowed()) this._model.updateAmoCoverageText();
    else if (!amoSupport.AmoCoverageText && !isPeriodNext) this.coverages?.focus();
  }

  /** Keeps the coverage where the new list has it or one that reads alike; otherwise the user must choose again. */
  private reloadCoverages(): void {
    const { tables, coverages, regimeCode } = this;
    if (!tables || !coverages) return;
    const { AmoCoverageText, LocalPlan, AldBeneficiary } = this._model.amoSupport;
    // A choice in the model wins over the dropped one. Say "A" isn't offered once `LocalPlan` is
    // ticked: the model gets "" and "A" is remembered. Unticking makes "A" current again, finds it
    // in the list and restores it, unless the user has chosen "B" meanwhile.
    const current = AmoCoverageText || this.droppedCoverage;
    const describe = (text: string) =>
      tables.getAmoRateAndExemptionCodeHtmlTextFromCoverageText(text, regimeCode, LocalPlan, false, false);
    const choices = tables
      .getOrderedSimplifiedAmoCoverageTextList(regimeCode, LocalPlan, AldBeneficiary)
      .map(({ CoverageText }) => new ValueTextTuple(CoverageText, describe(CoverageText)));
    const readingAs = (label: string | null | undefined) => choices.find(({ text }) => text === label);
    // Three tries, from the strictest: the same value, then the label that it had in the list
    // still on display, then the label that it gets under the present regime and plan. The second
    // must read the old items before `setItems` replaces them. The third serves a coverage that
    // wasn't in that list, such as a dropped one.
    const kept =
      choices.find(({ value }) => value === current) ??
      readingAs(coverages.items.find(({ value }) => value === current)?.text) ??
      readingAs(current && describe(current));
    this.droppedCoverage = kept ? "" : current;
    coverages.setItems(choices);
    // Where nothing was kept and editing isn't allowed, the model's text stays untouched and only
    // the list shows no choice.
    if (kept || this._model.isCoverageTextEditingAllowed()) this.setCoverageText(kept?.value ?? "");
    coverages.value = kept?.value;
  }

  private setCoverageText(text: string): void {
    setPropertyValue(this._model.amoSupport, "AmoCoverageText", text);
  }

  private showAldPeriod(): void {
    const panel = this.find("aldPeriodPanel");
    if (panel) showByAnswer(panel, Boolean(this._model.amoSupport.AldBeneficiary));
  }

  /**
   * Takes the widget that the element already has, or makes one. A null choice isn't passed on, so
   * it never overwrites the model. Without the element the result is undefined, which callers must
   * expect.
   */
  private listIn<Value>(id: string, onChosen: (value: Value) => void): DropDownList<Value> | undefined {
    const element = this.find(id);
    if (!element) return undefined;
    const list = getWidget<DropDownList<Value>>(element, DropDownList) ?? new DropDownList<Value>(element);
    return list.onChange((value) => value !== null && onChosen(value));
  }

  /**
   * Searches within this popup's page only, so the same id elsewhere in the document isn't found.
   */
  private find(id: string): HtmlElement | null {
    return query(`#${id}`, this._page);
  }
}
