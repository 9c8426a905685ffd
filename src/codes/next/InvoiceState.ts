import { chooseBy } from "../../foundation/classes/chooseBy.js";
import { isOneOf } from "../../foundation/classes/isOneOf.js";

export enum InvoiceState {
  Created = 0,
  /** Cancelled with a credit note. */
  CanceledWithAsset = 1,
  Canceled = 2,
}

const { Created, CanceledWithAsset, Canceled } = InvoiceState;

export const InvoiceStateHelper = {
  toText: chooseBy("KelmEnums.InvoiceState", {
    [Created]: "créée",
    [CanceledWithAsset]: "annulée avec avoir",
    [Canceled]: "annulée",
  }),

  /** The filter on cancelled invoices. */
  toFilterText: chooseBy<InvoiceState, string>("KelmEnums.InvoiceState", {
    [Created]: "Sans les factures annulées",
    [Canceled]: "Avec les factures annulées",
  }),

  isAtLeastCanceled: isOneOf(Canceled),
};
