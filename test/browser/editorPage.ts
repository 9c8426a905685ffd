/*
 * Opens a browser page in which an invoicing wizard runs with minimal forms, and returns the means
 * to drive it. The markup holds one pane per step, with few fields. Two functions are sent into
 * the page: one provides the popup service, the other the controllers of three tabs. They must be
 * in place before the wizard starts, since it opens its pages through them. Clicks then go through
 * the real wizard, while requests and message boxes reach the simulated host.
 */
import { AmcSupportAction } from "../../src/codes/amc/AmcSupportAction.js";
import { EditingDiseaseSpecificity } from "../../src/codes/amo/EditingDiseaseSpecificity.js";
import { EditingRiskType } from "../../src/codes/amo/EditingRiskType.js";
import { ThirdPayingMode } from "../../src/codes/invoices/ThirdPayingMode.js";
import type { HtmlElement } from "../../src/platform/elements.js";
import type { AbsPopupPageContext } from "../../src/services/popups/AbsPopupPageContext.js";
import type { InvoiceStepInvoiceCreatingWizard } from "../../src/wizard/stack/InvoiceStepInvoiceCreatingWizard.js";
import type { SelectAmcSupportActionModel } from "../../src/wizard/steps/amc/SelectAmcSupportActionModel.js";
import type { PrescriptionJPCModelBase } from "../../src/wizard/steps/models/PrescriptionJPCModelBase.js";
import { openBrowserPage } from "../roads/BrowserPage.js";
import { Host } from "../roads/Host.js";
import type { Json } from "../roads/json.js";
import { prescriber } from "../roads/PracticeServer.js";
import { User } from "../roads/User.js";
import type { SourceFiles } from "./SourceFiles.js";
import type { HostPage } from "./useHostPage.js";

/**
 * These names belong to the browser page. A function given to page.evaluate travels as source
 * text: it can use them and its own argument, but not this module's constants or imports.
 */
declare const daxoModules: SourceFiles;
declare const document: { body: HtmlElement; createElement(name: string): HtmlElement };
declare const wizard: InvoiceStepInvoiceCreatingWizard;

/**
 * The binding's type comes from the value's constructor: false gives value="false" with type
 * Boolean, an enum number gives type Number. Without it the model's value and the attribute's text
 * couldn't be told apart by type.
 */
const radio = (id: string, path: string, value: number | boolean) =>
  `<input id="${id}" type="radio" value="${value}" data-bind="radio: ${path}, type: ${value.constructor.name}">`;

/** The fields of each tab. */
const forms: Record<number, string> = {
  10: `<div data-bind="html: uiGetPatientDescriptionHtml()"></div><input type="button" id="btSelectPatientFromList">`,
  20: "",
  40: `<input id="date" type="date" data-bind="value: prescription.PrescriptionDate"><input type="button" id="prescriber">
    ${radio("series", "prescription.IsolatedCare", false)}`,
  42: "",
  51:
    radio("noMutual", "amcSupportAction", AmcSupportAction.IgnoreAmcSupport) +
    radio("fileMutual", "amcSupportAction", AmcSupportAction.SelectPatientFileAmc) +
    radio("typedMutual", "amcSupportAction", AmcSupportAction.EditPrescriptionAmcSupport) +
    `<input id="member">`,
  85:
    radio("disease", "editingRiskType", EditingRiskType.Disease) +
    radio("plainDisease", "editingDiseaseSpecificity", EditingDiseaseSpecificity.Other),
  86: "",
  90: "",
  110: "",
  170: radio("bothInsurers", "thirdPayingMode", ThirdPayingMode.AmoAndAmc),
  250: `<input id="kilometres" type="checkbox"><input id="agreement" type="checkbox"><input type="button" id="addTreatment">`,
  300: "",
};

/**
 * Keys that are whole numbers are listed in ascending order, whatever their order in the source.
 * Tabs and panes therefore line up, from 10 to 300.
 */
const tabs = Object.keys(forms).map((step) => `<li data-invoicestep="${step}">${step}</li>`);
const panes = Object.entries(forms).map(([step, fields]) => `<div id="pane${step}"><form>${fields}</form></div>`);
const editorMarkup = `<div id="tabstrip"><ul>${tabs.join("")}</ul>${panes.join("")}</div>`;

/** What a web page brings: it shows the popups one at a time, with their buttons, and tells each when it is on top again. */
function installPopupService([editorMarkup, patients]: readonly [string, Json[]]): void {
  // `contexts` and `sections` are two stacks that move together: the last entry of each is the
  // popup on top. Opening pushes on both and closing pops both, so a change to one must be matched
  // in the other.
  const { engine, globals } = daxoModules.importFile("shared");
  const { contexts } = globals.ThePopupManager;
  const sections: HtmlElement[] = [];
  const append = (parent: HtmlElement, name: string) => parent.appendChild(document.createElement(name)) as HtmlElement;

  // Each button gets its own holder, so that it is bound to its own model and apart from the
  // popup's page. The markup has to exist before bindSection reads its bindings.
  function addButton(section: HtmlElement, model: object, onclick: () => void) {
    const holder = append(section, "span");
    holder.innerHTML = `<button data-bind="text: text, enabled: enabled"></button>`;
    daxoModules.importFile("services/widgets/DataBinding").bindSection(holder, model);
    Object.assign(holder.firstElementChild ?? {}, { onclick });
  }

  // Closes the top popup, then shows and binds again the one beneath, if there is one. onClosed
  // comes last, so whatever it does, such as opening another popup, starts from a settled stack.
  function popPage(onClosed?: () => void) {
    contexts.pop()?.unbind();
    sections.pop()?.remove();
    const [below, section] = [contexts.at(-1), sections.at(-1)];
    if (below && section) {
      section.hidden = false;
      below.bind(section, true);
      below.onBinded();
    }
    onClosed?.();
  }

  // Shows one of three contents: the tabs for a context with a controller, a button per patient
  // for one with onSelected, and otherwise the invoice total. Content and buttons are made first,
  // and the context is bound at the end.
  function openPopup(context: AbsPopupPageContext) {
    for (const below of sections) below.hidden = true;
    const section = append(document.body, "section");
    const page = append(section, "div");
    // Stacked with its page before the content is made, so the invoicing controller started below
    // runs with this context on top.
    contexts.push(Object.assign(context, { page }));
    sections.push(section);
    if (context.controller) page.innerHTML = editorMarkup;
    else if (context.onSelected) {
      for (const { Id, LastName } of patients) {
        addButton(section, { text: LastName, enabled: true }, () => {
          // The choice is reduced to the patient's Id. The popup closes only if the selection
          // reports that it is done, and the follow-up it may pass runs after the closing.
          context.model = { Id };
          context._onSelected((isDone, then) => isDone && popPage(then ?? undefined));
        });
      }
    } else {
      page.innerHTML = `<b id="total" data-bind="text: invoices[0].TotalAmount"></b>`;
      new engine.ISInvoicingPageController().initController();
    }
    for (const button of context.uiElementManager.byType(engine.UiElementType.ButtonInfo)) {
      // Receives the outcome of the validation: when it is false, the button's action isn't run.
      const press = (isValid: boolean) => isValid && button.callback?.();
      // A button that asks for validation waits for validateInputs to call press; the others act
      // at once. If the context has no validateInputs, a validating button does nothing.
      addButton(section, button, () =>
        button.validate ? context.validateInputs?.(context.model, page, null, press) : press(true),
      );
    }
    // Must follow the filling of the page, whose data-bind attributes are what gets bound.
    context.bind(page);
    context.onBinded();
  }

  // Replaces the two methods on the existing manager, so code that already holds the manager uses
  // them too.
  Object.assign(globals.ThePopupManager, { openPopup, popPage });
  globals.KelmConfig.isInHtml = true;
}

/**
 * The page's own controllers: a click chooses the prescriber, another adds two days of an act at home, and a field
 * changes the attestation in place.
 */
function installTabControllers([prescriber, act]: readonly [object, object]): void {
  // The parameters come from the test as plain data, without their classes, which is why
  // buildWithProperties is applied to them below.
  const { engine, globals } = daxoModules.importFile("shared");
  const { buildWithProperties } = daxoModules.importFile("foundation/model/Prototype");
  const find = (id: string) => document.body.querySelector(`#${id}`) as HtmlElement;

  class ISEditTrtPrescriptionHeaderPageController extends engine.ISPrescriptionPageController<PrescriptionJPCModelBase> {
    override init() {
      // Builds a new Prescriber at each click, so no instance is shared between two choices.
      const choose = () => this._model.prescription.setPrescriber(buildWithProperties(prescriber, engine.Prescriber));
      find("prescriber").addEventListener("click", choose);
    }
  }

  class SelectPrescriptionAmcSupportActionPageController extends engine.ISPrescriptionPageController<SelectAmcSupportActionModel> {
    override init() {
      const field = find("member");
      // Writes straight into the attestation that the model returns, without a save or a
      // notification of its own.
      field.addEventListener("change", () => {
        this._model.getPrescriptionAmcSupport().MembershipNumber = String(field.value);
      });
    }
  }

  class ISEditTreatmentListPageController extends engine.ISPrescriptionPageController {
    /**
     * Unlike the two other controllers, this one attaches its listener in the constructor, where
     * it receives the callback to run after a treatment is saved.
     */
    constructor(jumper: never, onTreatmentChanged: () => void) {
      super(jumper);
      find("addTreatment").addEventListener("click", () => {
        const context = wizard._invoiceStepContext;
        // Passing null asks for a model without an existing treatment; the fields are then filled
        // in below.
        const model = context.buildTreatmentEditingModel(null, engine.PageControllerMode.Unknown);
        // Months count from 0, so these are 1 and 2 March 2021, both included: the CareDuration of
        // 2 must agree with them.
        const [CareBeginDate, CareEndDate] = [new Date(2021, 2, 1), new Date(2021, 2, 2)];
        // The two boxes are read at the moment of the click, so a test ticks them before adding
        // the treatment.
        const CareLocation = engine.CareLocationType[find("kilometres").checked ? "IKsansIF" : "Domicile"];
        Object.assign(model.treatment, { CareBeginDate, CareEndDate, CareDuration: 2, CareLocation });
        const care = Object.assign(model.buildNewManyTreatmentCare(), { Hour: new Date(2021, 2, 1, 8) });
        const ngap = buildWithProperties(act, engine.Ngap);
        // Set before setNgap gives the act to the care, so that the care receives rules that
        // already say whether an agreement is required.
        for (const rule of ngap.NgapRules) rule.AgreementRequired = find("agreement").checked === true;
        care.setNgap(ngap, CareBeginDate);
        model.treatment.TreatmentCares.push(care);
        // onTreatmentChanged runs from the save's callback, hence not before the treatment has
        // been saved.
        context.saveTreatment(engine.PageControllerMode.Unknown, () => onTreatmentChanged());
      });
    }
  }
  // The shorthand makes each class name its key: renaming a class would also change the name under
  // which it is registered.
  const jumpers = {
    ISEditTrtPrescriptionHeaderPageController,
    SelectPrescriptionAmcSupportActionPageController,
    ISEditTreatmentListPageController,
  };
  globals.kelm = { jumpers: jumpers as never };
}

/** A web page in which an invoicing has just started, for the patients DURAND and PETIT. Boxes and requests go to the host. */
export async function openEditorPage(hostPage: HostPage) {
  // The order matters: the user signs in, the patients are saved, the page gets its services, and
  // the wizard starts last.
  const { page } = hostPage;
  const host = await Host.open(await openBrowserPage(hostPage));
  const user = new User(host);
  await user.signIn();
  // Admits a patient, then saves it again under the given name. The record returned by that second
  // save is the one listed in the patient popup.
  const admit = async (LastName: string) => host.server.savePatient({ ...(await user.admit()), LastName });
  const patients = [await admit("DURAND"), await admit("PETIT")];

  // `patients` is copied into the page at this point; patients saved later won't appear among the
  // buttons.
  await page.evaluate(installPopupService, [editorMarkup, patients] as const);
  await page.evaluate(installTabControllers, [prescriber, host.server.ngap("IM")] as const);
  // The wizard is put on the global object so that later calls can query it. `outcome` stays unset
  // until the invoicing ends and reports its success.
  await host.run(`{
    const { engine } = daxoModules.importFile("shared");
    globalThis.wizard = new engine.InvoiceStepInvoiceCreatingWizard();
    wizard.startFacturation((success) => (globalThis.outcome = success));
  }`);

  // Clicks the selectors one after the other. Popups beneath the top one stay in the document but
  // hidden, so the filter on visibility keeps their buttons from matching as well.
  async function click(...selectors: string[]) {
    for (const selector of selectors) {
      await page.locator(selector).filter({ visible: true }).click();
      await host.run("");
    }
  }
  return {
    host,
    user,
    patients,
    click,
    // has-text finds the text anywhere in the label and ignores case, so it should be specific
    // enough to match a single visible button.
    press: (text: string) => click(`button:has-text("${text}")`),
    // Takes the step's number, such as 40, not the position of the tab.
    clickTab: (step: number) => click(`[data-invoicestep="${step}"]`),
    /** The tab on show, the wizard's step, whether the wait popup is open, and the boxes that wait for an answer. */
    state: async () => ({
      tab: Number(await page.getAttribute("li.active", "data-invoicestep")),
      step: await page.evaluate(() => wizard.peekJumper()?.getStep()),
      isWaiting: await host.read("TheWaitPopupManager.isOpen()"),
      boxes: host.screens.map(({ subject }) => subject),
    }),
  };
}
