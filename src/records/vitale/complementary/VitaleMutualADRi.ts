/*
 * Gives mutuals from the rights service their data source and their class of rights periods.
 */
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import type { Constructor } from "../../../foundation/model/CtorMapping.js";
import { VitaleMutualGeneric } from "./VitaleMutualGeneric.js";
import type { VitaleMutualRight } from "./VitaleMutualRight.js";
import { VitaleMutualRightADRi } from "./VitaleMutualRightADRi.js";

export class VitaleMutualADRi extends VitaleMutualGeneric {
  getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.ADRiQuery;
  }

  /**
   * The inherited ctorMappings builds the received periods with this class, so they name the same
   * source as their mutual.
   */
  protected _getVitaleMutualRightClass(): Constructor<VitaleMutualRight> {
    return VitaleMutualRightADRi;
  }
}
