/*
 * Fills a complementary organisation from group 109 of the card and names the card as its source.
 */
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import type { Group109 } from "../../groups/vitale/Group109.js";
import { readRightsBound } from "./readRightsBound.js";
import { VitaleAmc } from "./VitaleAmc.js";

export class VitaleAmcCard extends VitaleAmc {
  getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.VitaleCard;
  }

  loadFromFsvGroup(group: Group109): void {
    this.AmcCode = group.P01 ?? "";
    this.VitaleEdi = group.P02 ?? "";
    this.MembershipNumber = group.P03 ?? "";
    this.ProcessingIndicator = group.P04 ?? "";
    // A bound of zeros becomes the empty date, which stands for an open bound.
    this.ValidityBegin = readRightsBound(group.P05);
    this.ValidityEnd = readRightsBound(group.P06);
    // If one of these three is blank, the support later receives none of them.
    this.RoutingCode = group.P07 ?? "";
    this.HostIdentifier = group.P08 ?? "";
    this.DomainName = group.P09 ?? "";
    this.StsSwitchCode = group.P10 ?? "";
    this.AssociatedServicesType = group.P11 ?? "";
    this.AssociatedServicesContract = group.P12 ?? "";
  }
}
