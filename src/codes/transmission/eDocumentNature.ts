/*
 * Describes the natures of documents: their texts in four forms, a few tests, and the icons and
 * tooltips that show whether a document is there. A nature of the store may arrive with IsNotScor
 * added to it, so the texts and the photo and viewer tests first pass it through withoutFlag.
 * isNotScor gets the nature untouched, since the flag is what it looks for. The icons and tooltips
 * don't depend on the nature.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { hasSomeOf } from "../../foundation/enums/isOneOf.js";
import { eDocumentNatureConsistency, eDocumentNatureConsistencyHelper } from "./eDocumentNatureConsistency.js";

/** What a document is. SCOR is the sending of an invoice's scanned papers to the health insurance. */
export enum eDocumentNature {
  /**
   * Has no short text and no drop-down text: both are empty, as for X_NC.
   */
  X_AD = 0,
  /** Prescription. */
  ORDN = 1,
  /** Paper care sheet. */
  FSNC = 2,
  /** DSI prescription. */
  DSIP = 3,
  /** Other piece. */
  AUTP = 4,
  /** Not concerned by SCOR. */
  X_NC = 5,

  // From here on, natures of the document store alone.
  AttestationAmo = 256,
  AttestationAmc = 257,
  /** Request for prior agreement. */
  DEP = 258,
  DSISummary = 259,
  Photo = 260,
  Other = 261,
  PatientTemp = 262,
  IsolatedCare = 263,
  /**
   * Kept out of the GED viewer by showNatureOnGedViewer; its drop-down text is that of an unknown
   * nature.
   */
  Halbur = 264,

  /** A flag that the natures of the store may carry. */
  IsNotScor = 16384,
}

const { AttestationAmo, Photo, Halbur, IsNotScor } = eDocumentNature;

/**
 * The helper reads these by position, 0 to 3, so a change of order must be made in each row, in
 * the fallback and in the helper's indexes.
 */
type Texts = readonly [text: string, withArticle: string, short: string, inList: string];
type Nature = eDocumentNature | null | undefined;

/**
 * The last argument is the row for a nature without an entry. A SCOR nature with the flag ends
 * there: 16384 + 1 = 16385 lies below 16384 + 256 = 16640, so withoutFlag leaves it as it is.
 */
const textsOf = chooseBy<eDocumentNature, Texts>(
  "KelmEnums.eDocumentNature",
  {
    [eDocumentNature.X_AD]: ["X_AD", "X_AD", "", ""],
    [eDocumentNature.ORDN]: ["Ordonnance (ORDN)", "une Ordonnance (ORDN)", "ORDN", "ORDN"],
    [eDocumentNature.FSNC]: ["Feuille de soins papier (FSNC)", "une Feuille de soins papier (FSNC)", "FSNC", "FSNC"],
    [eDocumentNature.DSIP]: ["Prescription DSI (DSIP)", "une Prescription DSI (DSIP)", "DSIP", "DSIP"],
    [eDocumentNature.AUTP]: ["Autre pièce (AUTP)", "une autre pièce (AUTP)", "AUTP", "Autre pièce"],
    [eDocumentNature.X_NC]: ["Non concerné par SCOR", "Non concerné par SCOR", "", ""],
    [eDocumentNature.AttestationAmo]: ["Attestation Sécu", "une Attestation Sécu", "AMO", "Attestation sécu"],
    [eDocumentNature.AttestationAmc]: [
      "Attestation complémentaire",
      "une Attestation complémentaire",
      "AMC",
      "Attestation complémentaires",
    ],
    [eDocumentNature.DEP]: [
      "Demande d'Accord Préalable",
      "une Demande d'Accord Préalable",
      "DEP",
      "Demande d'accord préalable",
    ],
    [eDocumentNature.DSISummary]: ["Résumé DSI", "un Résumé DSI", "DSI", "Résumé DSI"],
    [eDocumentNature.Photo]: ["Photo", "une Photo", "PHOTO", "Photo"],
    [eDocumentNature.Other]: ["Document", "un document", "AUTRE", "Autre"],
    [eDocumentNature.PatientTemp]: ["Nature inconnue", "Nature inconnue", "TEMP", "Temporaire"],
    [eDocumentNature.IsolatedCare]: ["Acte isolé", "un Acte Isolé", "ACTE", "Acte isolé"],
    [eDocumentNature.Halbur]: ["Document Halbur", "un document Halbur", "HALBUR", "Nature inconnue"],
    [eDocumentNature.IsNotScor]: ["Nature inconnue", "Nature inconnue", "NOT SCOR", "NOT SCOR"],
  },
  ["Nature inconnue", "Nature inconnue", "Nature inconnue", "Nature inconnue"],
);

/** A nature of the store, freed of its flag; anything else as it is. */
const withoutFlag = (nature: Nature): Nature =>
  nature != null && nature >= IsNotScor + AttestationAmo ? nature - IsNotScor : nature;

/**
 * The path has no leading slash, so as a URL it resolves against the base of the page.
 */
const getIcon = (fileName: string): string => `Content/images/scor/${fileName}`;

export const eDocumentNatureHelper = {
  // With the article, a flagged photo 16644 becomes 16644 - 16384 = 260 and gives "une Photo". The
  // bare flag 16384 isn't reduced and finds its own row.
  toText: (nature: Nature, withArticle = false): string => textsOf(withoutFlag(nature))[withArticle ? 1 : 0],
  toShortText: (nature: Nature): string => textsOf(withoutFlag(nature))[2],
  toDropDownListText: (nature: Nature): string => textsOf(withoutFlag(nature))[3],

  // False for 264 and for its flagged form 16648; a null or undefined nature gives true.
  showNatureOnGedViewer: (nature: Nature): boolean => withoutFlag(nature) !== Halbur,
  isPhoto: (nature: Nature): boolean => withoutFlag(nature) === Photo,
  isNotScor: hasSomeOf(IsNotScor),

  getIcon,
  getExistingIcon: () => getIcon("doc_present.png"),
  getPaperIcon: () => getIcon("doc_imprimante.png"),
  getMissingIcon: () => getIcon("doc_absent.png"),

  // The tooltips borrow the sentences of the consistency states, so a change of wording there
  // shows here too.
  getExistingTooltip: () => eDocumentNatureConsistencyHelper.toText(eDocumentNatureConsistency.Existing),
  getPaperTooltip: () => eDocumentNatureConsistencyHelper.toText(eDocumentNatureConsistency.ExistingPaper),
  getMissingTooltip: () => eDocumentNatureConsistencyHelper.toText(eDocumentNatureConsistency.Missing),
};
