/*
 * Checks the scanned documents from three sides: what an FSE reports about its papers, how the
 * scanning pages follow one another, and how a document is put on screen. The scanning tests set a
 * speciality, install a double for the popups and a page model under the kelm global, then finish
 * or cancel the pages by hand. The display tests replace the browser's document with one that
 * records the elements it creates.
 */
import { describe, expect, test, vi } from "vitest";
import { eDocFormat } from "../../codes/transmission/eDocFormat.js";
import { eDocumentNature } from "../../codes/transmission/eDocumentNature.js";
import { eDocumentNatureConsistency as State } from "../../codes/transmission/eDocumentNatureConsistency.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { PopupDouble } from "../settings/PopupDouble.fixture.js";
import { newPractice } from "../settings/settings.fixture.js";
import { FseDocumentState } from "./FseDocumentState.js";
import { Ged } from "./Ged.js";
import { GedManager } from "./GedManager.js";

describe("the documents of an FSE", () => {
  // The three answers are, in order, whether the sheet exists, whether it can be scanned and
  // whether it can be printed. An existing paper can be scanned but not printed, because
  // canSendPaperFsnc excludes that state.
  test.each([
    [State.ExistingPaper, "qfx qfx-doc_imprimante svg-ged-consistency", [true, true, false]],
    [State.Missing, "qfx qfx-doc_absent svg-ged-consistency", [false, true, true]],
    [State.ToValidate, "", [true, false, false]],
    [State.VacciGrippe, "", [false, false, false]],
    [null, "", [false, false, false]],
  ])("a care sheet in state %s", (FSNCConsistency, icon, answers) => {
    const state = buildWithProperties({ FSNCConsistency }, FseDocumentState);
    expect(state.getFSNCConsistencyIcon()).toBe(icon);
    expect([state.fsncExists(), state.canScanFsnc(), state.canPrintForScor()]).toEqual(answers);
  });

  const holder = { Id: "1", HolderHpId: "H", PhysicalHpId: "H" };
  const substitute = { Id: "2", HolderHpId: "H", PhysicalHp: { Id: "S", Initials: "SB" }, PhysicalHpId: "S" };

  // Acts without a pair are skipped, and pairs count once for each Id: substitute, null,
  // substitute leaves one person and gives "SB", while holder and substitute leave two and give
  // "XX".
  test.each([
    [[null], ""],
    [[holder, holder], ""],
    [[substitute, null, substitute], "SB"],
    [[holder, substitute], "XX"],
  ])("the substitute's initials, case %#", (pairs, initials) => {
    const Fse = { Invoice: { InvoiceItems: pairs.map((HpExecute) => ({ HpExecute })) } };
    expect(buildWithProperties({ Fse }, FseDocumentState).getSubstituteInitials()).toBe(initials);
  });
});

describe("scanning a prescription", () => {
  /** Serves as the model of both pages. */
  class PageModel {
    /**
     * Differs from the ORDN that the direct path passes, so the expected nature shows that the
     * choice made on the first page was carried over.
     */
    docNature = eDocumentNature.DSIP;
    modelReturned: unknown[];
    finish = () => {};

    /**
     * Keeping the constructor's arguments as the returned value lets a test read from the callback
     * what the scanning page was built with.
     */
    constructor(...values: unknown[]) {
      this.modelReturned = values;
    }

    getSelectDocumentSourceControllerName = () => "Prescription";
    setOnScannedHandler = (handler: () => void) => Object.assign(this, { finish: handler });
    /**
     * Field initializers run in order, so this line has to stay below the one that it copies.
     */
    setOnDocTypeSelectedHandler = this.setOnScannedHandler;
  }

  test.each([
    [24, ["Ged/SelectDocType", "Ged/Scan?controllerName=Prescription"], eDocumentNature.DSIP],
    [26, ["Ged/Scan?controllerName=Prescription"], eDocumentNature.ORDN],
  ])("speciality %i goes through %j", (specialityCode, pages, nature) => {
    newPractice().config.specialityCode = specialityCode;
    const popups = PopupDouble.install();
    vi.stubGlobal("kelm", { ged: { PrescriptionScanPageModel: PageModel, SelectDocTypeModel: PageModel } });
    const done = vi.fn();
    const date = new Date(2024, 2, 11);
    GedManager.build().scanForPrescription("patient", "prescription", done, date);
    for (const url of pages) {
      // Read anew in each round, since finishing the first page opens the next one on top of it.
      const page = popups.getCurrentContext();
      expect(page?.url).toBe(url);
      if (page?.model instanceof PageModel) page.model.finish();
    }
    // One call with one argument, the list of constructor arguments. Their order is that of
    // PrescriptionScanPageModel, where the prescription comes before the patient.
    expect(done.mock.calls).toEqual([[["prescription", nature, "patient", date]]]);
    // Finishing a scan closes just the top page, so the page that asked for the kind is still
    // open: two pages leave one, and one leaves none.
    expect(popups.contexts).toHaveLength(pages.length - 1);
  });

  test("a page that reports again, or once it was left, closes no other", () => {
    newPractice().config.specialityCode = 26;
    const popups = PopupDouble.install();
    vi.stubGlobal("kelm", { ged: { PrescriptionScanPageModel: PageModel } });
    const done = vi.fn();
    const openPage = () => {
      GedManager.build().scanForPrescription("patient", "prescription", done);
      return popups.getCurrentContext();
    };
    // Three pages are opened. The second reports twice, and only its first report closes it and
    // calls back; the third reports after it was cancelled, which does nothing. The first
    // therefore stays open, with one callback in total.
    const beneath = openPage();
    const { model } = openPage() as { model: PageModel };
    model.finish();
    model.finish();
    const left = openPage() as { model: PageModel };
    popups.cancel();
    left.model.finish();
    expect([popups.contexts, done.mock.calls.length]).toEqual([[beneath], 1]);
  });

  test("other specialities can't", () => {
    newPractice().config.specialityCode = 28;
    expect(() => GedManager.build()).toThrow("kelm.enums.eLogicielType");
  });
});

describe("showing a document", () => {
  // The quote and the bracket would end an attribute and its tag if the source were ever pasted
  // into HTML text.
  const hostile = '"><script>alert(1)</script>';

  test.each([
    [() => Ged.showInPopupFromBase64(hostile, 90), "img", { src: hostile, style: "transform: rotate(90deg)" }],
    [() => Ged.showInPopupPdfFromBase64(hostile), "embed", { src: hostile }],
    [() => Ged.showInPopup("D", eDocFormat.Tiff), "img", { src: "Ged/DownloadFile?_gedId=D" }],
  ])("its source is an attribute and never markup, case %#", (show, tag, attributes) => {
    const elements: object[] = [];
    const showModal = vi.fn();
    const createElement = (tag: string) => {
      const attributes: Record<string, string> = {};
      const setAttribute = (name: string, value: string) => Object.assign(attributes, { [name]: value });
      const element = { tag, attributes, setAttribute, showModal, appendChild() {}, addEventListener() {} };
      elements.push(element);
      return element;
    };
    // The body is created before show runs, so the last element in the list is one that the
    // display itself made.
    vi.stubGlobal("document", { createElement, body: createElement("body") });
    show();
    expect(elements.at(-1)).toMatchObject({ tag, attributes });
    // The recorded elements have no innerHTML of their own, so the name appears in one only if
    // some code assigned it.
    expect(elements.filter((element) => "innerHTML" in element)).toEqual([]);
    expect(showModal).toHaveBeenCalledOnce();
  });

  test("its preview's address carries the time", () => {
    // Date.now() counts milliseconds, which takes 13 digits from 2001 until 2286.
    expect(Object.assign(new Ged(), { Id: "D" }).uiGalleryUrl(true)).toMatch(
      /^Ged\/DownloadFile\?_gedId=D&_miniature=true&_ts=\d{13}$/,
    );
  });
});
