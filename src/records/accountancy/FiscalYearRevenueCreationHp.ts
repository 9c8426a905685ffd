/*
 * Keeps a professional's default accounts in one list, empty rather than null at the start, and
 * names in ctorMappings the class that the elements of that list belong to.
 */
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { CtorMappingInfoArray } from "../core/CtorMappingInfo.js";
import { MedicalObject } from "../core/MedicalObject.js";
import { FiscalYearRevenueCreationHpDefaultAccount } from "./FiscalYearRevenueCreationHpDefaultAccount.js";

/** A professional whose revenue a fiscal year receives. */
export class FiscalYearRevenueCreationHp extends MedicalObject {
  HpFullName: string | null = null;
  RevenueCreationHpId: string | null = null;
  FiscalYearRevenueCreationHpDefaultAccounts: FiscalYearRevenueCreationHpDefaultAccount[] = [];

  override ctorMappings(received: object): CtorMappings {
    // The base mappings are spread first, so the entry below wins if both name the same field.
    return {
      ...super.ctorMappings(received),
      FiscalYearRevenueCreationHpDefaultAccounts: new CtorMappingInfoArray(FiscalYearRevenueCreationHpDefaultAccount),
    };
  }
}
