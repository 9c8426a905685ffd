/*
 * Holds the accounts of the allowance codes and of four payers, and checks them before a save.
 * Once the received data is mapped, finalizeCtorMappings gathers the payers into thirdAccounts,
 * and validateInputs goes through that list after the allowance rows. Payer fields and list share
 * their row objects, so a change made through one shows in the other.
 */
import { ParameterType } from "../../../codes/runtime/ParameterType.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import type { ModelInputsValidationResult } from "../../../services/popups/ModelInputsValidationResult.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { toValidationResult } from "../../core/InputProblem.js";
import { AllowanceAccount, AllowanceAccountProperties } from "./AllowanceAccount.js";
import { OutsideKelmConfigParameter } from "./OutsideKelmConfigParameter.js";

export const AccountParameterProperties = { AMO_AMC_DEFAULT_ACCOUNTS: "AmoAmcDefaultAccounts" } as const;

/** The accountancy accounts of the acts and of those who pay them. */
export class AccountParameter extends OutsideKelmConfigParameter {
  AllowanceAccounts?: AllowanceAccount[];
  PatientAccount?: AllowanceAccount | null;
  AmoAccount?: AllowanceAccount | null;
  AmcAccount?: AllowanceAccount | null;
  HadSsiadAccount?: AllowanceAccount | null;
  AmoAmcDefaultAccounts?: unknown;
  /** The four payers as a list, for the page. */
  thirdAccounts: AllowanceAccount[] = [];

  /** No page depends on the accounts, so none is reloaded. */
  static override show(): void {
    // The empty callback matters: without one, the inherited show would fall back to onEdited,
    // which reloads the page after a save.
    OutsideKelmConfigParameter.show(new AccountParameter(), () => {});
  }

  getParameterType(): ParameterType {
    return ParameterType.AccountParameter;
  }

  override ctorMappings(received: object): CtorMappings {
    const row = new CtorMappingInfoObject(AllowanceAccount);
    const rows = new CtorMappingInfoArray(AllowanceAccount);
    return {
      ...super.ctorMappings(received),
      AllowanceAccounts: rows,
      PatientAccount: row,
      AmoAccount: row,
      AmcAccount: row,
      HadSsiadAccount: row,
      // A copy gets a list of its own to refill.
      thirdAccounts: rows,
    };
  }

  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    const payers = [this.PatientAccount, this.AmoAccount, this.AmcAccount, this.HadSsiadAccount];
    // Missing payers are left out, so the position in the list doesn't tell which payer a row
    // belongs to: with only AmcAccount set, it is row 0.
    const rows = payers.filter((row) => row != null);
    setPropertyValue<AccountParameter, "thirdAccounts">(this, "thirdAccounts", rows);
  }

  override validateInputs(onValidated: (result: ModelInputsValidationResult) => void): void {
    // Allowance rows come first, so their failure is reported before a payer's.
    const rows = [...(this.AllowanceAccounts ?? []), ...this.thirdAccounts];
    onValidated(this.validateItems(rows) ?? toValidationResult(null));
  }

  /** The first failure, or null. */
  validateItems(rows: readonly AllowanceAccount[]): ModelInputsValidationResult | null {
    for (const row of rows) {
      // The check also upper-cases the row. As the loop stops at the first failure, later rows
      // keep the case in which they were typed.
      const failure = AllowanceAccountProperties.isValid(row);
      if (failure) return failure;
    }
    return null;
  }
}
