import {
  eAssetDepreciationMode,
  eAssetDepreciationModeHelper,
} from "../../../codes/accountancy/taxes/eAssetDepreciationMode.js";
import { eEditableListAction } from "../../../codes/dialogs/eEditableListAction.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { isSameValue } from "../../../foundation/objects/comparer.js";
import { required } from "../../../foundation/objects/required.js";
import { round } from "../../../foundation/texts/amounts.js";
import type { HtmlElement } from "../../../platform/elements.js";
import { Asset } from "../../../records/accountancy/Asset.js";
import type { AssetDepreciation } from "../../../records/accountancy/AssetDepreciation.js";
import { FiscalYear } from "../../../records/accountancy/FiscalYear.js";
import { silentFailure, success, type ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { globals } from "../../../shared.js";
import { findInputs, setRequired } from "../pageInputs.js";
import { type DepreciationCalculator, pageProxy, pageService } from "../pageServices.js";
import { WithTitleEditionViewModel } from "../WithTitleEditionViewModel.js";
import { checkAsset } from "./checkAsset.js";
import { askWhichRate, findDurationProblem, getDefaultRate } from "./depreciationRate.js";
import { detachDepreciations, mergeDepreciations } from "./depreciationTable.js";
import { KnownDepreciations } from "./KnownDepreciations.js";

const { NoDepreciation, Straightline, Degressive } = eAssetDepreciationMode;
const fields = Asset.properties;

/** The most that can be depreciated of a vehicle, in euros. */
const maxDepreciableAmount = 18300;

const bindings = {
  UI_IS_VEHICLE_VISIBLE: "uiIsVehicleVisible()",
  UI_IS_DEPRECIATION_BASE_AMOUNT_VISIBLE: "uiDepreciationBaseAmountVisible()",
  UI_IS_NOT_DEDUCTIBLE_ACCOUNT_VISIBLE: "uiIsNotDeductibleExpenseAccountVisible()",
  UI_GET_DEDUCTIBLE_ACCOUNT_LABEL: "uiGetDeductibleExpenseAccountLabel()",
  SET_DEPRECIATION_MENU_VISIBILITY: "setDepreciationMenuVisibility()",
  IS_DEPRECIATION_FIELDSET_VISIBLE: "uiIsDepreciationFieldsetVisible()",
  IS_DEPRECIATION_RATE_DISABLED: "uiIsDepreciationRateDisabled()",
  IS_GRID_VISIBLE: "uiIsGridVisible()",
  IS_DEPRECIABLE: "isDepreciable",
  IS_DEPRECIATION_STRAIGHTLINE: "isDepreciationStraightline",
} as const;

/** Edits a fixed asset, and keeps its rate and its depreciation table in step. The page's inputs must exist. */
export class EditAssetViewModel extends WithTitleEditionViewModel<Asset> {
  static readonly properties = bindings;

  // The page sets both before it changes the record's mode. Null stands for a choice that isn't made yet.
  isDepreciable: boolean | null = null;
  isDepreciationStraightline: boolean | null = null;

  fromServerPurchaseFiscalYear: FiscalYear | null = null;
  readonly depreciableLinkedElems = findInputs(
    "cbDeductibleExpenseAccount",
    "cbDepreciationAccount",
    "ntbDepreciationDuration",
    "ntbDepreciationRate",
  );
  readonly toVehicleLinkedElems = findInputs("ntbDepreciationBaseAmount", "cbNotDeductibleExpenseAccount");

  private readonly knownDepreciations = new KnownDepreciations(this.model.AssetDepreciations);
  /** The record has changed, and the table waits for the fiscal year. */
  private isTableOutdated = false;
  /** The validation that waits for the table, with the rate that the user has agreed to. */
  private waiting: { callback: ValidateCallback; rate: number | null } | null = null;

  constructor(asset: object | null, editMode: eEditableListAction) {
    super(asset, Asset);
    this.editMode = editMode;
    if (editMode === eEditableListAction.Copy || this.isUnmarkedCopy()) this.startCopy();
    this.readMode();
    if (eAssetDepreciationModeHelper.isDepreciable(this.model.DepreciationMode)) {
      this.isDepreciationStraightline = this.model.DepreciationMode === Straightline;
      this.setIsDepreciable();
    } else if (editMode !== eEditableListAction.New) this.isDepreciable = false;
    if (this.model.IsVehicle) {
      this.addRequiredToVehicleLinkedElement();
      this.setDepreciationMenuVisibility();
    }
    this.initialize();
  }

  override onPropertyChanged(name: string): void {
    const reactions: Readonly<Record<string, () => void>> = {
      [fields.IS_VEHICLE]: () => this.onVehicleChanged(),
      [fields.DEPRECIATION_MODE]: () => this.onModeChanged(),
      [fields.DEPRECIATION_DURATION]: () => this.computeAndSetNewDepreciationRate(),
      [fields.PURCHASE_DATE]: () => this.onPurchaseDateChanged(),
      [fields.PURCHASE_AMOUNT]: () => this.onPurchaseAmountChanged(),
    };
    reactions[name]?.();
    if (!this.isDepreciable) return;
    this.change(bindings.IS_GRID_VISIBLE);
    this.retrieveFiscalYearAndRefreshGrid();
  }

  setIsDepreciable(): void {
    this.set(bindings.IS_DEPRECIABLE, true);
    this.addRequiredToDepreciableLinkedElement();
  }

  setDepreciationBaseAmount(): void {
    const { IsVehicle, PurchaseAmount } = this.model;
    const base = IsVehicle ? Math.min(PurchaseAmount ?? 0, maxDepreciableAmount) : PurchaseAmount;
    this.setModel(fields.DEPRECIATION_BASE_AMOUNT, base);
  }

  /** Inputs that are incomplete or refused empty the rate. */
  computeAndSetNewDepreciationRate(): void {
    const { DepreciationDuration: years, PurchaseDate, PurchaseAmount } = this.model;
    const isStraightline = this.isDepreciationStraightline;
    let rate: number | null = null;
    if (years != null && PurchaseDate != null && PurchaseAmount != null && isStraightline != null) {
      const problem = findDurationProblem(isStraightline, years);
      if (problem) {
        globals.TheNotifier.error(problem);
        this.setModel(fields.DEPRECIATION_DURATION, null);
      } else rate = getDefaultRate(isStraightline, years, PurchaseDate);
    }
    this.setModel(fields.DEPRECIATION_RATE, rate);
  }

  getCalculator(purchaseYear: FiscalYear): DepreciationCalculator {
    const { model } = this;
    return model.DepreciationMode === Straightline
      ? new (pageService("StraightLineAssetDepreciationCalculator"))(model, purchaseYear)
      : new (pageService("DegressiveAssetDepreciationCalculator"))(model, purchaseYear, model.DepreciationRate);
  }

  retrieveFiscalYearAndRefreshGrid(): void {
    if (!this.uiIsGridVisible()) this.dropTable();
    else if (this.fromServerPurchaseFiscalYear) this.refreshGrid();
    else this.retrieveFiscalYear(required(this.model, "PurchaseDate"));
  }

  /** Without the fiscal year there is nothing to compute yet; its arrival refreshes the grid. */
  refreshGrid(): void {
    if (!this.fromServerPurchaseFiscalYear) return;
    const calculator = this.getCalculator(this.fromServerPurchaseFiscalYear);
    const table = mergeDepreciations(this.knownDepreciations.collect(), calculator.getAllAssetDepreciationAmount());
    this.model.AssetDepreciations = toObservable(table);
    this.model.computeAssetDepreciationsNotStoredFields();
    this.setDepreciationMenuVisibility();
    pageService("EditAssetPageController").gridElem.setDataSource(this.model.AssetDepreciations);
    this.isTableOutdated = false;
  }

  setDepreciationMenuVisibility(): void {
    const isVisible = this.model.IsVehicle && this.editMode !== eEditableListAction.Consult;
    for (const line of this.model.AssetDepreciations) line.isMenuVisible = isVisible;
  }

  addRequired(input: HtmlElement): void {
    setRequired([input], true);
  }

  removeRequired(input: HtmlElement): void {
    setRequired([input], false);
  }

  addRequiredToVehicleLinkedElement(): void {
    setRequired(this.toVehicleLinkedElems, true);
  }

  addRequiredToDepreciableLinkedElement(): void {
    setRequired(this.depreciableLinkedElems, true);
  }

  /** A success only comes once the table matches the record. A validation that still waits for that is refused. */
  validateInputs(callback: ValidateCallback): void {
    this.takeWaiting()?.callback(silentFailure());
    this.validate(callback, null);
  }

  isMale(): boolean {
    return false;
  }

  getEditableObjectName(): string {
    return "immobilisation";
  }

  override uiGetTitle(): string {
    return this.model.isNew() ? super.uiGetTitle() : `${super.uiGetTitle()} ${this.model.Name ?? ""}`;
  }

  uiIsInfosVisible(): boolean {
    return !this.model.isNew();
  }

  uiIsSoldIconDisabled(): boolean {
    return !this.model.Sold;
  }

  uiGetSoldTitle(): string {
    return this.model.Sold ? "Cédée" : "Non cédée";
  }

  uiIsVehicleVisible(): boolean {
    return this.isDepreciable === true;
  }

  uiDepreciationBaseAmountVisible(): boolean {
    return this.model.IsVehicle;
  }

  uiIsNotDeductibleExpenseAccountVisible(): boolean {
    return this.model.IsVehicle;
  }

  uiGetDeductibleExpenseAccountLabel(): string {
    return `Compte de dotation${this.uiIsNotDeductibleExpenseAccountVisible() ? " déductible" : ""}`;
  }

  uiIsDepreciationFieldsetVisible(): boolean {
    return this.isDepreciable === true;
  }

  uiIsAnyDepreciationAccountancyWriting(): boolean {
    return this.model.AssetDepreciations.some((line) => line.DepreciationAccountancyWritingId != null);
  }

  /** Only a declining rate can be typed, and only until a depreciation is in the books. */
  uiIsDepreciationRateDisabled(): boolean {
    return this.isDepreciationStraightline !== false || this.uiIsAnyDepreciationAccountancyWriting();
  }

  uiIsGridVisible(): boolean {
    const { model } = this;
    const inputs = [model.PurchaseDate, model.PurchaseAmount, model.DepreciationDuration, model.DepreciationRate];
    if (model.IsVehicle) inputs.push(model.DepreciationBaseAmount);
    const hasMode = eAssetDepreciationModeHelper.isDepreciable(model.DepreciationMode);
    return this.isDepreciable === true && hasMode && inputs.every((input) => input != null);
  }

  /** A copy that the page opens without the mode. An asset that it has made itself has no stored line. */
  private isUnmarkedCopy(): boolean {
    const { Id, AssetDepreciations: lines } = this.model;
    return Guid.isNullOrEmpty(Id) && lines.some((line) => !Guid.isNullOrEmpty(line.Id));
  }

  /** The page may give the copy its own identity before or after it opens it here. */
  private startCopy(): void {
    this.model.Sold = false;
    detachDepreciations(this.model.AssetDepreciations);
  }

  private onVehicleChanged(): void {
    this.change(bindings.UI_IS_DEPRECIATION_BASE_AMOUNT_VISIBLE);
    this.change(bindings.UI_IS_NOT_DEDUCTIBLE_ACCOUNT_VISIBLE);
    this.change(bindings.UI_GET_DEDUCTIBLE_ACCOUNT_LABEL);
    this.change(bindings.SET_DEPRECIATION_MENU_VISIBILITY);
    setRequired(this.toVehicleLinkedElems, this.model.IsVehicle);
    if (this.model.IsVehicle) {
      this.selectOnlyNotDeductibleAccount();
      this.knownDepreciations.restorePrivateAmounts();
    } else {
      // Only a vehicle is partly private.
      this.setModel(fields.NOT_DEDUCTIBLE_EXPENSE_ACCOUNT, null);
      this.knownDepreciations.clearPrivateAmounts();
    }
    this.setDepreciationBaseAmount();
    this.setDepreciationMenuVisibility();
    pageService("EditAssetPageController").gridElem.refresh();
  }

  private selectOnlyNotDeductibleAccount(): void {
    const choice = pageService("EditAssetPageController").cbNotDeductibleExpenseAccount;
    const [account, other] = choice.items.filter(({ value }) => value);
    if (!account || other) return;
    choice.value = account.value;
    this.setModel(fields.NOT_DEDUCTIBLE_EXPENSE_ACCOUNT, account.value);
  }

  /** A page's list keeps the number as a text, and no choice as an empty one. */
  private readMode(): void {
    const mode: unknown = this.model.DepreciationMode;
    if (typeof mode === "string") this.model.DepreciationMode = mode ? Number(mode) : null;
  }

  private onModeChanged(): void {
    this.readMode();
    this.computeAndSetNewDepreciationRate();
    this.change(bindings.IS_DEPRECIATION_FIELDSET_VISIBLE);
    this.change(bindings.UI_IS_VEHICLE_VISIBLE);
    this.change(bindings.IS_DEPRECIATION_RATE_DISABLED);
    if (this.model.DepreciationMode === NoDepreciation) this.clearDepreciation();
    else this.addRequiredToDepreciableLinkedElement();
  }

  private clearDepreciation(): void {
    setRequired(this.depreciableLinkedElems, false);
    this.setModel(fields.DEDUCTIBLE_EXPENSE_ACCOUNT, null);
    this.setModel(fields.DEPRECIATION_ACCOUNT, null);
    this.setModel(fields.DEPRECIATION_DURATION, null);
    this.set(bindings.IS_DEPRECIATION_STRAIGHTLINE, null);
    this.setModel(fields.IS_VEHICLE, false);
    this.setModel(fields.DEPRECIATION_RATE, null);
    this.dropTable();
  }

  /** The rate doesn't depend on the amount, but waits for it. One that is there may be the user's own. */
  private onPurchaseAmountChanged(): void {
    this.setDepreciationBaseAmount();
    if (this.model.DepreciationRate == null) this.computeAndSetNewDepreciationRate();
  }

  /** The old fiscal year goes first, since a new rate rebuilds the table at once. */
  private onPurchaseDateChanged(): void {
    this.fromServerPurchaseFiscalYear = null;
    this.computeAndSetNewDepreciationRate();
  }

  /** The grid keeps the old list, so that its lines come back with their writings when the inputs are whole again. */
  private dropTable(): void {
    this.model.AssetDepreciations = toObservable<AssetDepreciation>([]);
  }

  private retrieveFiscalYear(purchaseDate: Date): void {
    this.isTableOutdated = true;
    const { gridElem } = pageService("EditAssetPageController");
    new (pageProxy("FiscalYearProxy"))().getFiscalYearFromDate(purchaseDate, (fiscalYear) => {
      // The user has left this asset: the grid is that of another one, whose lines would be replaced.
      if (gridElem !== pageService("EditAssetPageController").gridElem) return;
      // The user has gone on meanwhile, and answers come in any order.
      if (isSameValue(purchaseDate, this.model.PurchaseDate) && this.uiIsGridVisible()) {
        this.fromServerPurchaseFiscalYear = fiscalYear ?? calendarYearOf(purchaseDate);
        this.refreshGrid();
      }
      const waiting = this.awaitsTable() ? null : this.takeWaiting();
      if (waiting) this.validate(waiting.callback, waiting.rate);
    });
  }

  /** It starts over after a wait, during which the inputs may have changed. */
  private validate(callback: ValidateCallback, agreedRate: number | null): void {
    const result = checkAsset(this.model);
    const { DepreciationMode, DepreciationRate } = this.model;
    if (!result.success) callback(result);
    else if (DepreciationMode === Degressive && DepreciationRate !== agreedRate) this.confirmDegressiveRate(callback);
    else this.succeedWithTable(callback);
  }

  private succeedWithTable(callback: ValidateCallback): void {
    if (!this.awaitsTable()) {
      callback(success());
      return;
    }
    this.waiting = { callback, rate: this.model.DepreciationRate };
    // A lookup that has failed never answers, so each save asks again.
    this.retrieveFiscalYear(required(this.model, "PurchaseDate"));
  }

  private awaitsTable(): boolean {
    return this.isTableOutdated && this.uiIsGridVisible();
  }

  private takeWaiting() {
    const { waiting } = this;
    this.waiting = null;
    return waiting;
  }

  private confirmDegressiveRate(callback: ValidateCallback): void {
    const { model } = this;
    const rate = round(required(model, "DepreciationRate"), 2);
    const defaultRate = getDefaultRate(false, required(model, "DepreciationDuration"), model.PurchaseDate);
    if (rate === defaultRate) {
      this.succeedWithTable(callback);
      return;
    }
    askWhichRate(rate, defaultRate, {
      [DialogResult.Yes]: () => this.succeedWithTable(callback),
      [DialogResult.No]: () => {
        this.setModel(fields.DEPRECIATION_RATE, defaultRate);
        this.succeedWithTable(callback);
      },
      [DialogResult.Cancel]: () => callback(silentFailure()),
    });
  }
}

/** Stands in for a purchase from before the accountancy's first fiscal year. */
function calendarYearOf(date: Date): FiscalYear {
  const year = date.getFullYear();
  return Object.assign(new FiscalYear(), { BeginDate: new Date(year, 0, 1), EndDate: new Date(year, 11, 31) });
}
