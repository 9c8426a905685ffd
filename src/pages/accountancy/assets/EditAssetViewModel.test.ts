/*
 * Drives the asset editor as its page does: a test opens an asset, changes model properties, and
 * compares the rate, the depreciation table, the grid and the validation results. Lookups of the
 * fiscal year are collected instead of answered, so a test decides when an answer comes and in
 * which order. The grid's lines live in one shared variable that edit rebinds, so they belong to
 * the asset opened last. Calculators are replaced by equal shares, which keeps the expected
 * amounts easy to work out.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { eAssetDepreciationMode } from "../../../codes/accountancy/taxes/eAssetDepreciationMode.js";
import { eEditableListAction } from "../../../codes/dialogs/eEditableListAction.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import type { Asset } from "../../../records/accountancy/Asset.js";
import { AssetDepreciation } from "../../../records/accountancy/AssetDepreciation.js";
import { FiscalYear } from "../../../records/accountancy/FiscalYear.js";
import { globals } from "../../../shared.js";
import { type AccountancyPage, openAccountancyPage, resultsOf, stored } from "../accountancy.fixture.js";
import { EditAssetViewModel } from "./EditAssetViewModel.js";

const { NoDepreciation, Straightline, Degressive } = eAssetDepreciationMode;

/**
 * 1000 over 2 years gives 500 a year at 50 %. The later year stands first, so index 1 is the
 * booked line of 2021, the one with a private part.
 */
const scanner = {
  ...stored,
  Name: "Scanner",
  PurchaseDate: new Date(2021, 2, 1),
  PurchaseAmount: 1000,
  DepreciationBaseAmount: 1000,
  DepreciationMode: Straightline,
  DepreciationDuration: 2,
  DepreciationRate: 50,
  DepreciationAccountId: "281",
  AssetDepreciations: [
    { DepreciationYear: 2022, DepreciationAmount: 500 },
    {
      DepreciationYear: 2021,
      DepreciationAmount: 500,
      PrivateDepreciationAmount: 100,
      DepreciationAccountancyWritingId: "W",
    },
  ],
};
/**
 * Three years is the shortest declining duration that is accepted, and 125 / 3 rounds to the
 * default rate of 41.67, so validating it asks no question.
 */
const declining = { ...scanner, DepreciationMode: Degressive, DepreciationDuration: 3, DepreciationRate: 41.67 };

/** Equal shares from the first year of the fiscal year on, in no useful order. */
class EqualShares {
  constructor(
    private readonly asset: Asset,
    private readonly purchaseYear: FiscalYear,
  ) {}

  getAllAssetDepreciationAmount() {
    const [years, base] = [this.asset.DepreciationDuration ?? 0, this.asset.DepreciationBaseAmount ?? 0];
    const firstYear = this.purchaseYear.BeginDate?.getFullYear() ?? 0;
    // The share isn't rounded here: 1000 over 3 years leaves 333.333…, and the tests expect 333.33
    // in the table.
    const line = (index: number) => ({ DepreciationYear: firstYear + index, DepreciationAmount: base / years });
    return Array.from({ length: years }, (_, index) => buildWithProperties(line(index), AssetDepreciation)).reverse();
  }
}

let page: AccountancyPage;
let lookups: ((fiscalYear: FiscalYear | null) => void)[];
let rows: readonly AssetDepreciation[];
let accountList: { items: { value: string; text: string }[]; value: string | null };

beforeEach(() => {
  page = openAccountancyPage();
  [lookups, rows, accountList] = [[], [], { items: [], value: null }];
  // Stands in for the helper behind the default rate: 3 years give 100 / 3 = 33.33 when
  // straight-line and 125 / 3 = 41.67 when declining, once rounded.
  const getDepreciableRateForAsset = (isStraightline: boolean, years: number) => (isStraightline ? 100 : 125) / years;
  vi.stubGlobal("KelmTools", { ...globals.KelmTools, ComptaHelper: { getDepreciableRateForAsset } });
  page.proxy.FiscalYearProxy = class {
    /**
     * Keeps the callback without calling it, so the table stays outdated until a test answers.
     */
    getFiscalYearFromDate = (_date: Date, answer: (fiscalYear: FiscalYear | null) => void) => lookups.push(answer);
    getIsAnyHpInAutoIntegrationModeAndFirstFiscalYear = vi.fn();
  };
  page.services.StraightLineAssetDepreciationCalculator = EqualShares;
  page.services.DegressiveAssetDepreciationCalculator = EqualShares;
});

/** Each asset's page brings its own grid. */
function openGrid(): void {
  // A new object for each opening matters: the editor compares the grid's identity to notice that
  // another asset has been opened since its lookup.
  const gridElem = {
    get items() {
      return rows;
    },
    setDataSource(items: readonly AssetDepreciation[]) {
      rows = items;
    },
    refresh: () => {},
  };
  page.services.EditAssetPageController = { gridElem, cbNotDeductibleExpenseAccount: accountList };
}

function edit(asset: object | null, mode = eEditableListAction.Edit) {
  // The grid must be there before the model changes, because the reactions fetch it from the
  // page's controller. The lines are bound to it afterwards, as a page would do.
  openGrid();
  const editor = new EditAssetViewModel(asset, mode);
  rows = editor.model.AssetDepreciations;
  return editor;
}

/**
 * Answers every pending lookup with no fiscal year, which makes the editor fall back to the
 * calendar year of the purchase. splice empties the list first, so lookups made while answering
 * stay for the next call.
 */
const answerLookups = () => {
  for (const answer of lookups.splice(0)) answer(null);
};
/**
 * Begins in July, which tells it apart from the calendar year that the editor falls back to.
 */
const fiscalYearFrom = (year: number) => buildWithProperties({ BeginDate: new Date(year, 6, 1) }, FiscalYear);
const tableOf = ({ model }: EditAssetViewModel) =>
  model.AssetDepreciations.map((line) => `${line.DepreciationYear}: ${line.DepreciationAmount}`);

test("a vehicle's base is capped, and its table follows the last date whatever the order of the answers", () => {
  const editor = edit({ ...scanner, PurchaseAmount: 25000 });
  editor.setModel("IsVehicle", true);
  expect(editor.model.DepreciationBaseAmount).toBe(18300);
  // Clears the lookups that the vehicle box has caused, so that the next two in the list belong to
  // the two dates below.
  answerLookups();

  editor.setModel("PurchaseDate", new Date(2018, 8, 1));
  editor.setModel("PurchaseDate", new Date(2020, 2, 1));
  const [first, second] = lookups;
  // The later date is answered first, and its year gives 18300 / 2 = 9150 from 2019 on. The answer
  // for 2018 then no longer matches the purchase date and must change nothing.
  second?.(fiscalYearFrom(2019));
  first?.(fiscalYearFrom(2018));

  expect(tableOf(editor)).toEqual(["2019: 9150", "2020: 9150"]);
  expect(editor.fromServerPurchaseFiscalYear?.BeginDate).toEqual(new Date(2019, 6, 1));
});

test("a fiscal year that comes once another asset is open leaves that asset's table alone", () => {
  const open = (Id: string) =>
    edit({ ...scanner, Id, AssetDepreciations: [{ DepreciationYear: 2021, Id: `${Id}-1` }] });
  // Leaves a lookup pending for the first asset, then opens the second one with its own grid. When
  // the answer comes, the grids differ and it is ignored.
  open("left").setModel("PurchaseAmount", 2000);
  const editor = open("newer");
  answerLookups();
  expect(rows).toBe(editor.model.AssetDepreciations);
  editor.setModel("PurchaseAmount", 3000);
  answerLookups();
  expect(tableOf(editor)).toEqual(["2021: 1500", "2022: 1500"]);
  // The recomputed line of 2021 still has its identity, so the known line was updated rather than
  // replaced.
  expect(editor.model.AssetDepreciations[0]?.Id).toBe("newer-1");
});

test("a date in no fiscal year depreciates against its calendar year", () => {
  const editor = edit(scanner);
  editor.setModel("PurchaseDate", new Date(2015, 5, 1));
  answerLookups();
  const calendarYear = { BeginDate: new Date(2015, 0, 1), EndDate: new Date(2015, 11, 31) };
  expect(editor.fromServerPurchaseFiscalYear).toMatchObject(calendarYear);
});

test("the table is empty while inputs lack, also after a late answer, and its lines come back with their writings", () => {
  const editor = edit(scanner);
  const written = editor.model.AssetDepreciations[1];
  editor.setModel("DepreciationDuration", 4);
  // Emptying the duration empties the rate and the model's table, while the grid keeps its 2 old
  // lines. The answer that comes afterwards must not fill the table again.
  editor.setModel("DepreciationDuration", null);
  answerLookups();
  expect([editor.model.DepreciationRate, tableOf(editor), rows.length]).toEqual([null, [], 2]);

  editor.setModel("DepreciationDuration", 3);
  answerLookups();
  expect(editor.model.DepreciationRate).toBe(33.33);
  expect(tableOf(editor)).toEqual(["2021: 333.33", "2022: 333.33", "2023: 333.33"]);
  // The very same object is back, not an equal one. Its new share of 333.33 less the private 100
  // leaves 233.33 professional.
  expect(rows[0]).toBe(written);
  expect(written).toMatchObject({ PrivateDepreciationAmount: 100, professionalDepreciationAmount: 233.33 });

  // The fiscal year is known by now, so the table is rebuilt at once and no lookup is made.
  editor.setModel("DepreciationDuration", 1);
  expect([tableOf(editor), lookups]).toEqual([["2021: 1000"], []]);
});

test.each([
  [scanner, 0, "La durée minimale pour un amortissement linéaire est de 1 an"],
  [declining, 2, "La durée minimale pour un amortissement dégressif est de 3 ans"],
])("a duration below the minimum is emptied with its rate (%#)", (asset, years, notice) => {
  const editor = edit(asset);
  editor.setModel("DepreciationDuration", years);
  // Exactly one notice: emptying the duration runs the computation of the rate again, but without
  // a duration there is nothing to refuse.
  expect(page.notifier.error.mock.calls).toEqual([[notice]]);
  expect(editor.model).toMatchObject({ DepreciationDuration: null, DepreciationRate: null });
});

test("the vehicle box takes the only account offered, and unticking it undoes everything", () => {
  accountList.items.push({ value: "108", text: "Exploitant" });
  const editor = edit({ ...scanner, PurchaseAmount: 25000 });
  const state = () => [
    editor.model.NotDeductibleExpenseAccountId,
    editor.model.DepreciationBaseAmount,
    page.element("ntbDepreciationBaseAmount").required,
    rows[0]?.isMenuVisible,
  ];
  // The base goes from 25000 to the cap of 18300 and becomes a required input, and the lines get
  // their menu. Unticking must reverse all four.
  editor.setModel("IsVehicle", true);
  expect(state()).toEqual(["108", 18300, true, true]);
  editor.setModel("IsVehicle", false);
  expect(state()).toEqual([null, 25000, false, false]);

  // With two accounts on offer none is chosen for the user. The list still shows "108" from the
  // first tick, as the editor only writes to it when there is a single account.
  accountList.items.push({ value: "109", text: "Associé" });
  editor.setModel("IsVehicle", true);
  expect([editor.model.NotDeductibleExpenseAccountId, accountList.value]).toEqual([null, "108"]);
});

// The second case is a copy that isn't announced by its mode: the asset has no identity but its
// lines do. Both kinds of copy lose the lines' identities, writings and time stamps, and are no
// longer sold.
test.each([
  [eEditableListAction.Edit, "R1", ["D1", "D2"], ["W", null], true],
  [eEditableListAction.Edit, null, [null, null], [null, null], false],
  [eEditableListAction.Copy, "R1", [null, null], [null, null], false],
])("an asset that is opened in mode %i with the identity %s has the lines %j", (mode, Id, ids, writings, isSold) => {
  const lines = scanner.AssetDepreciations.map((line) => ({
    ...line,
    ...stored,
    Id: `D${line.DepreciationYear - 2020}`,
  }));
  const editor = edit({ ...scanner, Id, Sold: true, AssetDepreciations: lines }, mode);
  editor.setModel("PurchaseAmount", 2000);
  answerLookups();
  // The round trip through JSON shows what would be sent, where undefined properties vanish. Only
  // the Id may be missing there; the writing and the time stamp must be an explicit null.
  const sent = JSON.parse(JSON.stringify(editor.model));
  const sentLines = sent.AssetDepreciations as AssetDepreciation[];
  expect([tableOf(editor), sent.Sold]).toEqual([["2021: 1000", "2022: 1000"], isSold]);
  expect(sentLines.map((line) => line.Id ?? null)).toEqual(ids);
  expect(sentLines.map((line) => line.DepreciationAccountancyWritingId)).toEqual(writings);
  expect(sentLines.map((line) => line.TimeStampDatas)).toEqual(isSold ? ["v1", "v1"] : [null, null]);
});

test("an asset that its page has made itself keeps what the page says of it", () => {
  // No identity here either, but the lines have none as well, so it isn't taken for a copy and
  // stays sold. The rate is locked by the booked line although the mode is declining.
  const editor = edit({ ...declining, Id: null, Sold: true }, eEditableListAction.Consult);
  expect([editor.uiGetSoldTitle(), editor.uiIsDepreciationRateDisabled()]).toEqual(["Cédée", true]);
});

test("the private parts of a vehicle are back when its box was unticked by mistake", () => {
  const editor = edit({ ...scanner, IsVehicle: true });
  // Ends ticked after two rounds, so the private 100 must survive being cleared more than once:
  // 500 − 100 = 400 professional in 2021.
  for (const isVehicle of [false, true, false, true]) editor.setModel("IsVehicle", isVehicle);
  answerLookups();
  const lines = editor.model.AssetDepreciations.map((line) => [
    line.PrivateDepreciationAmount,
    line.professionalDepreciationAmount,
  ]);
  expect(lines).toEqual([
    [100, 400],
    [null, 500],
  ]);
});

test("an asset that is no longer a vehicle has no private part left, also in the lines that come back", () => {
  const editor = edit({ ...scanner, IsVehicle: true });
  editor.setModel("DepreciationDuration", 1);
  answerLookups();
  // Types a private part into the only line left, that of 2021. The table is then emptied before
  // the box is unticked, so the clearing has to reach lines that aren't in the table at that
  // moment.
  Object.assign(rows[0] ?? {}, { PrivateDepreciationAmount: 300 });
  editor.setModel("DepreciationDuration", null);
  editor.setModel("IsVehicle", false);
  // Needs no answer, since the purchase date and with it the fiscal year haven't changed.
  editor.setModel("DepreciationDuration", 2);
  const lines = editor.model.AssetDepreciations.map((line) => [
    line.PrivateDepreciationAmount,
    line.professionalDepreciationAmount,
  ]);
  expect(lines).toEqual([
    [null, 500],
    [null, 500],
  ]);
});

test.each<[string, Date | null]>([
  ["in a year without a booked depreciation", new Date(2015, 2, 1)],
  ["in a later year", new Date(2022, 2, 1)],
  ["that is missing", null],
])("a booked depreciation keeps its writing through a purchase date %s", (_case, wrongDate) => {
  const editor = edit(scanner);
  // Each detour builds a table without the year 2021, or none at all when the date is missing.
  // Back at the first date, the line of 2021 must still have its writing "W".
  for (const date of [wrongDate, new Date(2012, 2, 1), scanner.PurchaseDate]) {
    editor.setModel("PurchaseDate", date);
    answerLookups();
  }
  const writings = editor.model.AssetDepreciations.map((line) => line.DepreciationAccountancyWritingId);
  expect([tableOf(editor), writings]).toEqual([
    ["2021: 500", "2022: 500"],
    ["W", null],
  ]);
});

test("an asset that is no longer depreciated keeps nothing of its depreciation", () => {
  const editor = edit({ ...scanner, IsVehicle: true });
  // Four inputs for the depreciation and two for the vehicle.
  expect(page.requiredInputs()).toHaveLength(6);
  // Same order as on the page: the choice is set before the mode, whose change then clears the
  // rest.
  editor.set("isDepreciable", false);
  editor.setModel("DepreciationMode", NoDepreciation);
  const cleared = { DepreciationAccountId: null, DepreciationDuration: null, DepreciationRate: null, IsVehicle: false };
  expect(editor.model).toMatchObject(cleared);
  expect([editor.isDepreciationStraightline, page.requiredInputs(), tableOf(editor)]).toEqual([null, [], []]);
});

test("what an asset shows when it opens", () => {
  const [fresh, consulted] = [
    edit(null, eEditableListAction.New),
    edit({ ...declining, IsVehicle: true }, eEditableListAction.Consult),
  ];
  expect([fresh.uiGetTitle(), fresh.isDepreciable]).toEqual(["Nouvelle immobilisation", null]);
  expect(consulted.uiGetTitle()).toBe("Consultation de l'immobilisation Scanner");
  // Read before the next assets are opened, which rebind the rows. Consulting hides the menu even
  // for a vehicle.
  expect(rows.map((line) => line.isMenuVisible)).toEqual([false, false]);
  const unwritten = [scanner, declining].map((asset) => edit({ ...asset, AssetDepreciations: [] }));
  const disabled = [fresh, consulted, ...unwritten].map((editor) => editor.uiIsDepreciationRateDisabled());
  // Locked in turn because no kind is chosen yet, because a depreciation is booked, and because
  // the rate is straight-line. Only the declining asset without booked lines lets the user type.
  expect(disabled).toEqual([true, true, true, false]);
});

// The first case has two problems and reports the base, one cent above the purchase amount, so the
// base is checked before the mode. A rate of 41.666 rounds to the default 41.67 and raises no
// question.
test.each([
  [{ DepreciationBaseAmount: 1000.01, DepreciationMode: null }, "DepreciationBaseAmount | Montant déductible invalide"],
  [{ DepreciationMode: null }, "DepreciationMode | Aucun type d'amortissement"],
  [{ DepreciationDuration: null }, "DepreciationDuration | Durée d'amortissement invalide"],
  [{ DepreciationRate: 0 }, "DepreciationRate | Taux d'amortissement invalide"],
  [{ DepreciationMode: NoDepreciation, DepreciationDuration: null }, "valid"],
  [{ DepreciationRate: 41.666 }, "valid"],
])("validation of %o", (change, result) => {
  expect(resultsOf(edit({ ...declining, ...change }))).toEqual([expect.stringContaining(result)]);
});

test.each([
  ["Garder mon taux (40.00 %)", "valid", 40],
  ["Utiliser le taux par défaut (41.67 %)", "valid", 41.67],
  ["Annuler", "refused", 40],
])("a declining rate of the user's own: %s", (button, result, rate) => {
  const editor = edit({ ...declining, DepreciationRate: 40 });
  const results = resultsOf(editor);
  // No result may come while the question is open.
  expect([page.alert().title, results]).toEqual(["Taux d'amortissement personnalisé", []]);
  page.host.press(button);
  // Only the default rate changes the model and thus waits for a lookup; the other two buttons
  // have given their result already.
  answerLookups();
  expect([results, editor.model.DepreciationRate]).toEqual([[result], rate]);
});

/** The table as it is when each success comes. */
function save(editor: EditAssetViewModel): unknown[] {
  const saves: unknown[] = [];
  // Records the table at the moment of the callback, which shows whether a success came too early.
  editor.validateInputs(({ success }) => saves.push(success ? tableOf(editor) : "refused"));
  return saves;
}

test("an asset that takes the default rate is saved with the table of that rate", () => {
  page.services.DegressiveAssetDepreciationCalculator = class {
    constructor(private readonly asset: Asset) {}
    getAllAssetDepreciationAmount() {
      // Makes the amount depend on the rate: 40 would give 400, and the default of 41.67 gives
      // 416.7.
      const line = { DepreciationYear: 2021, DepreciationAmount: 10 * (this.asset.DepreciationRate ?? 0) };
      return [buildWithProperties(line, AssetDepreciation)];
    }
  };
  const saves = save(edit({ ...declining, DepreciationRate: 40 }));
  page.host.press("Utiliser le taux par défaut (41.67 %)");
  expect(saves).toEqual([]);
  answerLookups();
  expect(saves).toEqual([["2021: 416.7"]]);
});

const entries = { PurchaseDate: new Date(2021, 2, 1), DepreciationDuration: 3, PurchaseAmount: 3000 };
type Entry = keyof typeof entries;

test.each<[eAssetDepreciationMode, number, Entry[]]>([
  [Straightline, 33.33, ["PurchaseDate", "DepreciationDuration", "PurchaseAmount"]],
  [Straightline, 33.33, ["PurchaseAmount", "DepreciationDuration", "PurchaseDate"]],
  [Degressive, 41.67, ["PurchaseDate", "DepreciationDuration", "PurchaseAmount"]],
])("a new asset (mode %i) is saved with its rate of %d %% and its table after the entries %j", (mode, rate, names) => {
  const editor = edit(null, eEditableListAction.New);
  editor.isDepreciationStraightline = mode === Straightline;
  editor.setIsDepreciable();
  editor.setModel("DepreciationMode", mode);
  // The rate needs the date, the duration and the amount together, so it appears with the last of
  // them, whichever that is.
  for (const name of names) editor.setModel(name, entries[name]);
  const saves = save(editor);
  answerLookups();
  expect([saves, editor.model.DepreciationRate]).toEqual([[["2021: 1000", "2022: 1000", "2023: 1000"]], rate]);
});

// The page's list supplies text, but the record must hold the number, or null for the empty
// choice. Three years suit both modes, and the last calculator used shows that the choice compares
// as a number.
test.each([
  ["1", Straightline, "StraightLineAssetDepreciationCalculator", "valid"],
  ["2", Degressive, "DegressiveAssetDepreciationCalculator", "valid"],
  ["", null, null, "DepreciationMode | Aucun type d'amortissement"],
] as const)("the mode %j of a page's list is stored as %s and depreciates so", (text, mode, calculator, result) => {
  const editor = edit({ ...scanner, DepreciationMode: null, DepreciationDuration: 3 });
  editor.isDepreciationStraightline = mode === Straightline;
  editor.isDepreciable = mode !== null;
  const used: string[] = [];
  for (const name of ["StraightLineAssetDepreciationCalculator", "DegressiveAssetDepreciationCalculator"] as const) {
    page.services[name] = class extends EqualShares {
      override getAllAssetDepreciationAmount() {
        used.push(name);
        return super.getAllAssetDepreciationAmount();
      }
    };
  }
  editor.setModel("DepreciationMode", text as never);
  answerLookups();
  expect([JSON.parse(JSON.stringify(editor.model)).DepreciationMode, used.at(-1) ?? null]).toEqual([mode, calculator]);
  expect(resultsOf(editor)).toEqual([expect.stringContaining(result)]);
});

test("another amount leaves a rate of the user's own", () => {
  const editor = edit({ ...declining, DepreciationRate: 40 });
  // The rate is only computed on a new amount when there is none, so 40 survives even an emptied
  // amount.
  for (const amount of [null, 3000]) editor.setModel("PurchaseAmount", amount);
  expect(editor.model.DepreciationRate).toBe(40);
});

test.each<[string, Partial<Pick<Asset, "PurchaseDate" | "DepreciationDuration">>, unknown]>([
  ["nothing", {}, ["2021: 1000", "2022: 1000", "2023: 1000"]],
  ["another date", { PurchaseDate: new Date(2019, 2, 1) }, ["2019: 1000", "2020: 1000", "2021: 1000"]],
  ["an emptied duration", { DepreciationDuration: null }, "refused"],
])("a save right after a change waits for the table, and %s follows meanwhile", (_case, change, outcome) => {
  const editor = edit({ ...scanner, DepreciationDuration: 3 });
  editor.setModel("PurchaseAmount", 3000);
  const saves = save(editor);
  // Changes the asset while the save waits. Validation starts over once the answer has come: a new
  // date yields its own table from 2019 on, and an emptied duration turns the save into a refusal.
  for (const [name, value] of Object.entries(change)) editor.setModel(name as keyof typeof change, value);
  expect(saves).toEqual([]);
  answerLookups();
  expect(saves).toEqual([outcome]);
});

test("after a lookup that never answers a second save succeeds, and asks about the rate only once", () => {
  const editor = edit({ ...declining, DepreciationRate: 40 });
  editor.setModel("PurchaseAmount", 3000);
  const [first, second] = [0, 1].map(() => {
    // Drops the pending lookups, as if the server had never answered. The second save refuses the
    // first one, which still waits, and asks for the fiscal year again.
    lookups.length = 0;
    const saves = save(editor);
    page.host.press("Garder mon taux (40.00 %)");
    return saves;
  });
  // No button is pressed after this answer, so the second save can only succeed if the agreed rate
  // of 40 isn't asked about again.
  answerLookups();
  expect([first, second]).toEqual([["refused"], [["2021: 1000", "2022: 1000", "2023: 1000"]]]);
});
