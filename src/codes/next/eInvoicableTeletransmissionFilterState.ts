import { chooseBy } from "../../foundation/classes/chooseBy.js";
import { enumHelper } from "../../foundation/classes/enumHelper.js";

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
