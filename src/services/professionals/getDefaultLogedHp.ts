import { CategoryCodeHelper } from "../../codes/people/professionals/CategoryCodeHelper.js";
import type { Hp } from "../../records/people/professionals/Hp.js";
import { globals } from "../../shared.js";

/** The logged user's own record, provided that it is that of an active titular and not of a health centre. */
export function getDefaultLogedHp(hps: readonly Hp[] | null | undefined): Hp | null {
  const hp = hps?.find(({ Id }) => Id === globals.KelmConfig.logedHpId);
  return hp && !hp.IsInactive && hp.isTitular() && !CategoryCodeHelper.isHealthCenter(hp) ? hp : null;
}
