/*
 * Tells, for each state of a needed document, what to display and what the user may do with it.
 * Each answer has its own table or list, and they don't follow from one another: an Inconsistent
 * document exists, yet can be neither printed nor scanned. A new state has to be considered in
 * each of them.
 */
import { chooseBy, refuse } from "../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";
import { NotImplementedException } from "../../foundation/exceptions/NotImplementedException.js";

/** Whether the store holds the document that an invoice or a prescription needs. */
export enum eDocumentNatureConsistency {
  ExistingPaper = 0,
  Existing = 1,
  Missing = 2,
  Inconsistent = 3,
  Unnecessary = 4,
  /**
   * The document exists and can still be printed, and a new scan is allowed.
   */
  ToRescan = 5,
  /**
   * The document exists and can be printed, but canScanDocument has a refusal as its entry, not a
   * yes or no.
   */
  ToValidate = 6,
  VacciGrippe = 7,
  UnauthorizedAccess = 8,
}

const { ExistingPaper, Existing, Missing, Inconsistent, Unnecessary } = eDocumentNatureConsistency;
const { ToRescan, ToValidate, VacciGrippe, UnauthorizedAccess } = eDocumentNatureConsistency;
const enumName = "KelmEnums.eDocumentNatureConsistency";

/**
 * Shared entry of the icon, existence and scanning tables, which have no answer for VacciGrippe.
 * The state does have a text, and canBePrinted simply leaves it out.
 */
const noVacciGrippe = refuse("Le moteur SCOR ne gère pas le type VacciGrip", NotImplementedException);

/**
 * Defined apart from the helper because it is published there under two names, toText and
 * getConsistencyTooltip.
 */
const toText = chooseBy(enumName, {
  [ExistingPaper]: "Le document est envoyé en mode papier",
  [Existing]: "Le document est présent",
  [Missing]: "Le document est manquant",
  [Inconsistent]: "Un document est présent alors qu'il ne devrait pas l'être",
  [Unnecessary]: "Aucun document n'est necéssaire",
  [ToRescan]: "Le document doit être rénumérisé",
  [ToValidate]: "Le document doit être validé visuellement",
  [VacciGrippe]: "L'ordonnance n'est pas nécessaire (Vaccin antigrippal)",
  [UnauthorizedAccess]: "L'accès au fichier n'est pas autorisé",
});

/**
 * The tables differ in coverage: the icons have no entry for Unnecessary, ToValidate and
 * UnauthorizedAccess, and documentExists and canScanDocument have none for UnauthorizedAccess.
 */
export const eDocumentNatureConsistencyHelper = {
  toText,
  getConsistencyTooltip: toText,

  getConsistencyIcon: chooseBy<eDocumentNatureConsistency, string>(enumName, {
    [Existing]: "qfx qfx-doc_present svg-ged-consistency",
    [ExistingPaper]: "qfx qfx-doc_imprimante svg-ged-consistency",
    [Inconsistent]: "qfx qfx-doc_inconsistent svg-ged-consistency",
    [Missing]: "qfx qfx-doc_absent svg-ged-consistency",
    [ToRescan]: "qfx qfx-doc_rescan svg-ged-consistency",
    [VacciGrippe]: noVacciGrippe,
  }),

  documentExists: chooseBy<eDocumentNatureConsistency, boolean>(enumName, {
    [ExistingPaper]: true,
    [Existing]: true,
    [Missing]: false,
    [Inconsistent]: true,
    [Unnecessary]: false,
    [ToRescan]: true,
    [ToValidate]: true,
    [VacciGrippe]: noVacciGrippe,
  }),

  canBePrinted: isOneOf(ExistingPaper, Existing, ToRescan, ToValidate),

  canScanDocument: chooseBy<eDocumentNatureConsistency, boolean>(enumName, {
    [ExistingPaper]: true,
    [Existing]: true,
    [Missing]: true,
    [Inconsistent]: false,
    [Unnecessary]: false,
    [ToRescan]: true,
    [ToValidate]: refuse("Le ToValidate ne doit pas se produire", NotImplementedException),
    [VacciGrippe]: noVacciGrippe,
  }),
};
