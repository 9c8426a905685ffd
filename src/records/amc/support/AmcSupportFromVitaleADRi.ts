/*
 * Represents a support built from an ADRi answer, with the dates of its query. The source is fixed
 * both on direct construction and after mapping, whatever the received data said.
 */
import { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import * as adriQueryDate from "../rights/adriQueryDate.js";
import { VitaleAmcSupportBase } from "./VitaleAmcSupportBase.js";

/** A complementary that the rights service (ADRi) returned. */
export class AmcSupportFromVitaleADRi extends WithOperations(VitaleAmcSupportBase, adriQueryDate) {
  /**
   * Covers objects made with `new`, which don't pass through the mapping.
   */
  override _rightsSupportType = RightsSupportType.VitaleADRi;

  constructor(
    public ADRiQueryDate?: Date | null,
    public ADRiQueryResponseDate?: Date | null,
  ) {
    super();
  }

  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    // Comes last, because the base class takes the received source unchecked.
    this._setRightsSupportType(RightsSupportType.VitaleADRi);
  }

  override getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.ADRiQuery;
  }

  /**
   * The code is inherited, but describes the same answer, so it goes with the dates; the source
   * stays ADRi.
   */
  clearADRiQueryInfos(): void {
    this.ADRiQueryDate = null;
    this.ADRiQueryResponseDate = null;
    this.ADRiRightsSupportCode = null;
  }
}
