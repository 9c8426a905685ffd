import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { ModelObject } from "../../foundation/model/ModelObject.js";
import { CtorMappingInfoObject } from "../core/CtorMappingInfo.js";
import { FiscalYearAccountDescription } from "./FiscalYearAccountDescription.js";

/** A line of the writing that a closing would generate. The page shows its other fields as they come. */
export class FiscalYearClosingAccountancyWritingLine extends ModelObject {
  FiscalYearAccount: FiscalYearAccountDescription | null = null;

  override ctorMappings(received: object): CtorMappings {
    return {
      ...super.ctorMappings(received),
      FiscalYearAccount: new CtorMappingInfoObject(FiscalYearAccountDescription),
    };
  }
}
