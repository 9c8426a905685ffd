import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { globals } from "../../../shared.js";
import { CategoryCode } from "./CategoryCode.js";
import { eSpecialityCodeHelper } from "./eSpecialityCodeHelper.js";
import { SpecialityCode } from "./SpecialityCode.js";

const enumName = "svEnums.CategoryCode";

/** A professional, a situation of their card or a prescriber; or the invoicing number itself. */
type Invoicer = string | { readonly InvoicingNumber?: string | null } | null | undefined;

/** Says nothing of the number's validity. */
function getCategoryCode(invoicer: Invoicer): CategoryCode {
  const number = typeof invoicer === "string" ? invoicer : invoicer?.InvoicingNumber;
  const digit = /^\d\d(\d)/.exec(number ?? "")?.[1];
  return digit === undefined ? CategoryCode.None : Number(digit);
}

const toText = chooseBy<CategoryCode, string>(
  enumName,
  {
    [CategoryCode.Etablissement]: "Etablissement",
    [CategoryCode.Medecin]: "Médecin",
    [CategoryCode.Pharmacie]: "Pharmacie",
    [CategoryCode.Laboratoire]: "Laboratoire",
    [CategoryCode.Dentiste]: "Dentiste",
    [CategoryCode.SageFemme]: "Sage-Femme",
    [CategoryCode.Infirmier]: "Infirmier",
    [CategoryCode.MasseurKine]: "Masseur-Kinésithérapeute",
    [CategoryCode.Pedicure]: "Pedicure",
    [CategoryCode.Orthophoniste_Orthoptiste]: "Orthophoniste-Orthoptiste",
  },
  "Catégorie inconnue",
);

/** The categories of a nursing practice: nurses, the health centre, or both. */
function nursingCategories(): [CategoryCode] | [CategoryCode, CategoryCode] {
  if (globals.KelmConfig.isOnlyCentreSanteHps()) return [CategoryCode.Etablissement];
  if (globals.KelmConfig.isOnlyInfirmierHps()) return [CategoryCode.Infirmier];
  return [CategoryCode.Etablissement, CategoryCode.Infirmier];
}

export const CategoryCodeHelper = {
  getCategoryCode,

  isHealthCenter: (invoicer: Invoicer): boolean => getCategoryCode(invoicer) === CategoryCode.Etablissement,

  toText,

  toTextWithCode: (code: CategoryCode): string =>
    `${code} - ${code === CategoryCode.Etablissement ? "Centre de Santé" : toText(code)}`,

  /** The speciality of a category, or null when it has several. */
  toSpecialityCode: chooseBy<CategoryCode, SpecialityCode | null>(
    enumName,
    {
      [CategoryCode.None]: SpecialityCode.None,
      [CategoryCode.Infirmier]: SpecialityCode.Infirmier,
      [CategoryCode.MasseurKine]: SpecialityCode.MasseurKine,
      [CategoryCode.SageFemme]: SpecialityCode.SageFemme,
      [CategoryCode.Pedicure]: SpecialityCode.Pedicure,
    },
    null,
  ),

  /** The category that the configured speciality implies, if there is only one. */
  getDefaultCategoryCode(): CategoryCode {
    if (eSpecialityCodeHelper.isNurse()) {
      const [category, other] = nursingCategories();
      return other === undefined ? category : CategoryCode.None;
    }
    if (eSpecialityCodeHelper.isKine()) return CategoryCode.MasseurKine;
    return eSpecialityCodeHelper.isLikeKine() ? CategoryCode.Orthophoniste_Orthoptiste : CategoryCode.None;
  },

  /** The categories whose AMC conventions and groupings are imported and shown. */
  getApplicableCategoryCodes(): CategoryCode[] {
    if (eSpecialityCodeHelper.isNurse()) return nursingCategories();
    return eSpecialityCodeHelper.isLikeKine() ? [CategoryCode.MasseurKine] : [];
  },
};
