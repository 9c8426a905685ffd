import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { InvoiceStepHelper } from "../prescriptions/InvoiceStep.js";

/** The kind of an invoice screen. */
export enum eShowInvoiceMode {
  NgapInvoice = 0,
  HadSsiadInvoice = 1,
  /** Outside the nomenclature. */
  HorsNomenclatureInvoice = 2,
  /** The payments of invoices. */
  TrackingInvoice = 3,
  /** A payment return (RSP) that matches no invoice. */
  UnclosedRsp = 4,
}

const { NgapInvoice, HadSsiadInvoice, HorsNomenclatureInvoice, TrackingInvoice, UnclosedRsp } = eShowInvoiceMode;
const enumName = "KelmEnums.eShowInvoiceMode";

type InvoiceNumber = string | number | null;

const ofInvoices = (several: boolean, invoiceNumber: InvoiceNumber): string =>
  several ? "de vos factures" : `de la facture n° ${invoiceNumber ?? ""}`;

const titleOf = chooseBy<eShowInvoiceMode, string, [title: string, several: boolean, invoiceNumber: InvoiceNumber]>(
  enumName,
  {
    [NgapInvoice]: (title) => title,
    [HadSsiadInvoice]: (title) => `${title} HAD / SSIAD`,
    [HorsNomenclatureInvoice]: (title) => `${title} Hors Nomenclature`,
    [TrackingInvoice]: (_, several, invoiceNumber) => `Suivi du paiement ${ofInvoices(several, invoiceNumber)}`,
    [UnclosedRsp]: (_, several, invoiceNumber) =>
      `RSP non-rapproché ${several || invoiceNumber ? ofInvoices(several, invoiceNumber) : ""}`,
  },
);

const toShowInvoiceViewName = chooseBy(enumName, {
  [NgapInvoice]: "ShowInvoices",
  [HadSsiadInvoice]: "ShowInvoicesHADSSIAD",
  [HorsNomenclatureInvoice]: "ShowInvoicesHn",
  [TrackingInvoice]: "ShowInvoiceTracking",
  [UnclosedRsp]: "ShowUnclosedRsp",
});

export const eShowInvoiceModeHelper = {
  toShowInvoiceTitle: (mode: eShowInvoiceMode, several: boolean, invoiceNumber: InvoiceNumber = null): string =>
    titleOf(mode, several ? "Vos factures" : "Facture", several, invoiceNumber),

  toShowInvoiceViewName,
  toViewUrl: (mode: eShowInvoiceMode): string => InvoiceStepHelper.buildViewUrl(toShowInvoiceViewName(mode)),
};
