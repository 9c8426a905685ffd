/*
 * Defines the filter that separates invoiced from not yet invoiced teletransmission items and
 * passes its French texts to the shared enum helper. Zero sets no restriction and reads "Toutes".
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

export enum eInvoicableTeletransmissionFilterState {
  All = 0,
  NotInvoiced = 1,
  Invoiced = 2,
}

export const eInvoicableTeletransmissionFilterStateHelper = enumHelper(
  eInvoicableTeletransmissionFilterState,
  chooseBy("eInvoicableTeletransmissionFilterState", {
    [eInvoicableTeletransmissionFilterState.All]: "Toutes",
    [eInvoicableTeletransmissionFilterState.NotInvoiced]: "Non facturées",
    [eInvoicableTeletransmissionFilterState.Invoiced]: "Facturées",
  }),
);
