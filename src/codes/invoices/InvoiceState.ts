/*
 * Defines the states of an invoice and words them twice, as a state and as a filter choice. The
 * filter has texts for `Created` and `Canceled` only.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";

export enum InvoiceState {
  Created = 0,
  /** Cancelled with a credit note. */
  CanceledWithAsset = 1,
  Canceled = 2,
}

const { Created, CanceledWithAsset, Canceled } = InvoiceState;
/**
 * Shared by both text tables, which describe the same enum.
 */
const enumName = "KelmEnums.InvoiceState";

export const InvoiceStateHelper = {
  toText: chooseBy(enumName, {
    [Created]: "créée",
    [CanceledWithAsset]: "annulée avec avoir",
    [Canceled]: "annulée",
  }),

  /** The filter on cancelled invoices. */
  toFilterText: chooseBy<InvoiceState, string>(enumName, {
    [Created]: "Sans les factures annulées",
    [Canceled]: "Avec les factures annulées",
  }),

  isAtLeastCanceled: isOneOf(Canceled),
};
