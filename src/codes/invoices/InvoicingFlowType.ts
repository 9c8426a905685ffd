/*
 * Defines which documents an invoice produces and derives the decisions that depend on them: how
 * flows combine, what gets formatted and which screen or step shows the result. Combining works
 * through sets of documents: `documentsOf` expands a flow into its documents, and `flows` turns
 * the united set back into a flow. The tests for a single document use the same expansion. A new
 * flow therefore needs an entry in each table that has no fallback, and one in `documentsOf` if it
 * produces documents.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { getName } from "../../foundation/enums/Enum.js";
import { isOneOfOrRefuse } from "../../foundation/enums/isOneOf.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { InvoiceStep } from "../prescriptions/InvoiceStep.js";
import { eShowInvoiceMode } from "./eShowInvoiceMode.js";
import { SsvInvoiceFormatMode } from "./SsvInvoiceFormatMode.js";

/**
 * The documents that an invoice gives rise to. To the mandatory insurer: FSE, electronic, or FSP, on paper.
 * To the complementary insurer: DRE, electronic, or DRP, on paper.
 */
export enum InvoicingFlowType {
  None = 0,
  Fse_Only = 1,
  Fsp_Only = 2,
  Dre_Only = 3,
  Drp_Only = 4,
  Fse_And_Dre = 5,
  Fse_And_Drp = 6,
  Fsp_And_Drp = 7,
  Dre_Cancellation = 8,
  Dre_Correction = 9,
  /** Outside SESAM-Vitale. */
  Dr_HadSsiad = 10,
  /** Outside SESAM-Vitale. */
  Dr_HorsNomenclature = 11,
}

const { None, Fse_Only, Fsp_Only, Dre_Only, Drp_Only, Fse_And_Dre, Fse_And_Drp, Fsp_And_Drp } = InvoicingFlowType;
const { Dre_Cancellation, Dre_Correction, Dr_HadSsiad, Dr_HorsNomenclature } = InvoicingFlowType;
/**
 * Given to the lookup tables below, so that they all report the same enum.
 */
const enumName = "svEnums.InvoicingFlowType";

/**
 * A missing flow is accepted and counts as having no documents.
 */
type Flow = InvoicingFlowType | null | undefined;

/**
 * The order matters: `combineFlowType` joins names in this order to build its key, so the keys of
 * `flows` must follow it, "FSE+DRE" and not "DRE+FSE".
 */
const documents = ["FSE", "FSP", "DRE", "DRP"] as const;
type Document = (typeof documents)[number];

/**
 * Cancellations and corrections count as a plain DRE. None and the two flows outside SESAM-Vitale
 * take the empty fallback.
 */
const documentsOf = chooseBy<InvoicingFlowType, readonly Document[]>(
  enumName,
  {
    [Fse_Only]: ["FSE"],
    [Fsp_Only]: ["FSP"],
    [Dre_Only]: ["DRE"],
    [Drp_Only]: ["DRP"],
    [Fse_And_Dre]: ["FSE", "DRE"],
    [Fse_And_Drp]: ["FSE", "DRP"],
    [Fsp_And_Drp]: ["FSP", "DRP"],
    [Dre_Cancellation]: ["DRE"],
    [Dre_Correction]: ["DRE"],
  },
  [],
);

/** The flow of each set of documents that an invoice may have. */
const flows: { readonly [documents in string]?: InvoicingFlowType } = {
  "": None,
  FSE: Fse_Only,
  FSP: Fsp_Only,
  DRE: Dre_Only,
  DRP: Drp_Only,
  "FSE+DRE": Fse_And_Dre,
  "FSE+DRP": Fse_And_Drp,
  "FSP+DRP": Fsp_And_Drp,
};

/**
 * Builds a test that holds when the flow includes the document, alone or with another:
 * `has("FSE")` accepts `Fse_Only`, `Fse_And_Dre` and `Fse_And_Drp`.
 */
const has = (document: Document) => (flow: Flow) => documentsOf(flow).includes(document);

export const InvoicingFlowTypeHelper = {
  toText: chooseBy(enumName, {
    [None]: "Aucun",
    [Fse_Only]: "FSE",
    [Fsp_Only]: "FSP",
    [Dre_Only]: "DRE",
    [Drp_Only]: "DRP",
    [Fse_And_Dre]: "FSE+DRE",
    [Fse_And_Drp]: "FSE+DRP",
    [Fsp_And_Drp]: "FSP+DRP",
    [Dre_Cancellation]: "DRE Annulation",
    [Dre_Correction]: "DRE Rectificative",
    [Dr_HadSsiad]: "HAD-SSIAD",
    [Dr_HorsNomenclature]: "Hors Nomenclature",
  }),

  isNonSesamVitale: isOneOfOrRefuse("InvoicingFlowType", InvoicingFlowType, Dr_HadSsiad, Dr_HorsNomenclature),

  isFseAtLeast: has("FSE"),
  isFspAtLeast: has("FSP"),
  isDreAtLeast: has("DRE"),
  isDrpAtLeast: has("DRP"),

  /** The flow that gives rise to the documents of both. An insurer can't get both an electronic and a paper one. */
  combineFlowType(current: Flow, added: Flow): InvoicingFlowType {
    // May hold a document twice, or in another order than the keys of `flows`.
    const both = [...documentsOf(current), ...documentsOf(added)];
    // Filtering the fixed list sorts the names and drops duplicates. `Dre_Only` with `Fse_And_Dre`
    // collects DRE, FSE, DRE, which becomes "FSE+DRE" and gives 5. A cancellation combined with
    // None comes back as `Dre_Only`, since just its document is kept.
    const flow = flows[documents.filter((document) => both.includes(document)).join("+")];
    // Compared with undefined because None is 0: a plain truth test would refuse two flows without
    // documents.
    if (flow !== undefined) return flow;
    // Reached when the set has no flow, such as "FSE+FSP", where the mandatory insurer would get
    // two claims.
    const [name, addedName] = [current, added].map(
      (type) => `svEnums.InvoicingFlowType.${getName(InvoicingFlowType, type)}`,
    );
    throw new InvalidOperationException(`Il n'est pas possible de combiner ${name} et ${addedName}`);
  },

  /** A claim on paper is never formatted. */
  toSsvInvoiceFormatMode: chooseBy<InvoicingFlowType, SsvInvoiceFormatMode>(enumName, {
    [None]: SsvInvoiceFormatMode.None,
    [Fse_Only]: SsvInvoiceFormatMode.FseOnly,
    [Fsp_Only]: SsvInvoiceFormatMode.None,
    [Dre_Only]: SsvInvoiceFormatMode.DreOnly,
    [Drp_Only]: SsvInvoiceFormatMode.None,
    [Fse_And_Dre]: SsvInvoiceFormatMode.FseAndDre,
    [Fse_And_Drp]: SsvInvoiceFormatMode.FseOnly,
    [Fsp_And_Drp]: SsvInvoiceFormatMode.None,
    [Dre_Cancellation]: SsvInvoiceFormatMode.DreOnly,
    [Dre_Correction]: SsvInvoiceFormatMode.DreOnly,
  }),

  /** The step that shows these invoices; only a single one has a step of its own. */
  determineShowInvoiceStep(
    invoices?: readonly (InvoicingFlowType | { FlowType: InvoicingFlowType })[] | null,
  ): InvoiceStep {
    // A missing or empty list leaves `invoice` undefined, which ends in the common step.
    const [invoice, ...others] = invoices ?? [];
    const flow = typeof invoice === "object" ? invoice.FlowType : invoice;
    // Must come before the tests on the flow, which looks at the first invoice only.
    if (others.length) return InvoiceStep.ShowInvoices;
    if (flow === Dr_HadSsiad) return InvoiceStep.ShowInvoicesHADSSIAD;
    return flow === Dr_HorsNomenclature ? InvoiceStep.ShowInvoicesHn : InvoiceStep.ShowInvoices;
  },

  toShowInvoiceMode: chooseBy<InvoicingFlowType, eShowInvoiceMode>(
    enumName,
    {
      [Dr_HadSsiad]: eShowInvoiceMode.HadSsiadInvoice,
      [Dr_HorsNomenclature]: eShowInvoiceMode.HorsNomenclatureInvoice,
    },
    eShowInvoiceMode.NgapInvoice,
  ),
};
