/*
 * Gathers the French texts, icon classes and choice lists of the accountancy pages. Most members
 * are lookups made by chooseBy from an enum value to a text, and the choice lists pass an ordered
 * selection of values through the same lookups, so a list and a single text agree. Headings of tax
 * return boxes take further options, so their table holds functions instead of texts. The writing
 * guide texts put all four financial movements under one name, while the movement texts and icons
 * tell them apart.
 */
import { chooseBy, refuse } from "../../foundation/enums/chooseBy.js";
import { toChoices } from "../../foundation/enums/enumHelper.js";
import { InvalidEnumException } from "../../foundation/exceptions/InvalidEnumException.js";
import { eAccountancyWritingMainType } from "./eAccountancyWritingMainType.js";
import { eAccountancyWritingType } from "./eAccountancyWritingType.js";
import { eEditionPrintDetailType } from "./eEditionPrintDetailType.js";
import { eTravellingExpensesType } from "./eTravellingExpensesType.js";
import { eWritingValidationType } from "./eWritingValidationType.js";
import { ePayerType } from "./payments/ePayerType.js";
import { ePaymentMode } from "./payments/ePaymentMode.js";
import {
  eAccountancyTaxReturnReportType,
  eAccountancyTaxReturnReportTypeHelper,
} from "./taxes/eAccountancyTaxReturnReportType.js";

const { CheckDeposit, CashDeposit, BankTransfer, CashWithdrawal } = eAccountancyWritingType;
/**
 * Undefined has an entry only in the text for the action button, where it reads as a financial
 * movement.
 */
const { Undefined, Inflow, Outflow, VariousOperation } = eAccountancyWritingType;

/**
 * The payer list below is built from these texts, so a new payer type needs an entry here and a
 * place in that list.
 */
const payerTypeText = chooseBy("KelmEnums.Compta.ePayerType", {
  [ePayerType.None]: "Aucun",
  [ePayerType.Patient]: "Patient",
  [ePayerType.Amo]: "Caisse",
  [ePayerType.Amc]: "Mutuelle",
  [ePayerType.HadSsiad]: "HAD/SSIAD",
  [ePayerType.Other]: "Autre",
});

/**
 * Tip and Package are offered for expenses but not for revenues, though both have a text.
 */
const { Cash, Check, Tip, Transfer, CreditCard, Private, Package } = ePaymentMode;

const paymentModeText = chooseBy<ePaymentMode, string>(
  "KelmEnums.Compta.ePaymentMode",
  {
    [Cash]: "Espèces",
    [Check]: "Chèque",
    [Tip]: "TIP",
    [Transfer]: "Virement",
    [CreditCard]: "CB",
    [Private]: "Privé",
    [Package]: "Forfait",
  },
  "",
);

/**
 * Covers the four movements between accounts only. Inflow, Outflow and VariousOperation have no
 * entry, and no fallback is given, so pass only movement types here.
 */
const financialMovementTypeText = chooseBy<eAccountancyWritingType, string>(
  "KelmEnums.Compta.eAccountancyWritingType",
  {
    [CheckDeposit]: "Dépôt de chèques",
    [CashDeposit]: "Dépôt d'espèces",
    [BankTransfer]: "Virement entre comptes pros",
    [CashWithdrawal]: "Retrait d'espèces à usage pro",
  },
);

const { None, Report2035, Report2036 } = eAccountancyTaxReturnReportType;

/**
 * The outer call fixes the report and the inner one takes the options that the caller gives after
 * the type. For Report2036, no option gives "Case 2036", withWordWrap puts a line break tag in
 * place of the space, and onlyNumber gives "2036" whatever withWordWrap says.
 */
const taxReturnBoxText =
  (type: eAccountancyTaxReturnReportType) =>
  (onlyNumber = false, withWordWrap = false): string => {
    // The number is the text of the report type itself, so a change of that text also changes
    // these headings.
    const number = eAccountancyTaxReturnReportTypeHelper.toText(type);
    // The break is markup within the text, so it shows as a new line only where the heading is
    // rendered as HTML.
    return onlyNumber ? number : `Case${withWordWrap ? "</br>" : " "}${number}`;
  };

/**
 * It is a function so that the error arises only when None is looked up; a throw written straight
 * into the table would stop the module from loading. The sentence takes the place of the enum name
 * in the exception's message, which the test checks word for word.
 */
const refuseMissingTaxReturn = (): never => {
  throw new InvalidEnumException("La comptabilité doit être liée à une déclaration fiscale.", None);
};

/** The texts, icons and choice lists of the accountancy pages. */
export const eComptaHelper = {
  payerTypeText,
  // Like the other choice lists here, it is a function and builds its list at each call. The order
  // of the array is the order of the choices, and None is offered as a choice too.
  payerTypeDataSource: () =>
    toChoices(
      [ePayerType.None, ePayerType.Patient, ePayerType.Amo, ePayerType.Amc, ePayerType.HadSsiad, ePayerType.Other],
      payerTypeText,
    ),

  paymentModeText,
  // Five of the seven payment modes, in display order rather than in the order of the enum.
  paymentModeRevenueDataSource: () => toChoices([Cash, Check, CreditCard, Private, Transfer], paymentModeText),
  // All seven payment modes; a new mode must be added here by hand to be offered.
  paymentModeExpenseDataSource: () =>
    toChoices([Cash, Check, CreditCard, Tip, Transfer, Package, Private], paymentModeText),

  financialMovementTypeText,
  // These are exactly the four types that have a movement text and an icon, so a type added here
  // needs both.
  financialMovementTypeDataSource: () =>
    toChoices([CheckDeposit, CashDeposit, BankTransfer, CashWithdrawal], financialMovementTypeText),
  financialMovementTypeIcon: chooseBy<eAccountancyWritingType, string>("KelmEnums.Compta.eAccountancyWritingType", {
    [CheckDeposit]: "qfx qfx-check_deposit svgb-check-deposit",
    [CashDeposit]: "qfx qfx-cash_deposit svgb-cash-deposit",
    [BankTransfer]: "qfx qfx-bank_transfer svgb-bank-transfer",
    [CashWithdrawal]: "qfx qfx-cash_withdrawal svgb-cash-withdrawal",
  }),

  /** The heading of the boxes of a tax return. */
  accountancyTaxReturnReportTypeText: chooseBy<
    eAccountancyTaxReturnReportType,
    string,
    [onlyNumber?: boolean, withWordWrap?: boolean]
  >("KelmEnums.Compta.eAccountancyTaxReturnReportType", {
    [None]: refuseMissingTaxReturn,
    [Report2035]: taxReturnBoxText(Report2035),
    [Report2036]: taxReturnBoxText(Report2036),
  }),

  editionPrintDetailTypeText: chooseBy("accountancyEditionDdlHelper.eEditionPrintDetail", {
    [eEditionPrintDetailType.Detail]: "Détail",
    [eEditionPrintDetailType.Summary]: "Récapitulatif",
    [eEditionPrintDetailType.All]: "Détail et récapitulatif",
  }),

  editionPrintTravellingExpensesTypeText: chooseBy("accountancyEditionDdlHelper.eEditionPrintDetail", {
    [eTravellingExpensesType.KmBundle]: "Appliquer le forfait Km",
    [eTravellingExpensesType.RealCoast]: "Comptabiliser les frais réels",
  }),

  writingValidationTypeText: chooseBy(
    "KelmEnums.Compta.eWritingValidationType",
    {
      [eWritingValidationType.NotValidated]: "Non validées",
      [eWritingValidationType.Validated]: "Validées",
      [eWritingValidationType.Both]: "Toutes",
    },
    refuse("eWritingValidationType"),
  ),

  /** The kind of a writing guide, which is a stored writing without amounts. */
  accountancyWritingGuideTypeText: chooseBy<eAccountancyWritingType, string>(
    "KelmEnums.Compta.eAccountancyWritingType",
    {
      [Inflow]: "Recettes",
      [Outflow]: "Dépenses",
      [VariousOperation]: "Opérations diverses",
      [CheckDeposit]: "Mouvement financier",
      [CashDeposit]: "Mouvement financier",
      [BankTransfer]: "Mouvement financier",
      [CashWithdrawal]: "Mouvement financier",
    },
    refuse("eAccountancyWritingType"),
  ),

  accountancyWritingGuideTypeTextForActionButton: chooseBy<eAccountancyWritingType, string>(
    "KelmEnums.Compta.eAccountancyWritingType",
    {
      [Inflow]: "une recette",
      [Outflow]: "une dépense",
      [VariousOperation]: "une opération diverse",
      [CheckDeposit]: "un mouvement financier",
      [CashDeposit]: "un mouvement financier",
      [BankTransfer]: "un mouvement financier",
      [CashWithdrawal]: "un mouvement financier",
      [Undefined]: "un mouvement financier",
    },
    refuse("eAccountancyWritingType"),
  ),

  accountancyWritingTypeText: chooseBy(
    "KelmEnums.Compta.eAccountancyWritingMainType",
    {
      [eAccountancyWritingMainType.Revenue]: "la recette",
      [eAccountancyWritingMainType.Expense]: "la dépense",
      [eAccountancyWritingMainType.VariousOperation]: "l'opération diverse",
      [eAccountancyWritingMainType.FinancialMovement]: "le mouvement financier",
    },
    refuse("eAccountancyWritingMainType"),
  ),
};
