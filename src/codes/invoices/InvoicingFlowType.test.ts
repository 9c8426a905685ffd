/*
 * Checks how invoicing flows combine, which of them get formatted, and which screen and step show
 * them. The combination and format tests run over every member of the enum, so a new flow changes
 * their expected tables. The last test covers the texts for the contents of a transmission.
 */
import { expect, test } from "vitest";
import { getValues } from "../../foundation/enums/Enum.js";
import { InvoiceStep } from "../prescriptions/InvoiceStep.js";
import { FseDreContentType, FseDreContentTypeHelper } from "../transmission/FseDreContentType.js";
import { eShowInvoiceMode } from "./eShowInvoiceMode.js";
import { InvoicingFlowType, InvoicingFlowTypeHelper } from "./InvoicingFlowType.js";
import { SsvInvoiceFormatMode } from "./SsvInvoiceFormatMode.js";

const { combineFlowType, determineShowInvoiceStep, toShowInvoiceMode } = InvoicingFlowTypeHelper;
const { Fse_Only, Fsp_Only, Dre_Only, Fse_And_Drp, Dr_HadSsiad, Dr_HorsNomenclature } = InvoicingFlowType;
const flows = getValues(InvoicingFlowType) as InvoicingFlowType[];
/**
 * One past the last member, 11, to stand for a value that the enum doesn't know.
 */
const unknown = 12 as InvoicingFlowType;

/**
 * Turns any exception into "x", so that refusals fit in the same table as results.
 */
const orRefusal = (act: () => number) => {
  try {
    return act();
  } catch {
    return "x";
  }
};

test("two flows combine into the one with the documents of both, or are refused", () => {
  const table = flows.map((current) =>
    flows.map((added) => orRefusal(() => combineFlowType(current, added))).join(" "),
  );
  // Rows are the current flow and columns the added one, both from 0 to 11. Row 1, column 3 is FSE
  // with DRE, which gives 5; row 1, column 2 asks for an FSE and an FSP, which is refused. Rows 10
  // and 11 equal row 0 because these flows add no documents.
  expect(table).toEqual([
    "0 1 2 3 4 5 6 7 3 3 0 0",
    "1 1 x 5 6 5 6 x 5 5 1 1",
    "2 x 2 x 7 x x 7 x x 2 2",
    "3 5 x 3 x 5 x x 3 3 3 3",
    "4 6 7 x 4 x 6 7 x x 4 4",
    "5 5 x 5 x 5 x x 5 5 5 5",
    "6 6 x x 6 x 6 x x x 6 6",
    "7 x 7 x 7 x x 7 x x 7 7",
    "3 5 x 3 x 5 x x 3 3 3 3",
    "3 5 x 3 x 5 x x 3 3 3 3",
    "0 1 2 3 4 5 6 7 3 3 0 0",
    "0 1 2 3 4 5 6 7 3 3 0 0",
  ]);
  // A missing flow counts as one without documents.
  expect(combineFlowType(null, Fse_And_Drp)).toBe(Fse_And_Drp);
  expect(() => combineFlowType(Fsp_Only, Dre_Only)).toThrow(
    "Il n'est pas possible de combiner svEnums.InvoicingFlowType.Fsp_Only et svEnums.InvoicingFlowType.Dre_Only",
  );
});

test("only what is electronic gets formatted", () => {
  const { toSsvInvoiceFormatMode } = InvoicingFlowTypeHelper;
  const { None, FseOnly, FseAndDre, DreOnly } = SsvInvoiceFormatMode;
  // The two flows outside SESAM-Vitale have no format and are refused, whereas None and the paper
  // flows give the mode None.
  expect(flows.map((flow) => orRefusal(() => toSsvInvoiceFormatMode(flow)))).toEqual([
    ...[None, FseOnly, None, DreOnly, None, FseAndDre, FseOnly, None, DreOnly, DreOnly],
    ...["x", "x"],
  ]);
});

test("a flow outside SESAM-Vitale has a screen of its own, and a step when it stands alone", () => {
  expect(flows.filter(InvoicingFlowTypeHelper.isNonSesamVitale)).toEqual([Dr_HadSsiad, Dr_HorsNomenclature]);
  expect(() => InvoicingFlowTypeHelper.isNonSesamVitale(null)).toThrow("« InvoicingFlowType »");

  // An unknown or missing flow falls back to the ordinary screen instead of being refused.
  expect([Dr_HadSsiad, Dr_HorsNomenclature, Fse_Only, unknown, null].map((flow) => toShowInvoiceMode(flow))).toEqual([
    eShowInvoiceMode.HadSsiadInvoice,
    eShowInvoiceMode.HorsNomenclatureInvoice,
    ...Array(3).fill(eShowInvoiceMode.NgapInvoice),
  ]);

  // The step accepts a bare flow or an object that carries one. Two invoices of the same special
  // flow still go to the common step.
  const { ShowInvoices, ShowInvoicesHADSSIAD, ShowInvoicesHn } = InvoiceStep;
  expect(determineShowInvoiceStep([Dr_HorsNomenclature])).toBe(ShowInvoicesHn);
  expect(determineShowInvoiceStep([{ FlowType: Dr_HadSsiad }])).toBe(ShowInvoicesHADSSIAD);
  expect(determineShowInvoiceStep([{ FlowType: Fse_Only }])).toBe(ShowInvoices);
  expect(determineShowInvoiceStep([Dr_HadSsiad, Dr_HadSsiad])).toBe(ShowInvoices);
  expect(determineShowInvoiceStep([])).toBe(ShowInvoices);
  expect(determineShowInvoiceStep(null)).toBe(ShowInvoices);
});

// The order is fixed too: DRE before FSE in the list still reads "FSE+DRE".
test("a list of contents names each kind once", () => {
  const { None, FSE, DRE } = FseDreContentType;
  const { toText } = FseDreContentTypeHelper;
  expect([toText(None), toText([DRE, FSE, DRE]), toText([FSE, FSE]), toText([])]).toEqual([
    "???",
    "FSE+DRE",
    "FSE",
    "",
  ]);
  expect(() => toText([FSE, 7 as FseDreContentType])).toThrow("svEnums.FseDreContentType");
});
