import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { toChoices } from "../../foundation/enums/enumHelper.js";
import { globals } from "../../shared.js";

/** The filters of the invoice lists. */
export enum eFilterInvoiceType {
  All = 0,
  NotTransmitted = 1,
  Transmitted = 2,
  Acquitted = 3,
  /** Paid in part or in full. */
  AnyPayment = 4,
  Unpaid = 5,
  Rejected = 6,
  PaperInvoice = 7,
  /** As told by the teletransmission state. */
  PaymentReceived = 8,
  /** Unpaid items that an invoicer of the free-time offer must check. */
  SketInvoicerToControl = 9,
  /** The same items, as its client sees them. */
  SketClientToControl = 10,
}

const { All, NotTransmitted, Transmitted, Acquitted, AnyPayment, Unpaid, Rejected, PaperInvoice, PaymentReceived } =
  eFilterInvoiceType;
const { SketInvoicerToControl, SketClientToControl } = eFilterInvoiceType;

const toText = chooseBy("eFilterInvoiceType", {
  [All]: "Tous les états",
  [NotTransmitted]: "Non transmise",
  [Transmitted]: "Transmise",
  [Acquitted]: "Acquittée",
  [AnyPayment]: "Payée",
  [Unpaid]: "Non payée",
  [Rejected]: "Rejetée",
  [PaperInvoice]: "Facture papier",
  [PaymentReceived]: "Paiement reçu",
  [SketInvoicerToControl]: "A contrôler",
  [SketClientToControl]: "A contrôler",
});

const getDataSource = (filters: readonly eFilterInvoiceType[]) => toChoices(filters, toText);

/** The filter that only a user of the free-time offer has. */
function sketFilters(): eFilterInvoiceType[] {
  if (globals.KelmConfig.isSketClient()) return [SketClientToControl];
  return globals.KelmConfig.isSketInvoicer() ? [SketInvoicerToControl] : [];
}

export const eFilterInvoiceTypeHelper = {
  toText,
  getDataSource,
  dataSourceForUnpaid: () => getDataSource([...sketFilters(), Unpaid, AnyPayment]),
  dataSourceForAllInvoice: () =>
    getDataSource([All, NotTransmitted, Transmitted, Acquitted, PaymentReceived, Rejected, PaperInvoice]),
};
