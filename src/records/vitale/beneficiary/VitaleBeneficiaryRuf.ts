import { Group111 } from "../../groups/vitale/Group111.js";
import { VitaleItemBase } from "../frame/VitaleItemBase.js";

/** A reserved area of the card that only the pricing services (STS) read: the engine passes it on unchanged. */
export abstract class VitaleBeneficiaryRuf extends VitaleItemBase {
  BeneficiaryRufData = "";

  isSameVitaleDatas(other: VitaleBeneficiaryRuf): boolean {
    return this.BeneficiaryRufData === other.BeneficiaryRufData;
  }

  toGroup111(): Group111 {
    const group = new Group111();
    group.P01 = this.BeneficiaryRufData;
    return group;
  }
}
