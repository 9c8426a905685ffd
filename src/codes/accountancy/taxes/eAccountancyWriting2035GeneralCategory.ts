/*
 * Sorts writings into the categories of the form 2035 and gives their French labels. The enum
 * mixes categories that a user can meet as a choice with two special values, DontKnow and Revenue,
 * whose limits are noted beside them. The labels go through chooseBy, which picks the one that
 * belongs to the number.
 */
import { chooseBy } from "../../../foundation/enums/chooseBy.js";

/** The category of a writing on the tax form 2035. */
export enum eAccountancyWriting2035GeneralCategory {
  Other = 0,
  Overage = 1,
  ExternalServices = 2,
  FinancialExpense = 3,
  OtherManagementFees = 4,
  PersonalSocialFees = 5,
  TravellingExpense = 6,
  TerritorialTaxe = 7,
  EquipmentRental = 8,
  RentAndCharge = 9,
  DuesAndTaxes = 10,
  Purchase = 11,
  MiscellaneousLoss = 12,
  /** Never sent to the server. */
  DontKnow = 13,
  /** Set by the server only. */
  Revenue = 14,
  /**
   * An ordinary category although it follows the two special values, so a range test that stops at
   * MiscellaneousLoss would miss it.
   */
  PersonnelCost = 15,
}

/**
 * Revenue has no label here. chooseBy throws for a value without a case, as the kilometre tests
 * show for None, so a caller must not ask for the text of a revenue.
 */
export const eAccountancyWriting2035GeneralCategoryHelper = {
  toText: chooseBy<eAccountancyWriting2035GeneralCategory, string>("eAccountancyWriting2035GeneralCategory", {
    [eAccountancyWriting2035GeneralCategory.Other]: "Autre",
    [eAccountancyWriting2035GeneralCategory.Overage]: "Excédent",
    [eAccountancyWriting2035GeneralCategory.ExternalServices]: "Services extérieurs",
    [eAccountancyWriting2035GeneralCategory.FinancialExpense]: "Frais financiers",
    [eAccountancyWriting2035GeneralCategory.OtherManagementFees]: "Autres frais de gestion",
    [eAccountancyWriting2035GeneralCategory.PersonalSocialFees]: "Charges sociales perso.",
    [eAccountancyWriting2035GeneralCategory.TravellingExpense]: "Frais de déplacements",
    [eAccountancyWriting2035GeneralCategory.TerritorialTaxe]: "TFSE",
    [eAccountancyWriting2035GeneralCategory.EquipmentRental]: "Location de matériel",
    [eAccountancyWriting2035GeneralCategory.RentAndCharge]: "Loyer et charges",
    [eAccountancyWriting2035GeneralCategory.DuesAndTaxes]: "Impôts et taxes",
    [eAccountancyWriting2035GeneralCategory.Purchase]: "Achats",
    [eAccountancyWriting2035GeneralCategory.MiscellaneousLoss]: "Pertes diverses",
    [eAccountancyWriting2035GeneralCategory.DontKnow]: "Je ne sais pas",
    [eAccountancyWriting2035GeneralCategory.PersonnelCost]: "Frais de personnel",
  }),
};
