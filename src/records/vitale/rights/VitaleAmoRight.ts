/*
 * Holds the bounds of a period and writes them to a Group105, begin in P01 and end in P02, the
 * same fields VitaleAmoRightCard reads them from.
 */
import { toFsvDate } from "../../groups/formats/fsvFields.js";
import { Group105 } from "../../groups/vitale/Group105.js";
import { WithBeneficiaryId } from "../frame/WithBeneficiaryId.js";
import { VitaleRightsPeriod } from "./VitaleRightsPeriod.js";

/** A period of mandatory rights. */
export abstract class VitaleAmoRight extends WithBeneficiaryId(VitaleRightsPeriod) {
  RightsBegin: Date | null = null;
  RightsEnd: Date | null = null;

  toGroup105(): Group105 {
    const group = new Group105();
    group.P01 = toFsvDate(this.RightsBegin, true);
    group.P02 = toFsvDate(this.RightsEnd, true);
    return group;
  }
}
