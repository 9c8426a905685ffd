/*
 * Holds one row of accounts and the rules for its two account texts. Checking isn't read-only:
 * isValid2 writes the upper-cased text back into the row before it tests it, and isValid runs it
 * on Account, then on CollectifAccount.
 */
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { ModelObject } from "../../../foundation/model/ModelObject.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { ModelInputsValidationResult } from "../../../services/popups/ModelInputsValidationResult.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { toValidationResult } from "../../core/InputProblem.js";

type Text = string | null;

/** The accounts of an allowance code or of a payer. */
export class AllowanceAccount extends ModelObject {
  AllowanceCode?: Text;
  Account?: Text;
  /** The control account. */
  CollectifAccount?: Text;
  Label?: Text;
  AccountVisible?: boolean;
  CollectifAccountVisible?: boolean;

  /**
   * Takes either nothing or all three texts; without values the fields aren't assigned here.
   */
  constructor(...values: [] | [account: Text, collectifAccount: Text, label: Text]) {
    super();
    if (values.length) [this.Account, this.CollectifAccount, this.Label] = values;
  }

  override ctorMappings(received: object): CtorMappings {
    return { ...super.ctorMappings(received), Label: new CtorMappingInfoObject(String) };
  }
}

const VALIDATION_PATTERN = "^[A-Z0-9]*$";

/** Upper-cases one account of a row, and gives the failure or null. */
function isValid2(
  row: AllowanceAccount,
  property: "Account" | "CollectifAccount",
  description: string,
): ModelInputsValidationResult | null {
  const account = row[property]?.toUpperCase();
  // A null or unset account is valid and is left untouched.
  if (account === undefined) return null;
  // Written before the test, so a refused text is upper-cased too: "ab-12" becomes "AB-12" and
  // then fails on the hyphen.
  setPropertyValue(row, property, account);
  // The pattern covers the whole text and accepts an empty one. Accented letters are outside A-Z,
  // so "é" becomes "É" and is refused.
  if (account.match(VALIDATION_PATTERN)) return null;
  const message = `${description} ${escapeText(row.Label)} : seuls les chiffres et les lettres majuscules sont autorisés`;
  return toValidationResult([property, message, "Format incorrect"]);
}

/**
 * The ?? in isValid stops at the first failure, so a wrong Account leaves a CollectifAccount such
 * as "c1" in lower case.
 */
export const AllowanceAccountProperties = {
  ALLOWANCE_CODE: "AllowanceCode",
  ACCOUNT: "Account",
  LABEL: "Label",
  COLLECTIF_ACCOUNT: "CollectifAccount",
  ACCOUNT_VISIBLE: "AccountVisible",
  COLLECTIF_ACCOUNT_VISIBLE: "CollectifAccountVisible",
  VALIDATION_PATTERN,

  /** The row's first failure, or null. */
  isValid: (row: AllowanceAccount): ModelInputsValidationResult | null =>
    isValid2(row, "Account", "Compte") ?? isValid2(row, "CollectifAccount", "Compte collectif"),

  isValid2,
} as const;
