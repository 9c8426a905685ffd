/*
 * Describes a fixed asset, the settings of its depreciation and the accounts that take it, and
 * owns the yearly lines of its depreciation table. The professional share of each line is not kept
 * up to date by itself: it is filled in on request from the amounts that the lines hold at that
 * moment.
 */
import type { eAssetDepreciationMode } from "../../codes/accountancy/taxes/eAssetDepreciationMode.js";
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { round } from "../../foundation/texts/amounts.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../core/CtorMappingInfo.js";
import { MedicalObject } from "../core/MedicalObject.js";
import { AssetDepreciation } from "./AssetDepreciation.js";

/** A fixed asset ("immobilisation"). */
export class Asset extends MedicalObject {
  static readonly properties = {
    IS_VEHICLE: "IsVehicle",
    PURCHASE_DATE: "PurchaseDate",
    PURCHASE_AMOUNT: "PurchaseAmount",
    DEPRECIATION_MODE: "DepreciationMode",
    DEPRECIATION_DURATION: "DepreciationDuration",
    DEPRECIATION_RATE: "DepreciationRate",
    DEPRECIATION_BASE_AMOUNT: "DepreciationBaseAmount",
    DEDUCTIBLE_EXPENSE_ACCOUNT: "DeductibleExpenseAccountId",
    NOT_DEDUCTIBLE_EXPENSE_ACCOUNT: "NotDeductibleExpenseAccountId",
    DEPRECIATION_ACCOUNT: "DepreciationAccountId",
  } as const;

  Name: string | null = null;
  Sold = false;
  IsVehicle = false;
  PurchaseDate: Date | null = null;
  PurchaseAmount: number | null = null;
  DepreciationMode: eAssetDepreciationMode | null = null;
  /** In years. */
  DepreciationDuration: number | null = null;
  /** In percent a year. */
  DepreciationRate: number | null = null;
  DepreciationBaseAmount: number | null = null;
  DeductibleExpenseAccountId: string | null = null;
  /** Only a vehicle has one. */
  NotDeductibleExpenseAccountId: string | null = null;
  DepreciationAccountId: string | null = null;
  AssetDepreciations: AssetDepreciation[] = [];

  override ctorMappings(received: object): CtorMappings {
    return {
      ...super.ctorMappings(received),
      Name: new CtorMappingInfoObject(String),
      AssetDepreciations: new CtorMappingInfoArray(AssetDepreciation),
    };
  }

  /**
   * Call it again after the lines or their amounts change. A year of 1000 with 250.5 for private
   * use gives 749.5; without a private part, null counts as 0 and the whole amount is
   * professional.
   */
  computeAssetDepreciationsNotStoredFields(): void {
    for (const line of this.AssetDepreciations) {
      // Rounding removes the noise of binary fractions, as 0.3 - 0.1 gives 0.19999999999999998.
      line.professionalDepreciationAmount = round(line.DepreciationAmount - (line.PrivateDepreciationAmount ?? 0), 2);
    }
  }
}
