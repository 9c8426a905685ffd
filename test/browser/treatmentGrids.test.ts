/*
 * Checks the grids in which the acts and assessments of a treatment are entered, with real mouse
 * and keyboard events in a browser. `openTreatment` builds the page, a treatment and its model,
 * and puts what the tests need on the page's global scope: the model, both grid managers, `choose`
 * and `replies`. A test enters data through `cell`, `enter` and `chooseAct`, then reads the model
 * with `cares` or the page with `textsOf`. Many tests depend on the timing of clicks and keys, so
 * the order of their low-level events matters.
 */
import { beforeEach, expect, test } from "vitest";
import type { BdkGridManager } from "../../src/pages/treatmentGrids/grids/BdkGridManager.js";
import type { TreatmentCareGridManager } from "../../src/pages/treatmentGrids/grids/TreatmentCareGridManager.js";
import type { HtmlElement } from "../../src/platform/elements.js";
import type { ManyTreatmentCareJPCModel } from "../../src/wizard/steps/cares/ManyTreatmentCareJPCModel.js";
import type { TreatmentJPCModel } from "../../src/wizard/steps/treatment/TreatmentJPCModel.js";
import type { SourceFiles } from "./SourceFiles.js";
import { startEngine, useHostPage } from "./useHostPage.js";

declare const daxoModules: SourceFiles;
declare const document: { body: HtmlElement };
/** What the page keeps between two steps of a test. */
declare const model: TreatmentJPCModel;
declare const acts: TreatmentCareGridManager;
declare const assessments: BdkGridManager;
/** Chooses an act in the list that was opened last. */
declare const choose: (name: string) => void;
/** The requests that wait for their reply, by their path. */
declare const replies: Record<string, (data: object) => void>;

const host = useHostPage();
const [nurse, physiotherapist] = [24, 26];

// Starts the engine afresh for a test; `openTreatment` has to follow, because the globals declared
// above don't exist before it.
beforeEach(() => startEngine(host.page));

/** A treatment from 5 to 14 March 2024 on a page with both grids. Its acts come from the server last line first. */
const openTreatment = (specialityCode: number, actNames: string[], isHn = false) =>
  host.page.evaluate(
    ([specialityCode, actNames, isHn]) => {
      const { engine, globals } = daxoModules.importFile("shared");
      const { toObservable } = daxoModules.importFile("foundation/model/Observable");
      const buttons = [
        "addActe",
        "editActe",
        "removeActe",
        "upActe",
        "downActe",
        "rythmeBt",
        "removeSelectedDateButton",
      ];
      // The style gives the icon buttons a text and so a size, without which Playwright takes them
      // for invisible and doesn't click. The cells have no spacing, on which the expected width of
      // 915 relies.
      document.body.innerHTML = `<style>#addInlineButton::after, .qfx::after { content: "+" } table { border-spacing: 0 }</style>
        <div id="proposedHours"><a class="set-hour">18:30</a></div><div style="height: 60px"></div>
        <div id="gridActes"></div><div id="gridBDK"></div>
        ${buttons.map((id) => `<button id="${id}">${id}</button>`).join("")}
        <div id="rythmeDiv"><input id="intervalDayCount" value="2"><input type="checkbox" class="intervalWeekDays">
        <div id="rythme-datetoadd"></div><div id="rythmeDates"></div></div>`;
      globals.KelmConfig.specialityCode = specialityCode;

      // The codes decide what a cell offers: AMS has two to choose from, the others one.
      const codes = { INJ: "AMI", BSA: "BSA", BSB: "BSB", HN: "HN", AMS: "AMS;AMK", BDK: "AMK" };
      const ngaps = Object.entries(codes).map(([NgapName, AllowanceCodeList]) => {
        const rule = {
          AllowanceCodeList,
          Quantity: 1,
          Coefficient: 1.5,
          Designation: `<${NgapName}>`,
          ActivationState: engine.NgapState.Activated,
        };
        const NgapRules = [Object.assign(new engine.NgapRule(), rule)];
        return Object.assign(new engine.Ngap(), { Id: NgapName, NgapName, NgapRules });
      });
      const act = (name: string) => ngaps.find(({ Id }) => Id === name) ?? null;
      // Months count from zero, so 2 is March: ten days, the first and last included.
      const treatment = Object.assign(new engine.Treatment(), {
        CareBeginDate: new Date(2024, 2, 5),
        CareEndDate: new Date(2024, 2, 14),
        CareOnPublicHoliday: true,
      });
      for (const [index, name] of actNames.entries()) {
        const care = Object.assign(new engine.ManyTreatmentCare(), { LineNumber: index + 1 });
        care.setNgap(act(name), treatment.CareBeginDate);
        treatment.TreatmentCares.unshift(care);
      }
      // Shares the cares out between `actes` and `bdks`; one that is pushed to `TreatmentCares`
      // later needs another call.
      treatment.splitCares();
      const prescription = new engine.Prescription();
      prescription.SecureType = isHn ? engine.SecureType.HorsNomenclature : engine.SecureType.Paper;
      const context = new engine.InvoiceStepContext();
      const allowances = ["AMS", "AMK"].map((AllowanceCode) =>
        Object.assign(new engine.Allowance(), { AllowanceCode }),
      );
      context.treatmentEditingContext = Object.assign(new engine.TreatmentEditingContext(), { allowances });
      const model = new engine.TreatmentJPCModel(context, prescription, toObservable(treatment), 0);
      // Answers at once and with the same objects, so a test that changes a rule of these acts
      // changes what the grid offers.
      model.getNgaps = (_date, callback) => callback(ngaps);

      const replies: Record<string, unknown> = {};
      const call = ({ url }: { url: string }, onSuccess: (...reply: unknown[]) => void) => {
        // Nothing is answered here. The callback is kept under the path of its request until the
        // test replies, so the state in between can be observed.
        replies[url] = (data: object) => onSuccess(data, null, { status: 200, getResponseHeader: () => null });
      };
      Object.assign(globals.KelmTools.Ajax, { call });
      // Just the fifth argument matters, the function that takes the chosen act. `choose` is
      // replaced when another list is built; a name without an act gives null.
      const buildNgapCmb = (...[, , , , onChosen]: [...unknown[], (ngap: unknown) => void]) =>
        Object.assign(globalThis, { choose: (name: string) => (onChosen as (ngap: unknown) => void)(act(name)) });
      const kelm = { ui: { Helper: { buildNgapCmb, buildTypeBDK() {}, buildPraticableAllowanceCodeCmb() {} } } };
      const [acts, assessments] = [new engine.TreatmentCareGridManager(), new engine.BdkGridManager()];
      Object.assign(globalThis, { model, acts, assessments, replies, kelm });
      acts.buildGrid(model, document.body);
      if (engine.eSpecialityCodeHelper.isKine()) assessments.buildGrid(model, document.body);
      new engine.RepetitionManager().buildRepetitionPart(document.body, model, true);
    },
    [specialityCode, actNames, isHn] as const,
  );

/**
 * `allTextContents` doesn't wait, so whoever expects new rows has to wait for them first.
 */
const textsOf = async (selector: string) =>
  (await host.page.locator(selector).allTextContents()).map((text) => text.trim());
const titles = (grid = "#gridActes") => textsOf(`${grid} th:visible`);

/**
 * Finds the cell by the title of its column, counted among the visible ones on both sides since
 * hidden columns would shift the index. The title has to be visible at the call. The result is a
 * locator by position: after a row has moved or columns have changed, it points to whatever is
 * there by then.
 */
async function cell(row: number, title: string, grid = "#gridActes") {
  const column = (await titles(grid)).indexOf(title);
  return host.page.locator(`${grid} tbody tr`).nth(row).locator("td:visible").nth(column);
}

/**
 * Opens the editor by a click, sets its text at once and closes it by Enter. What it returns is
 * the text as the grid shows it, so 930 comes back as 09:30.
 */
async function enter(row: number, title: string, text: string, grid = "#gridActes") {
  const edited = await cell(row, title, grid);
  await edited.click();
  await edited.locator("input").fill(text);
  await host.page.keyboard.press("Enter");
  return edited.textContent();
}

/**
 * The click has to come first: opening the cell builds the list, and that is what sets `choose`.
 */
async function chooseAct(row: number, name: string) {
  await (await cell(row, "Acte")).click();
  await host.page.evaluate((chosen) => choose(chosen), name);
  await host.page.keyboard.press("Enter");
}

/**
 * Reads the named fields in the order of `TreatmentCares`, which also shows whether the grid has
 * put the acts in order.
 */
const cares = (...fields: string[]) =>
  host.page.evaluate(
    (names) => model.treatment.TreatmentCares.map((care) => names.map((name) => Reflect.get(care, name))),
    fields,
  );

test("a nurse enters hours, amounts and increases, adds an act and moves it", async () => {
  const { page } = host;
  await openTreatment(nurse, ["INJ", "AMS"]);
  const ownTitles = ["N°", "Heure", "Acte", "Nuit", "Règle", "Cotation", "DAP", "Qualificatif", "Dépassement"];
  expect((await titles()).slice(0, 9)).toEqual(ownTitles);
  expect(await textsOf(".cotation-selector")).toEqual(["AMI1,5", "AMS1,5"]);
  expect((await page.locator("#gridActes table").first().boundingBox())?.width).toBe(915);

  expect(await enter(0, "Heure", "930")).toBe("09:30");
  expect(await enter(0, "Dépassement", "12,5 €")).toBe("12.50 €");
  await (await cell(1, "Nuit")).locator("input").check();
  expect(await page.locator(".agreementCheckbox:disabled").count()).toBe(2);

  await page.click("#addInlineButton");
  await page.locator("#gridActes tbody tr").nth(2).waitFor();
  await chooseAct(2, "INJ");
  await page.click("#upActe");
  expect(await cares("LineNumber", "ngapName", "ExcessAmount")).toEqual([
    [1, "INJ", 12.5],
    [2, "INJ", 0],
    [3, "AMS", 0],
  ]);
  expect(await page.evaluate(() => model.treatment.TreatmentCares.map((care) => care.isNightFixedIncrease()))).toEqual([
    false,
    false,
    true,
  ]);

  // Only the last act has several codes to choose from.
  await (await cell(0, "Cotation")).click();
  expect(await page.locator(".cotation-selector input").count()).toBe(0);
  await (await cell(2, "Cotation")).click();
  expect(await page.locator(".isCotationEditable input").inputValue()).toBe("AMS");
  expect(host.errors).toEqual([]);
});

test("a box is ticked by one click while another cell of its row is open", async () => {
  const { page } = host;
  await openTreatment(nurse, ["INJ"]);
  const edited = await cell(0, "Acte");
  const night = (await cell(0, "Nuit")).locator("input");
  for (const isChecked of [true, false]) {
    await edited.click();
    // `setChecked` clicks once and fails if the box doesn't change, so a click that merely closed
    // the open cell would be noticed.
    await night.setChecked(isChecked);
    expect(await page.evaluate(() => model.treatment.TreatmentCares[0]?.isNightFixedIncrease())).toBe(isChecked);
    expect(await edited.locator("input").count()).toBe(0);
  }
  // Released elsewhere, the click is none, but the cell has been left.
  await edited.click();
  await night.hover();
  await page.mouse.down();
  expect(await edited.locator("input").count()).toBe(1);
  await page.mouse.move(5, 5);
  await page.mouse.up();
  await expect.poll(() => edited.locator("input").count()).toBe(0);
});

test("the click that leaves a cell reaches a button below the grid, which moves when the cell closes", async () => {
  const { page } = host;
  await openTreatment(nurse, ["INJ", "AMS"]);
  // The tall editor stretches the row. When the cell closes the grid shrinks, and the button moves
  // away from the mouse during the very click.
  await page.addStyleTag({ content: ".edit-cell input { height: 90px }" });
  const edited = await cell(1, "Heure");
  await edited.click();
  await page.keyboard.type("930");
  await page.click("#upActe");
  // One click did both: the hour was taken over and the act moved up, so 09:30 is now in the first
  // row.
  expect(await cares("LineNumber", "ngapName")).toEqual([
    [1, "AMS"],
    [2, "INJ"],
  ]);
  expect([await (await cell(0, "Heure")).textContent(), await page.locator(".edit-cell").count()]).toEqual([
    "09:30",
    0,
  ]);
});

test("the click that leaves a typed act reaches the cell that it was meant for, though the act moves the columns", async () => {
  const { page } = host;
  await openTreatment(nurse, ["AMS"]);
  const typeAct = async (name: string) => {
    await (await cell(0, "Acte")).click();
    // The page's list takes what was typed once its field is left.
    const field = page.locator(".ngap-column input");
    await field.evaluate((input) => input.addEventListener("change", () => choose(Reflect.get(input, "value"))));
    await field.fill(name);
  };
  // BSA is a package and brings the column of the share, which moves the cells just as the click
  // on the box arrives.
  await typeAct("BSA");
  await (await cell(0, "Nuit")).locator("input").click();
  expect(await cares("ngapName", "IncreaseCode")).toEqual([["BSA", "N"]]);
  // The box has kept the focus, so the space bar clears it again. INJ then takes the column away,
  // and the typed amount must still reach its own cell.
  await page.keyboard.press("Space");
  await typeAct("INJ");
  await (await cell(0, "Dépassement")).click();
  await page.keyboard.type("12,5");
  await page.keyboard.press("Enter");
  expect(await cares("ngapName", "IncreaseCode", "ExcessAmount")).toEqual([["INJ", "", 12.5]]);
});

test("a double click on a wide cell leaves that one open", async () => {
  const { page } = host;
  await openTreatment(physiotherapist, ["AMS"]);
  await (await cell(0, "Dépassement")).dblclick();
  await page.keyboard.type("12,5");
  await page.keyboard.press("Enter");
  // An empty qualifier shows that the text went to the amount and not to a neighbouring cell.
  expect(await cares("CostQualifier", "ExcessAmount")).toEqual([["", 12.5]]);
});

test("a double or triple click opens the cell that it was meant for, though the columns move under it", async () => {
  const { page } = host;
  await openTreatment(nurse, ["AMS"]);
  await (await cell(0, "Acte")).click();
  const excess = await cell(0, "Dépassement");
  const { x = 0, y = 0, width = 0 } = (await excess.boundingBox()) ?? {};
  // Near the right edge, where even a small shift of the columns can put another cell under the
  // pointer.
  await page.mouse.move(x + width * 0.9, y + 5);
  // `clickCount` makes the browser see a single, a double and a triple click at one place; the
  // mouse isn't moved again.
  for (const clickCount of [1, 2, 3]) {
    await page.mouse.down({ clickCount });
    await page.mouse.up({ clickCount });
    // The cells have been drawn at their new places by the second click.
    await page.waitForTimeout(50);
  }
  await page.keyboard.type("12,5");
  await page.keyboard.press("Enter");
  expect(await cares("ExcessAmount")).toEqual([[12.5]]);
});

test("what is typed as soon as a cell opens replaces its text", async () => {
  const { page } = host;
  await openTreatment(nurse, ["INJ"]);
  for (const [title, first, typed, shown] of [
    ["Heure", "930", "1015", "10:15"],
    ["Dépassement", "15", "150", "150.00 €"],
  ] as const) {
    await enter(0, title, first);
    const edited = await cell(0, title);
    await edited.click();
    // `keyboard.type` adds to what is there unless it is selected, unlike the `fill` of `enter`.
    // The old 15 would otherwise stay beside the new 150.
    await page.keyboard.type(typed);
    await page.keyboard.press("Enter");
    expect(await edited.textContent()).toBe(shown);
  }
});

test("what a fast typist enters after the last cell doesn't replace its amount", async () => {
  const { page } = host;
  await openTreatment(physiotherapist, ["AMS"]);
  await (await cell(0, "Dépassement")).click();
  await page.keyboard.type("12,5");
  // The 9 is pressed while Tab is still held, and the rest follows without a cell to go to. The
  // amount stays 12.5 only if these keys don't reach its editor.
  await page.keyboard.down("Tab");
  await page.keyboard.down("9");
  await page.keyboard.up("Tab");
  await page.keyboard.type("30");
  await page.click("#upActe");
  expect(await cares("ExcessAmount")).toEqual([[12.5]]);
});

test("a fast typist ticks a box though Tab is still held", async () => {
  const { keyboard } = host.page;
  await openTreatment(nurse, ["INJ"]);
  await (await cell(0, "Acte")).click();
  // The keys overlap: Space goes down before Tab is up, and must already count for the box, the
  // next field after the act.
  await keyboard.down("Tab");
  await keyboard.down("Space");
  await keyboard.up("Tab");
  await keyboard.up("Space");
  expect(await cares("IncreaseCode")).toEqual([["N"]]);
});

test("an hour that a double click has opened is replaced as a whole", async () => {
  const { page } = host;
  await openTreatment(nurse, ["INJ"]);
  await enter(0, "Heure", "930");
  const edited = await cell(0, "Heure");
  await edited.click();
  // By then the editor has settled.
  await page.waitForTimeout(150);
  const { x = 0, y = 0 } = (await edited.locator("input").boundingBox()) ?? {};
  // Over the start of the text. A browser's double click selects a word there, but 18:15 comes out
  // only if the whole hour was replaced.
  await page.mouse.move(x + 10, y + 8);
  for (const clickCount of [1, 2]) {
    await page.mouse.down({ clickCount });
    await page.mouse.up({ clickCount });
  }
  await page.keyboard.type("1815");
  await page.keyboard.press("Enter");
  expect(await edited.textContent()).toBe("18:15");
});

test("the share of a package has its column while there is one, and is never empty", async () => {
  await openTreatment(nurse, ["INJ", "INJ"]);
  expect(await titles()).not.toContain("Répartition");
  // One package is enough to show the column for both rows. The other act has a dash in it, and
  // the package starts at 30.
  await chooseAct(1, "BSA");
  expect(await textsOf(".repartition-column")).toEqual(["-", "30"]);

  expect(await enter(1, "Répartition", "45")).toBe("45");
  // Another package keeps the 45 that was entered, while an emptied cell falls back to 30.
  await chooseAct(1, "BSB");
  expect(await textsOf(".repartition-column")).toEqual(["-", "45"]);
  expect(await enter(1, "Répartition", "")).toBe("30");
  await host.page.click("#removeActe");
  expect(await titles()).not.toContain("Répartition");
  expect(host.errors).toEqual([]);
});

test("only the acts in force on the first day of care are offered", async () => {
  await openTreatment(nurse, ["AMS"]);
  const offered = await host.page.evaluate(() => {
    model.getNgaps(null, (ngaps) => {
      const rules = ngaps.filter(({ Id }) => Id === "BDK").flatMap(({ NgapRules }) => NgapRules);
      // BDK starts on 6 March, one day after the first day of care, and so isn't offered.
      for (const rule of rules) rule.StartApplicationDate = new Date(2024, 2, 6);
    });
    return acts.refreshActiveNgaps().map(({ NgapName }) => NgapName);
  });
  expect(offered).toEqual(["AMS"]);
});

test("an act that has ended stays in the grid beside one that only begins afterwards", async () => {
  await openTreatment(nurse, ["AMS"]);
  await host.page.evaluate(() => {
    model.getNgaps(null, (ngaps) => {
      // The acts of the rows are changed along with the offered ones, so the dates hold even if a
      // care has its own copy. A care without an act is skipped.
      const ofCares = model.treatment.TreatmentCares.flatMap(({ ngap }) => ngap ?? []);
      for (const { Id, NgapRules } of [...ngaps, ...ofCares]) {
        if (Id === "AMS") Object.assign(NgapRules[0] ?? {}, { EndApplicationDate: new Date(2024, 2, 6) });
        if (Id === "BDK") Object.assign(NgapRules[0] ?? {}, { StartApplicationDate: new Date(2024, 2, 7) });
      }
    });
    acts.refreshActiveNgaps();
    // AMS ended on the 6th and BDK begins on the 7th, so on the 8th the row holds an act that is
    // out of force. Its code must still be shown, also after the rows have changed places.
    model.treatment.CareBeginDate = new Date(2024, 2, 8);
    acts.setCotationEditableCells();
  });
  await host.page.click("#addInlineButton");
  await host.page.locator("#gridActes tbody tr").nth(1).waitFor();
  await chooseAct(1, "BDK");
  await host.page.click("#upActe");
  expect(await textsOf(".cotation-selector")).toEqual(["AMK1,5", "AMS1,5"]);
  expect(host.errors).toEqual([]);
});

test("the headers explain the share and lead to the invoicing rules", async () => {
  const { page } = host;
  await openTreatment(nurse, ["BSA"]);
  await page.evaluate(() => Object.assign(document.body.style, { paddingTop: "300px" }));
  await page.hover("#zone-help-repartition");
  expect(await page.textContent("[role=tooltip]")).toContain("saisir 45");
  await page.hover("#zone-help-invoicing-ratio");
  await page.hover("[role=tooltip] a");
  // Long enough for a delayed closing to show; the tooltip has to stay while the mouse is on its
  // link.
  await page.waitForTimeout(400);
  expect(await page.getAttribute("[role=tooltip] a", "href")).toContain("support.tarvo.example");
  await page.hover("#addActe");
  await page.waitForSelector("[role=tooltip]", { state: "detached" });
});

test("the popup changes a row only when it is validated", async () => {
  await openTreatment(nurse, ["INJ"]);
  await host.page.click("#editActe");
  const amounts = await host.page.evaluate(() => {
    const popup = daxoModules.importFile("shared").globals.ThePopupManager.getCurrentContext();
    const [row] = model.treatment.TreatmentCares;
    // The amount is set on the popup's own act. The row keeps 0 until the callback of the popup's
    // first element, which validates it, is called; then it has 3.
    Object.assign(Reflect.get(popup?.model ?? {}, "treatmentCare"), { ExcessAmount: 3 });
    const before = row?.ExcessAmount;
    Reflect.get(popup?.uiElementManager.elements[0] ?? {}, "callback")();
    return [before, row?.ExcessAmount];
  });
  expect(amounts).toEqual([0, 3]);
  expect(await (await cell(0, "Dépassement")).textContent()).toBe("3.00 €");
  expect(await textsOf(".ngap-column")).toEqual(["INJ"]);
});

test("a double click opens one popup, and removes one act", async () => {
  await openTreatment(nurse, ["INJ", "AMS", "INJ"]);
  // The grid shrinks, but the button stays under the mouse.
  await host.page.addStyleTag({ content: "#removeActe { position: fixed; top: 0 }" });
  // Selects the first row. A second removal would take another act as well, and a second popup
  // would raise the count.
  await (await cell(0, "N°")).click();
  for (const button of ["#editActe", "#removeActe"]) await host.page.dblclick(button);
  const popups = await host.page.evaluate(
    () => daxoModules.importFile("shared").globals.ThePopupManager.contexts.length,
  );
  expect([popups, await cares("ngapName")]).toEqual([1, [["AMS"], ["INJ"]]]);
});

test("acts outside the nomenclature have a fee and a designation", async () => {
  await openTreatment(nurse, ["HN"], true);
  expect(await titles()).toEqual(["N°", "Heure", "Acte", "Cotation", "Montant", "Désignation"]);
  expect(await textsOf("#gridActes td:visible")).toEqual(["1", "", "HN", "HN", "", "<HN>"]);
});

test("the refusal of a missing fee opens its cell", async () => {
  await openTreatment(nurse, ["HN", "HN"], true);
  await enter(0, "Montant", "12");
  await host.page.evaluate(() => {
    const { engine } = daxoModules.importFile("shared");
    const { treatment, prescription, context } = model;
    // The hour and the coefficient are filled in, so the fee is what the validator finds missing
    // in the second act. Its message is answered with OK, and the callback of that answer opens
    // the cell.
    const care = Object.assign(treatment.TreatmentCares[1] ?? new engine.ManyTreatmentCare(), { Hour: new Date() });
    Object.assign(care.getCareInfo(treatment.getCareInfoRefDate()), { Coefficient: 1 });
    const { forSaving } = engine.PrescriptionValidationInputsMode;
    const validator = new engine.TreatmentCareInputsValidator(forSaving, context.treatmentEditingContext);
    validator.validate(care, treatment, prescription, null, ({ invalidMsgBoxInfo }) =>
      invalidMsgBoxInfo?.dialogResultCallback?.(engine.DialogResult.Ok),
    );
  });
  expect(await (await cell(1, "Montant")).locator("input").count()).toBe(1);
  expect(host.errors).toEqual([]);
});

test("a proposed hour is taken by a click, and a failed request ends the loading", async () => {
  const { page } = host;
  await openTreatment(nurse, ["INJ"]);
  await page.evaluate(() => acts.setProposedHours());
  expect(await page.locator("#proposedHours.loading").count()).toBe(1);
  // This reply has a status but no data, as after a failure, and has to end the loading as well.
  await page.evaluate(() => replies["Prescription/GetProposedHours"]?.({ Status: 2 }));
  expect(await page.locator("#proposedHours.loading").count()).toBe(0);

  const count = await page.evaluate(() => {
    acts.setProposedHours();
    // The same hour twice is proposed once.
    replies["Prescription/GetProposedHours"]?.({ Data: [{ Hour: "18:30:00" }, { Hour: "18:30:00" }] });
    return model.treatment.proposedHours?.length;
  });
  expect(count).toBe(1);
  await (await cell(0, "Heure")).click();
  // The hour goes to the open cell, and the act's cell opens next.
  await page.click(".set-hour");
  expect(await (await cell(0, "Heure")).textContent()).toBe("18:30");
  expect(await page.locator(".ngap-column input").count()).toBe(1);
});

test("a click where hours have just been proposed doesn't replace the typed hour", async () => {
  const { page } = host;
  await openTreatment(nurse, ["INJ", "INJ"]);
  await (await cell(1, "Heure")).click();
  // The mouse rests on the proposed hour. Tab leaves the cell, and the press that follows without
  // a move must not put 18:30 in place of 10:15.
  await page.locator(".set-hour").hover();
  await page.keyboard.type("1015");
  await page.keyboard.press("Tab");
  await page.mouse.down();
  await page.mouse.up();
  expect(await (await cell(1, "Heure")).textContent()).toBe("10:15");
});

test("an hour that is left before its proposals are shown leaves none over the grid", async () => {
  await openTreatment(nurse, ["INJ", "INJ"]);
  const visibility = await (await cell(1, "Heure")).evaluate(async (hour) => {
    acts.grid?.editCell(hour as unknown as HtmlElement);
    acts.grid?.closeCell();
    // The cell was opened and closed in one go; a display that was put off by a timer would run
    // during this wait.
    await new Promise((done) => setTimeout(done));
    return acts.proposedHoursContainer?.style.visibility;
  });
  expect(visibility).toBe("hidden");
});

test("a physiotherapist's assessments have their own grid", async () => {
  const { page } = host;
  await openTreatment(physiotherapist, ["AMS"]);
  expect(await titles()).not.toContain("Heure");
  // Both grids use the same id for this button, so the selector starts with the grid.
  await page.click("#gridBDK #addInlineButton");
  await page.locator("#gridBDK tbody tr").waitFor();
  expect(await enter(0, "Date", "060324", "#gridBDK")).toBe("06/03/2024");
  expect(await (await cell(0, "Type", "#gridBDK")).textContent()).toBe("Initial");
  // Unticking and ticking again ends at `Ratio.Free`. The last check shows that assessments are
  // offered in their own grid and not among the acts.
  await page.uncheck(".toInvoiceCheckbox");
  await page.check(".toInvoiceCheckbox");
  const state = await page.evaluate(() => {
    const { Ratio } = daxoModules.importFile("shared").engine;
    const offered = [acts, assessments].map((grid) => grid.refreshActiveNgaps().some((ngap) => ngap.isBdk()));
    return [model.treatment.actes.length, model.treatment.bdks[0]?.InvoicingRatio === Ratio.Free, offered];
  });
  expect(state).toEqual([1, true, [false, true]]);
  expect(host.errors).toEqual([]);
});

test("an act that a physiotherapist adds is done at the hour of the others, not of the assessment", async () => {
  const { page } = host;
  await openTreatment(physiotherapist, ["AMS"]);
  await page.evaluate(() => {
    const { BDK, TreatmentCare } = daxoModules.importFile("shared").engine;
    const { treatment } = model;
    for (const care of treatment.TreatmentCares) care.Hour = new Date(2024, 2, 5, 15, 30);
    // The assessment is pushed last and at another hour, so a new act that merely copied the last
    // care would get 7 instead of 15.
    treatment.TreatmentCares.push(
      Object.assign(new TreatmentCare(), { BDK: new BDK(), Hour: new Date(2024, 2, 5, 7) }),
    );
    treatment.splitCares();
  });
  // Both ways of adding are tried: the inline button makes a second act, the other opens a popup
  // whose act isn't among the treatment's yet.
  await page.click("#gridActes #addInlineButton");
  await page.click("#addActe");
  const hours = await page.evaluate(() => {
    const [popup] = daxoModules.importFile("shared").globals.ThePopupManager.contexts;
    const entered = popup?.model as unknown as ManyTreatmentCareJPCModel | undefined;
    return [...model.treatment.actes, entered?.treatmentCare].map((care) => care?.Hour?.getHours());
  });
  expect(hours).toEqual([15, 15, 15]);
});

test("the act that a physiotherapist adds for the only one, which was removed, is done at its hour", async () => {
  const { page } = host;
  await openTreatment(physiotherapist, ["AMS"]);
  await page.evaluate(() => {
    for (const care of model.treatment.TreatmentCares) care.Hour = new Date(2024, 2, 5, 15, 30);
  });
  await page.click("#gridActes tbody td");
  await page.click("#removeActe");
  // A page that is validated without acts is refused, and stays open.
  await page.evaluate(() => model.validateInputs(() => {}));
  expect(await page.evaluate(() => model.treatment.TreatmentCares.length)).toBe(0);
  await page.click("#gridActes #addInlineButton");
  await page.locator("#gridActes tbody tr").waitFor();
  // No act is left to copy the hour from, so 15 must have been remembered from the removed one.
  expect(await page.evaluate(() => model.treatment.actes.map(({ Hour }) => Hour?.getHours()))).toEqual([15]);
});

test.each(["click", "dblclick"])(
  "a double click opens one popup of an assessment where its page hears a %s",
  async (name) => {
    const { page } = host;
    await openTreatment(physiotherapist, []);
    // A double click sends two clicks and one dblclick. The first case thus asks for the popup
    // twice and the second once, and both must end with one.
    await page.evaluate((heard) => document.body.addEventListener(heard, () => assessments.onAddBdk()), name);
    await page.dblclick("#rythmeBt");
    expect(await page.evaluate(() => daxoModules.importFile("shared").globals.ThePopupManager.contexts.length)).toBe(1);
  },
);

test("a double click opens one window to plan sessions, not a second one that would bring back the former dates", async () => {
  const { page } = host;
  await openTreatment(physiotherapist, []);
  await page.evaluate(() => {
    const { globals } = daxoModules.importFile("shared");
    globals.kelm = { agenda: { InPrescriptionRdvPlanificationManager: class {} } as never };
    document.body.addEventListener("click", () => model.uiOnShowPlanification());
  });
  await page.dblclick("#rythmeBt");
  expect(await page.evaluate(() => daxoModules.importFile("shared").globals.ThePopupManager.contexts.length)).toBe(1);
});

test("a stored assessment is billed by the usual rule or left out, as its box says", async () => {
  const { page } = host;
  await openTreatment(physiotherapist, []);
  await page.evaluate(() => {
    const { BDK, Ratio, TreatmentCare } = daxoModules.importFile("shared").engine;
    const leftOut = { BDK: new BDK(), InvoicingRatio: Ratio.NotToInvoice, AutomaticInvoicingRatio: false };
    model.treatment.bdks.push(Object.assign(new TreatmentCare(), leftOut));
    // The assessment was put into the model directly, so the grid has to read its rows again
    // before the box exists.
    assessments.setManyTcGridDataSource();
  });
  const rule = () =>
    page.evaluate(() => {
      const { InvoicingRatio, AutomaticInvoicingRatio } = model.treatment.bdks[0] ?? {};
      const { RatioHelper } = daxoModules.importFile("shared").engine;
      return [InvoicingRatio, RatioHelper.toText(InvoicingRatio, AutomaticInvoicingRatio)];
    });
  await page.check(".toInvoiceCheckbox");
  // Ticking restores the automatic rule, stored as 0, and unticking gives -1, so the box goes to
  // and fro between two states.
  expect(await rule()).toEqual([0, "Automatique"]);
  await page.uncheck(".toInvoiceCheckbox");
  expect((await rule())[0]).toBe(-1);
  expect(host.errors).toEqual([]);
});

test("a physiotherapist's rhythm follows the choices of the planning", async () => {
  await openTreatment(physiotherapist, []);
  const modes = await host.page.evaluate(() => {
    const { CareIntervalType } = daxoModules.importFile("shared").engine;
    const rhythm = model.treatmentIntervalConfig;
    rhythm.set("chooseDatesAgenda", false);
    // The numbers of an enum lead back to their names here. Two dates are planned, and they are
    // still there once the planning is unticked and the mode is None.
    const chosen = [CareIntervalType[rhythm.mode], rhythm.newPlannedRdvs.length];
    rhythm.set("isPlanned", false);
    return [...chosen, CareIntervalType[rhythm.mode], rhythm.newPlannedRdvs.length];
  });
  expect(modes).toEqual(["CalendarDates", 2, "None", 2]);
});

test("sessions that a physiotherapist has planned are kept when the planning is unticked and ticked again", async () => {
  await openTreatment(physiotherapist, []);
  const counts = await host.page.evaluate(() => {
    const rhythm = model.treatmentIntervalConfig;
    rhythm.set("chooseDatesAgenda", true);
    // `map` runs in order: first unticked, which leaves no interval, then ticked, which brings
    // both sessions back. `_applyPlanning` is called each time to carry the choice to the
    // treatment.
    return [false, true].map((isPlanned) => {
      rhythm.set("isPlanned", isPlanned);
      model._applyPlanning();
      return model.treatment.TreatmentIntervals.length;
    });
  });
  expect(counts).toEqual([0, 2]);
});

test("the rhythm enables its own controls, and its calendar adds and removes days", async () => {
  const { page } = host;
  await openTreatment(nurse, []);
  const setMode = (name: "IntervalInDays" | "CalendarDates" | "WeekDays") =>
    page.evaluate((mode) => {
      model.treatmentIntervalConfig.set("mode", daxoModules.importFile("shared").engine.CareIntervalType[mode]);
    }, name);
  // The text ends with a date such as 05/03/2024; from its last ten characters the first two are
  // the day, here 05.
  const days = async (selector = "") =>
    (await textsOf(`#rythmeDates div${selector}`)).map((text) => text.slice(-10, -8));
  expect(await page.isHidden("#rythmeDiv")).toBe(true);
  await page.getByText("Afficher les répétitions possibles").click();

  await setMode("IntervalInDays");
  await page.press("#intervalDayCount", "ArrowUp");
  expect(await page.evaluate(() => model.treatmentIntervalConfig.dayCount)).toBe(3);
  expect(await page.isDisabled(".intervalWeekDays")).toBe(true);

  await setMode("CalendarDates");
  // The calendar starts with the first and the last day of the treatment, and the last is
  // selected. The double click removes that one alone and leaves the 5th, hence a duration of 1.
  expect([await days(), await days("[aria-selected=true]")]).toEqual([["05", "14"], ["14"]]);
  await page.dblclick("#removeSelectedDateButton");
  expect(await page.evaluate(() => model.treatment.CareDuration)).toBe(1);
  // Without an end date, a chosen day has to be added all the same.
  await page.evaluate(() => Object.assign(model.treatment, { CareEndDate: null }));
  await page.click('[data-day="8"]');
  expect([await days(), await days("[aria-selected=true]")]).toEqual([["05", "08"], ["08"]]);

  await setMode("WeekDays");
  expect(await days()).toEqual([]);
  const controls = ["#removeSelectedDateButton", "#intervalDayCount", ".intervalWeekDays"];
  expect(await Promise.all(controls.map((control) => page.isDisabled(control)))).toEqual([true, true, false]);
});

test("a double click that removes a chosen day doesn't reach the button that moves beneath the mouse", async () => {
  const { page } = host;
  await openTreatment(nurse, []);
  await page.getByText("Afficher les répétitions possibles").click();
  await page.evaluate(() => {
    model.treatmentIntervalConfig.set("mode", daxoModules.importFile("shared").engine.CareIntervalType.CalendarDates);
    const find = (selector: string) => document.body.querySelector(selector) as HtmlElement;
    const [remove, cancel] = [find("#removeSelectedDateButton"), find("#upActe")];
    // The small button lies right above a large one, both under the list of days. When a day goes
    // the list shrinks, and the large one comes under the mouse before the second click.
    for (const [button, height] of [[remove, 10] as const, [cancel, 200] as const]) {
      button.setAttribute("style", `display: block; width: 300px; height: ${height}px`);
      find("#rythmeDiv").append(button);
    }
    cancel.addEventListener("click", () => cancel.setAttribute("title", "clicked"));
  });
  await page.dblclick("#removeSelectedDateButton");
  expect(await page.locator("#rythmeDates [data-index]").count()).toBe(1);
  expect(await page.getAttribute("#upActe", "title")).toBe(null);
});
