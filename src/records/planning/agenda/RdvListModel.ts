import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { ModelObject } from "../../../foundation/model/ModelObject.js";
import { Ngap } from "../../acts/ngap/Ngap.js";
import { CtorMappingInfoArray } from "../../core/CtorMappingInfo.js";
import { RdvItem } from "./RdvItem.js";

/** A page of the agenda, with the acts of the nomenclature that its appointments use. */
export class RdvListModel extends ModelObject {
  /** The first copy of every act that a page has brought, for as long as the engine runs. */
  static readonly NgapContainer: Ngap[] = [];

  Rdvs: RdvItem[] = [];
  Ngaps: Ngap[] = [];

  override ctorMappings(received: unknown): CtorMappings {
    return {
      ...super.ctorMappings(received),
      Rdvs: new CtorMappingInfoArray(RdvItem),
      Ngaps: new CtorMappingInfoArray(Ngap),
    };
  }

  override finalizeCtorMappings(): void {
    const known = RdvListModel.NgapContainer;
    for (const ngap of this.Ngaps) {
      if (!known.some(({ Id }) => Id === ngap.Id)) known.push(ngap);
    }
  }
}
