/*
 * Opens the professional's form for tests that have no browser. openForm stubs the globals
 * `document` and `kelm`, opens a popup on the record's edition model and only then creates and
 * initialises the controller, which finds its surroundings there. Elements and widgets are made on
 * first request and kept by selector, so a test reads back what the controller did by asking for
 * the same selector. The request for the professionals is answered last, once init has sent it.
 * The sample records build on each other by spreading, so a field added to newTitular reaches the
 * stored ones too.
 */
import { vi } from "vitest";
import { eExecutePracticeMode } from "../../codes/people/substitutes/eExecutePracticeMode.js";
import { TsRuntimeMode } from "../../foundation/environment/TsRuntimeMode.js";
import { last } from "../../foundation/lists/elements.js";
import type { Hp } from "../../records/people/professionals/Hp.js";
import { PopupDouble } from "../../records/settings/PopupDouble.fixture.js";
import { newPractice } from "../../records/settings/settings.fixture.js";
import { EditionModelFactory } from "../../services/edition/VqaEditionModelFactory.js";
import { PopupSavePageContext } from "../../services/popups/PopupSavePageContext.js";
import type { KelmConfigCls } from "../../shell/config/KelmConfigCls.js";
import { EditHpPageController } from "./EditHpPageController.js";
import type { HpPageComponents } from "./HpPageComponents.js";

/** A record as the server sends it. */
export type HpData = { [Name in keyof Hp]?: unknown };

/** Marie Dupont, who has what every record needs. */
export const newTitular: HpData = {
  LastName: "Dupont",
  FirstName: "Marie",
  AgendaColor: "#6eb138",
  ExecutePracticeMode: eExecutePracticeMode.Titulaire,
};

/**
 * The Id and the time stamp set a saved record apart from newTitular.
 */
export const stored: HpData = { ...newTitular, Id: "hp-1", TimeStampDatas: "v1" };

/** The link to holder A, with two periods. */
export const linkToA = { Id: "link-a", HolderHpId: "A", Replacements: [{ Id: "r1" }, { Id: "r2" }] };

/**
 * Spreading is shallow: this record and substituteWithCps hold the very same linkToA object.
 */
export const storedSubstitute: HpData = {
  ...stored,
  ExecutePracticeMode: eExecutePracticeMode.Substitute,
  HpExecutePhysicals: [linkToA],
};

/**
 * The mode has to follow the spread, or the Substitute mode of storedSubstitute would win.
 */
export const substituteWithCps: HpData = {
  ...storedSubstitute,
  ExecutePracticeMode: eExecutePracticeMode.SubstituteWithCPS,
  NationalIdentificationType: 8,
  NationalIdentificationNumber: "10001234565",
  Email: "marie@example.org",
};

function anElement() {
  // `classList.toggle` writes to this set, which a test reads as `classes`.
  const classes = new Set<string>();
  const element = {
    classes,
    hidden: false,
    disabled: false,
    textContent: "",
    click: () => {},
    classList: { toggle: (name: string, isSet: boolean) => (isSet ? classes.add(name) : classes.delete(name)) },
    // Whatever the event's name, its handler becomes `click`, so a test runs it with
    // `element.click()`. A second registration replaces the first.
    addEventListener: (_name: string, click: () => void): unknown => Object.assign(element, { click }),
  };
  return element;
}

/** What the page knows of a widget: the arguments that it was built with, and what it was told since. */
function aWidget() {
  // `given` looks up `args` when it is called, so it sees the arguments that openForm assigns
  // after the widget was made.
  const widget = {
    args: [] as unknown[],
    /** The last argument: the options, or the callback of a combo. */
    given: <T>(): T => widget.args.at(-1) as T,
    isEnabled: true,
    enable: (isEnabled: boolean): unknown => Object.assign(widget, { isEnabled }),
    reload: vi.fn(),
    clearText: vi.fn(),
    slide: vi.fn(),
  };
  return widget;
}

/**
 * Gives one object per selector: asking twice for "#a" runs `make` once and returns the same
 * object, with the state it has gathered.
 */
function onDemand<T>(make: () => T): (selector: string) => T {
  const known = new Map<string, T>();
  // `Map.set` returns the map, so the new object can be fetched in the same expression.
  return (selector) => known.get(selector) ?? (known.set(selector, make()).get(selector) as T);
}

interface FormOptions {
  config?: Partial<KelmConfigCls>;
  usedColors?: string[];
  userNumber?: string;
  /** The practice's professionals; null leaves their request unanswered. */
  hps?: HpData[] | null;
}

/** The elements of the engine's own widgets need a real page, which `test/browser` has. */
const ownWidgets = /^#(tb|kindType|identification|invoicingNumber)|-help-bt$/;

/** Opens the form of a record in the web version of the nurses' software. */
export function openForm(record: HpData, { config, usedColors = [], userNumber, hps = [] }: FormOptions = {}) {
  const practice = newPractice();
  // The caller's config comes last and can override the runtime mode.
  Object.assign(practice.config, { tsRuntimeMode: TsRuntimeMode.FullHtml }, config);
  const element = onDemand(anElement);
  const widget = onDemand(aWidget);
  const page = {
    // Ids and selectors that begin with ".cps" find one element, the others none. So "#email"
    // gives a list of one, while "#tbEmail", "#photo-help-bt" and "div" give an empty list.
    querySelectorAll: (it: string) => (/^(#|\.cps)/.test(it) && !ownWidgets.test(it) ? [element(it)] : []),
  };
  vi.stubGlobal("document", { ...page, dispatchEvent: () => {} });
  // Building a widget again for a selector replaces its arguments but keeps the object, with its
  // spies and its enabled state.
  const components = pageComponents((selector, ...args) => Object.assign(widget(selector), { args }));
  vi.stubGlobal("kelm", { hp: components });

  const popups = PopupDouble.install();
  const model = EditionModelFactory.buildEditionModel("Hp", record);
  // The controller's constructor receives neither the model nor the page, so the popup that holds
  // both must be open before it runs.
  popups.openPopup(Object.assign(new PopupSavePageContext(), { model, page }));
  const controller = new EditHpPageController(usedColors, userNumber);
  controller.init();
  const sentTo = (url: string) => practice.server.sent.filter((request) => request.url === url);
  // An empty list is still an answer, since an empty array is truthy.
  if (hps) last(sentTo("Hp/GetAllHp")).reply({ Data: hps });

  const form = controller._model;
  /** "valid", the title of the failure's box or "refused"; the list is empty until the validation has ended. */
  const validate = () => {
    // The array is returned before the outcome may be known and is filled in place, so a test
    // keeps it and looks again later.
    const outcomes: string[] = [];
    form.validateInputs(({ success, invalidMsgBoxInfo: box }) =>
      outcomes.push(success ? "valid" : (box?.title ?? "refused")),
    );
    return outcomes;
  };
  const titles = () => practice.alerts().map(({ title }) => title);
  return {
    ...practice,
    controller,
    form,
    hp: form.model,
    popups,
    element,
    widget,
    components,
    sentTo,
    validate,
    titles,
  };
}

function pageComponents(build: (selector: string, ...args: unknown[]) => ReturnType<typeof aWidget>) {
  // The create functions share one builder, which takes the selector as the widget's key and the
  // rest as `args`.
  return {
    createLocalityCombo: build,
    createSpecialityCombo: build,
    createRegionCodeCombo: build,
    createZikCombo: build,
    createZidCombo: build,
    createConventionalCodeCombo: build,
    createColorPalette: build,
    ReplacementManager: { open: vi.fn<HpPageComponents["ReplacementManager"]["open"]>() },
    SwitchListModel: class {
      constructor(
        readonly available: Hp[],
        readonly attached: Hp[],
      ) {}
    },
    ScanSignaturePageModel: class {
      modelReturned = ["c2lnbmVk"];
      /**
       * Replaced through setOnScannedHandler. Calling it afterwards plays the end of a scan, with
       * `modelReturned` as the result.
       */
      onScanned = () => {};
      constructor(readonly hpId: string | null) {}
      getSelectDocumentSourceControllerName = () => "Signature";
      setOnScannedHandler(onScanned: () => void): void {
        this.onScanned = onScanned;
      }
    },
    mssHelpUrl: "https://support.example/mss",
  } satisfies HpPageComponents;
}
