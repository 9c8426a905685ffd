/*
 * Fixes the source of a support to the Vitale card, first as the field's initial value and again
 * once received data are mapped.
 */
import { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { VitaleAmcSupportBase } from "./VitaleAmcSupportBase.js";

/** A complementary read from a Vitale card. */
export class AmcSupportFromVitaleCard extends VitaleAmcSupportBase {
  override _rightsSupportType = RightsSupportType.VitaleCard;

  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    // Replaces the source that `ctorMappings` copied from the received data.
    this._setRightsSupportType(RightsSupportType.VitaleCard);
  }

  override getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.VitaleCard;
  }
}
