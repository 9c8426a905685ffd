/*
 * Words the choice of the date for checking complementary rights, as a bare ending for use after
 * "date" and as a full entry of a list. The selected item and the list items share one function,
 * so they read alike.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";

/** The date at which a patient's complementary rights are checked. */
export enum AmcRightsReferenceDateType {
  None = 0,
  ExecuteDate = 1,
  PrescriptionDate = 2,
  InvoiceDate = 3,
  ToDayDate = 4,
}

const { None, ExecuteDate, PrescriptionDate, InvoiceDate, ToDayDate } = AmcRightsReferenceDateType;

/** Follows "date". */
const toText = chooseBy("svEnums.AmcRightsReferenceDateType", {
  [None]: "",
  [ExecuteDate]: "de l'acte",
  [PrescriptionDate]: "de prescription",
  [InvoiceDate]: "de facture",
  [ToDayDate]: "du jour",
});

/**
 * ExecuteDate gives "Date de l'acte"; None gets a prompt, as there is no date to name.
 */
const toCmbText = (type: AmcRightsReferenceDateType): string =>
  type === None ? "Sélectionner un choix..." : `Date ${toText(type)}`;

export const AmcRightsReferenceDateTypeHelper = {
  toText,
  // ToDayDate has a text but isn't among these choices.
  getCmbAmcRightsReferenceDateTypes: (): AmcRightsReferenceDateType[] => [
    None,
    ExecuteDate,
    PrescriptionDate,
    InvoiceDate,
  ],
  toCmbSelectedItemText: toCmbText,
  toCmbListItemText: toCmbText,
};
