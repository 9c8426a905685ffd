/*
 * Turns the raw name, convention type and codes of an insurer into the texts that a list shows,
 * and filters on the unformatted name.
 */
import { ModelObject } from "../../../foundation/model/ModelObject.js";
import { toProperCase } from "../../../foundation/texts/casing.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import * as AmcHelper from "../normedFiles/AmcHelper.js";

/** A line of the list of complementary insurers. */
export class AmcListItem extends ModelObject {
  Name?: string | null;
  ConventionType?: string | null;
  AmcCode?: string | null;
  SecondaryEndPoint?: string | null;

  getFilterValue(): string | null | undefined {
    return this.Name;
  }

  uiGetFormattedName(): string {
    return toProperCase(this.Name);
  }

  uiGetFlowTypeText(): string {
    // Single management is tested first, so such a line reads "FSE" even without an insurer code.
    if (this.ConventionType === AmcHelper.singleManagementConventionType) return "FSE";
    return Strings.isNullOrWhiteSpace(this.AmcCode) ? "???" : "DRE";
  }

  uiGetCriteriaText(): string {
    // A blank end point leaves the type alone, and without a type either the text is empty.
    const type = this.ConventionType ?? "";
    return Strings.isNullOrWhiteSpace(this.SecondaryEndPoint) ? type : `${type} / ${this.SecondaryEndPoint}`;
  }
}
