import { chooseBy } from "../../foundation/enums/chooseBy.js";

/** An invoice, or a credit note on it or on its DRE or FSE part. */
export enum InvoiceType {
  Invoice = 0,
  AssetOnInvoice = 1,
  AssetOnDRE = 2,
  AssetOnFSE = 3,
}

export const InvoiceTypeHelper = {
  toText: chooseBy("KelmEnums.InvoiceType", {
    [InvoiceType.Invoice]: "Facture",
    [InvoiceType.AssetOnInvoice]: "Avoir sur la facture",
    [InvoiceType.AssetOnDRE]: "Avoir sur la part DRE",
    [InvoiceType.AssetOnFSE]: "Avoir sur la part FSE",
  }),
};
