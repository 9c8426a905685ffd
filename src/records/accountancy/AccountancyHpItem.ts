import { eAccountancyType } from "../../codes/accountancy/eAccountancyType.js";
import { eIntegrationMode } from "../../codes/accountancy/eIntegrationMode.js";
import { AccountancyHp } from "./AccountancyHp.js";

/** A row of the grid of an accountancy's professionals. */
export class AccountancyHpItem extends AccountancyHp {
  /** The professional of a stored row can't be exchanged for another. */
  hpEditable = true;

  /** The mode before an SCM took the choice away. */
  private chosenMode?: eIntegrationMode | null;

  /** An SCM only shares costs, so no fees go into it; the other types leave the choice. */
  setForcedIntegrationMode(
    type: eAccountancyType | null,
    chosenMode = this.chosenMode === undefined ? this.IntegrationMode : this.chosenMode,
  ): void {
    const isScm = type === eAccountancyType.SCM;
    this.chosenMode = isScm ? chosenMode : undefined;
    this.IntegrationMode = isScm ? eIntegrationMode.Deactivated : chosenMode;
  }
}
