/*
 * Turns an invoice into the FseDre records that are kept for it, either from the reply of the
 * formatting service or, for an invoice secured later, from the invoice's own data. The format
 * mode decides which contents are needed, and the secure mode decides in which groups of the reply
 * they are found. Both paths take the contents from the same table, so a postponed invoice gets
 * the same kinds of records as a formatted one.
 */
import { SsvInvoiceFormatMode } from "../../../codes/invoices/SsvInvoiceFormatMode.js";
import { SsvInvoiceSecureMode } from "../../../codes/secureTypes/SsvInvoiceSecureMode.js";
import { FseDreContentType } from "../../../codes/transmission/FseDreContentType.js";
import type { FseDreState } from "../../../codes/transmission/FseDreState.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { buildBase64 } from "../../../foundation/objects/Json.js";
import { FseDre } from "../../../records/flows/FseDre.js";
import type { FormaterFacturesResult } from "../../../records/groups/output/FormaterFacturesResult.js";
import type { GroupFseDre } from "../../../records/groups/output/GroupFseDre.js";
import { SVDegradedDesynchoData } from "../../../records/groups/sts/SVDegradedDesynchoData.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";

const { FSE, DRE } = FseDreContentType;

/**
 * The order here is the order of the records returned, FSE before DRE. The mode None has no entry,
 * so unsecuredRecords returns before it looks here.
 */
const contentsOf = chooseBy<SsvInvoiceFormatMode, FseDreContentType[]>("svEnums.SsvInvoiceFormatMode", {
  [SsvInvoiceFormatMode.FseOnly]: [FSE],
  [SsvInvoiceFormatMode.FseAndDre]: [FSE, DRE],
  [SsvInvoiceFormatMode.DreOnly]: [DRE],
});

/**
 * The template types admit only G150 to G152 and G160 to G162, so a mistyped group name fails to
 * compile.
 */
type OutputGroups = readonly [fse: `G15${0 | 1 | 2}`, dre: `G16${0 | 1 | 2}`];

const outputGroupsOf = chooseBy<SsvInvoiceSecureMode, OutputGroups>("svEnums.SsvInvoiceSecureMode", {
  [SsvInvoiceSecureMode.SV_Vitale]: ["G150", "G160"],
  [SsvInvoiceSecureMode.SV_sans_Vitale]: ["G150", "G160"],
  [SsvInvoiceSecureMode.SV_Degraded]: ["G150", "G160"],
  [SsvInvoiceSecureMode.SV_Desynchro]: ["G151", "G161"],
  [SsvInvoiceSecureMode.SV_Visite]: ["G152", "G162"],
});

/**
 * A group may be present and yet empty. It counts as filled once its P02 is truthy, and the type
 * guard lets callers use it without a null check.
 */
export const holdsData = <Group extends GroupFseDre>(group: Group | null | undefined): group is Group =>
  Boolean(group?.P02);

/** Null where the reply lacks a record that the invoice needs. */
export function formattedRecords(invoice: Invoice, reply: FormaterFacturesResult): FseDre[] | null {
  const [fse, dre] = outputGroupsOf(invoice.getSsvInvoiceSecureMode());
  // For SV_Desynchro with FseAndDre this reads G151 and then G161. A reply without Data gives
  // undefined for each, which holdsData refuses.
  const groups = contentsOf(invoice.getSsvInvoiceFormatMode()).map((type) => reply.Data?.[type === FSE ? fse : dre]);
  // One missing group refuses the whole reply, so an invoice never ends up with its FSE but
  // without its DRE.
  return groups.every(holdsData) ? groups.map((group) => group.toFseDre(invoice.Id, reply.OS)) : null;
}

/** Records that are secured later, and hold until then what that will need. */
export function unsecuredRecords(invoice: Invoice, state: FseDreState): FseDre[] {
  const mode = invoice.getSsvInvoiceFormatMode();
  if (mode === SsvInvoiceFormatMode.None) return [];
  // The mode is stored beside the groups, and the FSE and the DRE of one invoice share the same
  // encoded data.
  const data = buildBase64(new SVDegradedDesynchoData(invoice.toFsvGroups(), mode));
  return contentsOf(mode).map((content) =>
    Object.assign(FseDre.buildToFinalizeDegradedFseOrInitialDre(content, data, invoice.Id), { Status: state }),
  );
}
