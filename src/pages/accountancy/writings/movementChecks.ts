/*
 * Assembles the checks of a movement of money between a departure and an arrival account, each
 * held by its own main line. The list starts with the date, type and label, goes on with the two
 * treasury accounts and the breakdown lines, and ends with the balance. A cheque deposit and the
 * other movements differ in two places: whether the amount is checked, and how many breakdown
 * lines are accepted.
 */
import { eAccountType } from "../../../codes/accountancy/eAccountType.js";
import { AccountancyWriting } from "../../../records/accountancy/AccountancyWriting.js";
import { AccountancyWritingLine } from "../../../records/accountancy/AccountancyWritingLine.js";
import type { Check } from "../../../services/popups/inputsValidation.js";
import { refuseIf } from "../refuseIf.js";
import type { EditFinancialMovementViewModel as Movement } from "./EditFinancialMovementViewModel.js";
import { amountCheck, balanceCheck, dateChecks, labelCheck, lacksAccount } from "./lineChecks.js";
import type { Line } from "./writingLines.js";

const { AMOUNT, FISCAL_YEAR_ACCOUNT_ID } = AccountancyWritingLine.properties;

export function movementChecks(movement: Movement): Check[] {
  const { departureMainLine: departure, arrivalMainLine: arrival } = movement;
  // Read once, while the list is built, unlike the conditions inside the checks. A list built
  // before the type changes keeps the branches of the former type, so it has to be built anew.
  const isDeposit = movement.isCheckDeposit();
  return [
    ...dateChecks(departure),
    refuseIf(
      () => movement.model.AccountancyWritingType == null,
      AccountancyWriting.properties.ACCOUNTANCY_WRITING_TYPE,
      "Le type doit être renseigné.",
      "Type requis",
    ),
    labelCheck(departure),
    // The amount of a deposit isn't typed: it follows from the cheques.
    ...(isDeposit ? [] : typedAmountChecks(departure)),
    ...treasuryChecks(movement, departure, "de départ", () => movement.getDepartureTreasuryAccountType()),
    ...treasuryChecks(movement, arrival, "d'arrivée", () => movement.getArrivalTreasuryAccountType()),
    ...(isDeposit ? depositChecks(movement) : singleLineChecks(movement)),
    balanceCheck(movement),
  ];
}

/**
 * An amount of null fails the first check and 0 the second; -5 would pass both.
 */
const typedAmountChecks = (mainLine: Line): Check[] => [
  amountCheck(mainLine),
  refuseIf(() => mainLine.amount === 0, AMOUNT, "Le montant doit être différent de 0.", "Montant invalide"),
];

/**
 * `getType` is a function so that the expected account type is asked for when the check runs,
 * after the user's last change of type.
 */
const treasuryChecks = (movement: Movement, line: Line, side: string, getType: () => eAccountType): Check[] => [
  refuseIf(
    () => lacksAccount(line),
    FISCAL_YEAR_ACCOUNT_ID,
    `Le compte ${side} doit être renseigné.`,
    `Compte ${side} requis`,
  ),
  refuseIf(
    () => !movement.hasAccountOfType(line, getType()),
    FISCAL_YEAR_ACCOUNT_ID,
    `Le compte ${side} sélectionné est incompatible avec le type sélectionné.`,
    `Compte ${side} invalide`,
  ),
];

const depositChecks = (movement: Movement): Check[] => [
  refuseIf(() => movement.breakdowns.length === 0, AMOUNT, "Aucun chèque n'a été ajouté.", "Chèque requis"),
  ...transferAccountChecks(movement, "tous les chèques"),
];

/**
 * Exactly one line is accepted: 0 and 2 are both refused, whereas a deposit takes 1 or more.
 */
const singleLineChecks = (movement: Movement): Check[] => [
  refuseIf(
    () => movement.breakdowns.length !== 1,
    AMOUNT,
    "Il doit y avoir une seule ligne de ventilation.",
    "Ligne de ventilation requise",
  ),
  ...transferAccountChecks(movement, "la ligne de ventilation"),
];

/**
 * Both conditions are false without breakdown lines, so the count check listed before them in each
 * caller is what refuses an empty breakdown.
 */
const transferAccountChecks = (movement: Movement, linesName: string): Check[] => [
  refuseIf(
    () => movement.breakdowns.some(lacksAccount),
    FISCAL_YEAR_ACCOUNT_ID,
    `Le compte de ${linesName} doit être renseigné.`,
    "Compte requis",
  ),
  refuseIf(
    () => movement.breakdowns.some((line) => !movement.hasAccountOfType(line, eAccountType.InternalTransfer)),
    FISCAL_YEAR_ACCOUNT_ID,
    `Le compte de ${linesName} doit être compatible avec le type d'écriture.`,
    "Compte invalide",
  ),
];
