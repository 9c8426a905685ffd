import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

/** Which invoices a mass invoicing takes. */
export enum eMassInvoiceKind {
  All = 0,
  AllExceptHadAndPaper = 1,
  OnlyHadAndPaper = 2,
}

export const eMassInvoiceKindHelper = enumHelper(
  eMassInvoiceKind,
  chooseBy<eMassInvoiceKind, string>(
    "kelm.enums.eMassInvoiceKind",
    {
      [eMassInvoiceKind.All]: "Toutes les factures",
      [eMassInvoiceKind.AllExceptHadAndPaper]: "Toutes sauf HAD / Papier",
      [eMassInvoiceKind.OnlyHadAndPaper]: "Uniquement HAD / Papier",
    },
    "",
  ),
);
