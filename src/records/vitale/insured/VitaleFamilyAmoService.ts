/*
 * Holds the code and the period of one family service, and gives them out as date texts or as
 * group 102. Subclasses say which source the data come from, and the card's one also loads them
 * from the same group.
 */
import * as Dates from "../../../foundation/dates/Dates.js";
import { getFsvFieldValueString } from "../../groups/formats/fsvFields.js";
import { Group102 } from "../../groups/vitale/Group102.js";
import { hasSameFields } from "../frame/hasSameFields.js";
import { toServiceDateField } from "../frame/toServiceDateField.js";
import { VitaleItemBase } from "../frame/VitaleItemBase.js";

/** A service that the mandatory insurer grants to the whole family. */
export abstract class VitaleFamilyAmoService extends VitaleItemBase {
  /** 0 is none. */
  ServiceCode = 0;
  ServiceBegin: Date | null = null;
  ServiceEnd: Date | null = null;

  /**
   * The source isn't compared: a card's service and an answer's with equal code and dates are the
   * same.
   */
  isSameVitaleDatas(other: VitaleFamilyAmoService): boolean {
    return hasSameFields(this, other, ["ServiceCode", "ServiceBegin", "ServiceEnd"]);
  }

  getServiceBeginDate(): string {
    return Dates.getDefaultDateText(this.ServiceBegin);
  }

  getServiceEndDate(): string {
    return Dates.getDefaultDateText(this.ServiceEnd);
  }

  toGroup102(): Group102 {
    const group = new Group102();
    group.P01 = getFsvFieldValueString(this.ServiceCode, 2);
    // The code goes along with each date, so the text of a date can depend on whether there is a
    // service at all.
    group.P02 = toServiceDateField(this.ServiceBegin, this.ServiceCode);
    group.P03 = toServiceDateField(this.ServiceEnd, this.ServiceCode);
    return group;
  }
}
