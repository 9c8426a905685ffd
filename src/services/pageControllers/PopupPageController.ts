import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { NotImplementedException } from "../../foundation/exceptions/NotImplementedException.js";
import { reportError } from "../../foundation/exceptions/reportError.js";
import { last } from "../../foundation/lists/elements.js";
import { ButtonInfo } from "../../foundation/messages/ButtonInfo.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import { UiElementType } from "../../foundation/messages/UiElementType.js";
import type { Change } from "../../platform/changes.js";
import { emptySection, type HtmlElement, type PageEvent, query, queryAll } from "../../platform/elements.js";
import { assignMember, readPath, writePath } from "../../platform/paths.js";
import { globals } from "../../shared.js";
import type { AbsPopupPageContext } from "../popups/AbsPopupPageContext.js";
import { watchCancellation } from "../popups/inputsValidation.js";
import { bindSection, getDataBindFieldExpr, type PageSection } from "../widgets/DataBinding.js";
import { disableFields } from "../widgets/fieldBehaviours.js";
import { fieldOf } from "../widgets/inputs/InputWidget.js";
import { type DateBounds, limitDates } from "../widgets/inputs/limitDates.js";
import { buildMaskedTextBoxes } from "../widgets/inputs/maskedText.js";
import * as PageRoles from "../widgets/pageRoles.js";
import { createButton } from "../widgets/UI.js";
import { FormValidator } from "./FormValidator.js";
import { PageController } from "./PageController.js";
import type { PageControllerModel } from "./PageControllerModel.js";

export type ValidationCallback = (isValid: boolean) => void;

/** The controller of a page that edits a model: that of the top popup or, when told so, a page of its own. */
export class PopupPageController<Model extends object = object> extends PageController {
  private showInPopup: boolean;
  private page: PageSection | null = null;
  private forms: readonly HtmlElement[] | null = null;
  private editedModel: Model | null = null;
  /** What the fields held that `_disableField` has cleared. */
  private readonly clearedValues = new Map<HtmlElement, string>();
  private readonly bindingEnds = new Map<PageSection, () => void>();
  private pressValidatingButton: (() => void) | null = null;
  /** A new validation replaces the one that still waits. A success ends it, so that no click saves twice. */
  private validationCallback: ValidationCallback | null = null;

  /** The main controller answers for the popup's inputs. `_initValidateInputs` runs before a subclass has its fields. */
  constructor(isMainController: boolean | null = true, showInPopup: boolean | null = true) {
    super();
    this.showInPopup = showInPopup ?? true;
    this._initValidateInputs(isMainController ?? false);
  }

  get _page(): PageSection {
    return this.page ?? notInitialized("_page");
  }

  set _page(page: PageSection | null) {
    this.page = page;
  }

  get _form(): readonly HtmlElement[] {
    return this.forms ?? notInitialized("_form");
  }

  set _form(forms: readonly HtmlElement[] | null) {
    this.forms = forms;
  }

  get _model(): Model {
    return this.editedModel ?? notInitialized("_model");
  }

  set _model(model: Model | null) {
    this.editedModel = model;
  }

  isModelInitialized(): boolean {
    return this.editedModel != null;
  }

  override inPopup(): boolean {
    return this.showInPopup;
  }

  setInPopup(showInPopup: boolean): void {
    this.showInPopup = showInPopup;
  }

  _getPopupManager(): { readonly contexts: readonly AbsPopupPageContext[] } {
    return globals.ThePopupManager;
  }

  // Binding.

  /** The page is bound to the model, in `terminateInit`. */
  override _autoBind(): boolean {
    return false;
  }

  _initValidateInputs(isMainController: boolean): void {
    if (!this.inPopup()) {
      this._page = query("#pageContent") ?? emptySection;
      this._form = queryAll("form");
      return;
    }
    const context = last(this._getPopupManager().contexts);
    this._page = context.page ?? emptySection;
    buildMaskedTextBoxes(this._page);
    this._form = queryAll("form", this._page);
    this._model = context.model as Model | null;
    this.bindToButtonClick();
    const [button, another] = context.uiElementManager.byType(UiElementType.ButtonInfo).filter((it) => it.validate);
    this.pressValidatingButton = another ? null : (button?.callback ?? null);
    if (!isMainController) return;
    context.controller = this;
    context.validateInputs = (_model, _page, _form, callback) => {
      // The user may give the page up while a check waits: it must not be saved then, also where the popup service took
      // the cancelling handler before it was watched.
      const isCanceled = watchCancellation(context);
      const isOpen = () => this._getPopupManager().contexts.includes(context);
      this.runValidation((isValid) => {
        if (!isCanceled() && isOpen()) callback(isValid);
      });
    };
  }

  /** A click that the model has no function for reaches the controller's method of that name. */
  bindToButtonClick(): void {
    for (const button of this.findInForms("input[type=button], .svg-button, a")) {
      const path = getDataBindFieldExpr(button, "click");
      if (!path || this.getObjectProperty(this._model, path) != null) continue;
      const onClick = (event: unknown) => Reflect.apply(readPath(this, path) as () => void, this, [event]);
      writePath(this._model, path, (holder, name) => assignMember(holder, name, onClick));
    }
  }

  getObjectProperty(object: object, path: string): unknown {
    return readPath(object, path);
  }

  override terminateInit(isReadOnly: boolean): void {
    PageRoles.createDeclaredWidgets(this._page);
    if (this.inPopup() || this.isModelInitialized()) {
      PageRoles.init(this._page, this._model);
      this.bindModelTo(this._page);
      this.setStandardWidgetValidator(this.validateAndScrollToValidationError());
    }
    super.terminateInit(isReadOnly);
  }

  refreshBinding(): void {
    if (!this._form[0]?.isConnected) return;
    for (const form of this._form) this.bindModelTo(form);
  }

  bindModelTo(section: PageSection): void {
    this.bindingEnds.get(section)?.();
    this.bindingEnds.set(section, bindSection(section, this._model));
  }

  onPopupActivated(): void {}

  _onModelChanged(_change: Change): void {}

  /** Comes when the page is shown again. */
  reload(): void {
    try {
      this._onReload(true);
    } catch (error) {
      reportError(error);
    }
  }

  _onReload(_refresh: boolean): void {
    throw new NotImplementedException("Cette méthode est abstraite");
  }

  manageList(): boolean {
    return false;
  }

  manage(_saveResult: unknown, _item: unknown, _listManager: unknown): void {
    throw new NotImplementedException();
  }

  // Validation.

  /** Runs `_validateInputs` for a caller; an exception counts as a refusal. */
  runValidation(callback: ValidationCallback): void {
    // An outcome that comes at once is held back, so that what the callback throws isn't taken for a second one.
    let isStarting = true;
    let outcome: boolean | undefined;
    this.validationCallback = (isValid) => {
      if (isStarting) outcome = isValid;
      else callback(isValid);
    };
    try {
      this._validateInputs();
    } catch (error) {
      this.validationCallback = callback;
      this._onInitValidateInputsException(error);
      return;
    }
    isStarting = false;
    if (outcome !== undefined) callback(outcome);
  }

  /** For the validation that starts now. Once another one has replaced it, what it reports no longer counts. */
  protected reportOfValidation(): ValidationCallback {
    const started = this.validationCallback;
    return (isValid) => {
      if (this.validationCallback === started) this._validateInputsCallback(isValid);
    };
  }

  _validateInputs(callback?: ValidationCallback | null): void {
    const report = callback ?? this.reportOfValidation();
    const model: Pick<PageControllerModel, "validateInputs"> = this._model;
    if (!model.validateInputs) {
      throw new NotImplementedException(
        "La méthode _validateInputs doit être implémenté ou le model doit implémenter la méthode validateInputs.",
      );
    }
    model.validateInputs((result) => {
      if (!result) {
        throw new InvalidOperationException(
          "model.ValidateInputs() retourne null au lieu d'une instance de ModelInputsValidationResult.",
        );
      }
      if (result.success) report(true);
      else result.showInvalidMsgBox(report);
    });
  }

  _validateInputsCallback(isValid: boolean): void {
    const callback = this.validationCallback;
    if (isValid) this.validationCallback = null;
    callback?.(isValid);
  }

  _onInitValidateInputsException(error: unknown): void {
    reportError(error, () => this._validateInputsCallback(false));
  }

  /** Acts as if the popup's one validating button had been pressed. */
  _onValidateUi(): void {
    if (!this.pressValidatingButton) {
      throw new InvalidOperationException("Le delegué de validation n'a pas été initialisé");
    }
    this.pressValidatingButton();
  }

  /** Refuses the inputs once the box is closed, unless the answer has a taker. Gives false, for a check to return. */
  _showValidationMessage(box: MessageBoxInfo): false;
  _showValidationMessage(message: string, title: string, onClosed?: () => void): false;
  _showValidationMessage(problem: MessageBoxInfo | string, title = "", onClosed?: () => void): false {
    const box =
      typeof problem === "string"
        ? new MessageBoxInfo(problem, title, MessageBoxButtons.Ok, MessageBoxIcon.Error)
        : problem;
    box.dialogResultCallback ??= () => (onClosed ? onClosed() : this._validateInputsCallback(false));
    showAndCallback(box);
    return false;
  }

  /** Whether the required fields are marked as soon as the page opens. */
  validateAndScrollToValidationError(): boolean {
    return false;
  }

  validateValidatorOnBlur(): boolean {
    return true;
  }

  getWidgetValidatorTemplate(): string {
    return `${ButtonInfo.getWarningIconHtml()} {0}`;
  }

  setStandardWidgetValidator(validateNow: boolean): void {
    const options = {
      validateOnBlur: this.validateValidatorOnBlur(),
      errorTemplate: this.getWidgetValidatorTemplate(),
    };
    const validators = this._form.map((form) => FormValidator.of(form, options));
    if (validateNow) validators.flatMap((validator) => validator.validate())[0]?.focus();
  }

  // Fields and buttons.

  setReadOnly(selector?: string | null): void {
    // A folding panel is no field: disabled, it would swallow the clicks on all that it holds.
    const fields = "input, textarea, select, [data-role]:not([data-role^=kelm]), a.readonlyable";
    disableFields(selector ?? fields, this._page);
  }

  /** Clears the field until `_enableField` gives it its entry back. */
  _disableField(element: HtmlElement): void {
    const field = fieldOf(element);
    if (!this.clearedValues.has(field)) this.clearedValues.set(field, field.value);
    field.value = "";
    field.disabled = true;
  }

  _enableField(element: HtmlElement): void {
    const field = fieldOf(element);
    field.disabled = false;
    field.value = this.clearedValues.get(field) ?? field.value;
    this.clearedValues.delete(field);
  }

  /** Only this first focus selects what the field holds. */
  _initFocus(selector: string): void {
    for (const field of this.findInForms(selector).map(fieldOf)) {
      field.addEventListener("focus", () => field.select?.(), { once: true });
      field.focus();
    }
  }

  _setDatePickerLimit(picker: DateBounds, limit: DateBounds): void {
    limitDates(picker, limit);
  }

  setCustomTitle(text: string): void {
    const title = query("#ListPageTitle", this._page) ?? query("#ListPageTitle");
    if (title) title.textContent = text;
  }

  /** Puts a button before the popup's own. */
  addGlobalButton(info: ButtonInfo, onClick: (event: PageEvent) => void): HtmlElement {
    const button = createButton(info, onClick);
    this.findButtonBar()?.prepend(button);
    return button;
  }

  getButtonFromPopupButtons(): HtmlElement[] {
    return [...(this.findButtonBar()?.children ?? [])];
  }

  private findButtonBar(): HtmlElement | null {
    return this._form[0]?.closest("section")?.querySelector(".popupButtons") ?? null;
  }

  private findInForms(selector: string): HtmlElement[] {
    return this._form.flatMap((form) => queryAll(selector, form));
  }
}

function notInitialized(property: string): never {
  throw new InvalidOperationException(`La propriété ${property} n'a pas été initialisée.`);
}
