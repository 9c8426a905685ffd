import { AmoSupportedCareType } from "../../codes/amo/AmoSupportedCareType.js";
import { RiskType } from "../../codes/amo/RiskType.js";
import { InvoiceStep } from "../../codes/prescriptions/InvoiceStep.js";
import { InvoiceStepModeHelper } from "../../codes/prescriptions/InvoiceStepMode.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { last } from "../../foundation/lists/elements.js";
import { ButtonInfo } from "../../foundation/messages/ButtonInfo.js";
import { setPropertyValue } from "../../foundation/model/Observable.js";
import { required } from "../../foundation/objects/required.js";
import { emptySection, query, queryAll } from "../../platform/elements.js";
import { endClick } from "../../platform/endClick.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import * as PageRoles from "../../services/widgets/pageRoles.js";
import { globals } from "../../shared.js";
import { createPopupContext } from "../../wizard/routing/stepRoutes.js";
import type { InvoiceStepJumperUiManager } from "../../wizard/stack/InvoiceStepJumperUiManager.js";
import type { InvoiceStepJumper } from "../../wizard/steps/jumpers/InvoiceStepJumper.js";
import { ISPageController } from "../../wizard/steps/tabs/ISPageController.js";
import { NavigationMove } from "../../wizard/steps/tabs/NavigationMove.js";
import { PageContext } from "./PageContext.js";
import { StepTabs } from "./StepTabs.js";
import { TabWalk } from "./TabWalk.js";
import { buildTabController } from "./tabControllers.js";

const { AllAld, AnyAld, Particular, Prevention } = AmoSupportedCareType;

/** An exemption comes first: as "some acts", it would be erased when the care type's tab is passed again. */
const staysBesideAldAct = isOneOf(AllAld, AnyAld, Particular, Prevention);

/** The web page whose tabs are the steps of a prescription. */
export class PrescriptionEditingPageController extends ISPageController {
  readonly NEXT_BUTTON_TEXT = "Suivant >";
  readonly INVOICE_BUTTON_TEXT = "Facturer >";
  readonly pageContexts = new Map<InvoiceStep, PageContext>();
  currentContext: PageContext | null = null;
  readonly nextButton = this.newButton(this.NEXT_BUTTON_TEXT, (page) => {
    // The next tab has the same button, and answers that the user hasn't seen yet.
    endClick();
    page.goNext(NavigationMove.next);
  });
  readonly previousButton = this.newButton(" < Précédent", (page) =>
    page.goPrevious(NavigationMove.previous, this.wizard),
  );
  /** There are none before the page is loaded. */
  private tabs: StepTabs | null = null;
  private walk: TabWalk | null = null;

  constructor(readonly wizard: InvoiceStepJumperUiManager) {
    super();
    this._form = [];
  }

  /** The editor is built before its popup, and its tabs do the validating. */
  override _initValidateInputs(): void {}

  // What the wizard calls.

  showFirst(jumper: InvoiceStepJumper, nextButtonCallback: () => void, model: object): void {
    const mode = this.wizard._invoiceStepContext.invoiceStepMode;
    const popup = createPopupContext(jumper);
    this.updateCurrentContext(jumper, nextButtonCallback, model);
    this.previousButton.enabled = false;
    popup.addElement(this.previousButton);
    popup.addElement(this.nextButton);
    if (InvoiceStepModeHelper.isEditingMode(mode)) {
      popup.addElement(this.newButton("Enregistrer", (page) => page.save(this.wizard)));
    }
    const cancelText = InvoiceStepModeHelper.isConsultingMode(mode) ? "Fermer" : "Annuler";
    popup.addElement(this.newButton(cancelText, (page) => page.cancel(), false));
    this._model = model;
    Object.assign(popup, { model, jumper, controller: this });
    globals.ThePopupManager.openPopup(popup);
  }

  navigateNext(jumper: InvoiceStepJumper, nextButtonCallback: () => void, model: object): void {
    this.updateButtonsState(jumper.getStep());
    this.updateCurrentContext(jumper, nextButtonCallback, model);
    this.updateTabs();
    this.arrive();
  }

  navigatePrevious(): void {
    const step = last(this.wizard._jumpers).getStep();
    this.updateButtonsState(step);
    this.currentContext = this.pageContexts.get(step) ?? null;
    this.arrive();
  }

  onRouteFailed(): void {
    this.walk?.onMoveEnded();
  }

  // What the page calls.

  /** Without a model, a popup above the editor has closed. */
  override onBinded(model: object | null): void {
    if (!model) {
      this.bindCurrentTab();
      return;
    }
    const popup = last(this._getPopupManager().contexts);
    this._page = popup.page ?? emptySection;
    this.buildTabs();
    // The tabs have different models: a refresh must not bind the whole page to the first.
    popup.model = null;
    this.showCurrentTab();
    PageRoles.createDeclaredWidgets(this._page);
    PageRoles.init(this._page, model);
  }

  onTreatmentChanged(): void {
    const prescription = this.getPrescription();
    this.tabs?.updateAPTabState(prescription);
    this.updateButtonsState(InvoiceStep.EditTreatmentList);
    if (prescription.RiskType !== RiskType.Disease || staysBesideAldAct(prescription.amoSupportedCareType)) return;
    const cares = prescription.getNotDeletedTreatments().flatMap((it) => it.getNotDeletedTreatmentCares());
    if (cares.some(({ AldRelated }) => AldRelated)) setPropertyValue(prescription, "amoSupportedCareType", AnyAld);
  }

  // The tabs.

  private buildTabs(): void {
    const element = query("#tabstrip", this._page);
    if (!element) throw new InvalidOperationException("La page ne contient pas les onglets « #tabstrip ».");
    this.tabs = new StepTabs(element, (step) => this.walkTo(step));
    const first = this.wizard._invoiceStepContext.getFirstInvoiceStep();
    if (first > InvoiceStep.SelectSecureType) this.tabs.removeTab(InvoiceStep.SelectSecureType);
    if (!this.getPrescription().isNew()) this.tabs.removeTab(InvoiceStep.SelectPatient);
    this.updateTabs();
  }

  private updateTabs(): void {
    const prescription = this.getPrescription();
    this.tabs?.updateAtSmgTabs(prescription);
    this.tabs?.updateAPTabState(prescription);
    this.tabs?.updateTabForSecureType(prescription);
  }

  /** A step that is entered again keeps its tab's controller, and only brings a new model. */
  private updateCurrentContext(jumper: InvoiceStepJumper, nextButtonCallback: () => void, model: object): void {
    const page = this.pageContexts.get(jumper.getStep()) ?? new PageContext(model, nextButtonCallback, jumper);
    page.model = model;
    this.pageContexts.set(jumper.getStep(), page);
    this.currentContext = page;
  }

  private showCurrentTab(): void {
    if (!this.tabs) return;
    this.tabs.selectTab(this.getCurrentStep());
    this.bindCurrentTab();
  }

  bindCurrentTab(): void {
    const page = this.getCurrentPage();
    const isNew = !page.controller;
    page.controller ??= this.buildController(page.jumper);
    const { controller } = page;
    controller._model = page.model;
    controller.bindModelTo(controller._page);
    if (isNew) controller.initController();
    else controller.reload();
  }

  private buildController(jumper: InvoiceStepJumper) {
    const step = jumper.getStep();
    const controller = buildTabController(step, jumper, () => this.onTreatmentChanged());
    const pane = this.tabs?.getPane(step);
    if (!pane) {
      throw new InvalidOperationException(
        `Impossible de réaliser le Binding : l'onglet correspondant à l'étape ${step} n'a pas été trouvé.`,
      );
    }
    controller._page = pane;
    controller._form = queryAll("form", pane);
    return controller;
  }

  /** On the way to a clicked tab, the steps that the wizard reaches aren't shown. */
  private arrive(): void {
    if (this.walk) this.walk.onMoveEnded();
    else this.showCurrentTab();
  }

  private walkTo(landingStep: InvoiceStep): void {
    const { tabs } = this;
    if (!tabs || this.walk || landingStep === this.getCurrentStep() || !this.wizard.acceptsMoves()) return;
    // Without an agreement to fill in, what follows the treatments is the save.
    tabs.updateAPTabState(this.getPrescription());
    this.walk = new TabWalk(this, tabs, landingStep);
    this.walk.start(() => {
      this.walk = null;
      this.showCurrentTab();
    });
  }

  // The buttons.

  private newButton(text: string, act: (page: PageContext) => void, isImportant = true): ButtonInfo {
    return new ButtonInfo(text, () => act(this.getCurrentPage()), { isImportant });
  }

  /** Outside invoicing the last tab has no "Suivant": the user saves with "Enregistrer". */
  private updateButtonsState(step: InvoiceStep): void {
    const context = this.wizard._invoiceStepContext;
    const isInvoicing = InvoiceStepModeHelper.isInvoicing(context.invoiceStepMode);
    const isLast =
      step === InvoiceStep.EditTreatmentAgreement ||
      (step === InvoiceStep.EditTreatmentList && !this.getPrescription().isTreatmentAgreementRequired());
    this.previousButton.set("enabled", step !== context.getFirstInvoiceStep());
    this.nextButton.set("enabled", isInvoicing || !isLast);
    this.nextButton.set("text", isInvoicing && isLast ? this.INVOICE_BUTTON_TEXT : this.NEXT_BUTTON_TEXT);
  }

  getCurrentPage(): PageContext {
    return required(this, "currentContext");
  }

  /** Not always the wizard's top step: a route that fails may leave steps without a tab above it. */
  getCurrentStep(): InvoiceStep {
    return this.getCurrentPage().jumper.getStep();
  }

  private getPrescription(): Prescription {
    return this.wizard._invoiceStepContext.currentTreatment;
  }
}
