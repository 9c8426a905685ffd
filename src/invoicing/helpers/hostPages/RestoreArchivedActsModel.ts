import { dateNow } from "../../../foundation/objects/Values.js";
import { ObservableObject } from "../../../platform/ObservableObject.js";
import type { Hp } from "../../../records/people/professionals/Hp.js";
import type { HpExecute } from "../../../records/people/professionals/HpExecute.js";

/** What the user chooses on the page that restores archived acts. */
export class RestoreArchivedActsModel extends ObservableObject {
  /** The pairs in which the professional gives the care. */
  hpExecutes: HpExecute[];
  /** Of a substitute: the holders whose acts are meant. */
  selectedHpIds: (string | null | undefined)[];
  startDate: Date = dateNow();
  endDate: Date | null = null;

  /** Without a professional, the appointments that are assigned to nobody are meant. */
  constructor(
    public hp: Hp | null,
    public patientId: string | null,
    public patientName: string | null,
  ) {
    super();
    this.hpExecutes = [...(hp?.HpExecutePhysicals ?? [])];
    this.selectedHpIds = this.hpExecutes.map(({ HolderHpId }) => HolderHpId);
  }

  getHpExecuteIds(): (string | null)[] | null {
    const { hp, hpExecutes, selectedHpIds } = this;
    if (!hp) return null;
    const isSubstitute = hp.isSubstituteOrSubstituteWithCPS();
    return hpExecutes
      .filter(({ HolderHpId }) => !isSubstitute || selectedHpIds.includes(HolderHpId))
      .map(({ Id }) => Id);
  }
}
