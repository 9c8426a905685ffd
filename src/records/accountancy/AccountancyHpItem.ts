import { eAccountancyType } from "../../codes/accountancy/eAccountancyType.js";
import { eIntegrationMode } from "../../codes/accountancy/eIntegrationMode.js";
import { AccountancyHp } from "./AccountancyHp.js";

/** A row of the grid of an accountancy's professionals. */
export class AccountancyHpItem extends AccountancyHp {
  /** The professional of a stored row can't be exchanged for another. */
  hpEditable = true;

  /** An SCM only shares costs, so no fees go into it; the other types leave the choice. */
  setForcedIntegrationMode(type: eAccountancyType | null, storedMode = this.IntegrationMode): void {
    this.IntegrationMode = type === eAccountancyType.SCM ? eIntegrationMode.Deactivated : storedMode;
  }
}
