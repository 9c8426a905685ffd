/*
 * Holds the bounds and closing date of an accountancy's fiscal year, along with its list of
 * revenue creation entries, whose item class the mappings name.
 */
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { CtorMappingInfoArray } from "../core/CtorMappingInfo.js";
import { MedicalObject } from "../core/MedicalObject.js";
import { FiscalYearRevenueCreationHp } from "./FiscalYearRevenueCreationHp.js";

/** A fiscal year ("exercice"), which need not be a calendar year. */
export class FiscalYear extends MedicalObject {
  static readonly properties = { BEGIN_DATE: "BeginDate", END_DATE: "EndDate" } as const;

  AccountancyId: string | null = null;
  BeginDate: Date | null = null;
  EndDate: Date | null = null;
  /** Null while the year is open. */
  ClosingDate: Date | null = null;
  FiscalYearRevenueCreationHps: FiscalYearRevenueCreationHp[] = [];

  /**
   * Spreading the inherited mappings keeps those of MedicalObject, which this override would
   * otherwise replace.
   */
  override ctorMappings(received: object): CtorMappings {
    return {
      ...super.ctorMappings(received),
      FiscalYearRevenueCreationHps: new CtorMappingInfoArray(FiscalYearRevenueCreationHp),
    };
  }
}
