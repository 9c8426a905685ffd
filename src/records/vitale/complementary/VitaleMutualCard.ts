/*
 * Fills a mutual from group 107 of the card, with its rights periods from the nested groups 108.
 */
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import type { Constructor } from "../../../foundation/model/CtorMapping.js";
import type { Group107 } from "../../groups/vitale/Group107.js";
import { VitaleMutualGeneric } from "./VitaleMutualGeneric.js";
import type { VitaleMutualRight } from "./VitaleMutualRight.js";
import { VitaleMutualRightCard } from "./VitaleMutualRightCard.js";

export class VitaleMutualCard extends VitaleMutualGeneric {
  getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.VitaleCard;
  }

  loadFromFsvGroup(group: Group107): void {
    // Goes through the setter, which turns a missing number into an empty string.
    this.setOriginalMutnum(group.P01);
    this.EffectiveGuaranties = group.P02 ?? "";
    this.ProcessingIndicator = group.P03 ?? "";
    this.AssociatedServicesType = group.P04 ?? "";
    this.AssociatedServicesContract = group.P05 ?? "";
    this.StsSwitchCode = group.P06 ?? "";
    // Without any group 108 the list is null, which the inherited methods treat as having no
    // period.
    this.VitaleMutualRights = group.G108?.map((period) => period.toVitaleMutualRight()) ?? null;
  }

  protected _getVitaleMutualRightClass(): Constructor<VitaleMutualRight> {
    return VitaleMutualRightCard;
  }
}
