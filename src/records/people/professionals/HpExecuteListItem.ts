/*
 * Gives a list row its texts and its session tests for one executing pair. The row carries flat
 * names, a session status and the current replacement, which the mapping rebuilds as a
 * Replacement. The wording of the period is left to describePeriod, which relies on a missing date
 * giving an empty text.
 */
import {
  eShowSubstituteWithCpsSessionStatus,
  eShowSubstituteWithCpsSessionStatusHelper,
} from "../../../codes/people/substitutes/eShowSubstituteWithCpsSessionStatus.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { ListItem } from "../../../foundation/objects/ListItem.js";
import { toProperCase } from "../../../foundation/texts/casing.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { Replacement } from "./Replacement.js";

const { NeverActivated, Activated, NotActivated, Terminated } = eShowSubstituteWithCpsSessionStatus;

/** An executing pair as a row of the page lists. */
export class HpExecuteListItem extends ListItem {
  CurrentReplacement?: Replacement | null;
  SubstituteWithCpsSessionStatus?: eShowSubstituteWithCpsSessionStatus | null;
  HolderLastName?: string | null;
  HolderFirstName?: string | null;
  PhysicalLastName?: string | null;
  PhysicalFirstName?: string | null;

  ctorMappings(): CtorMappings {
    return { CurrentReplacement: new CtorMappingInfoObject(Replacement) };
  }

  isSubstituteWithCpsSessionActivated(): boolean {
    return this.SubstituteWithCpsSessionStatus === Activated;
  }

  /**
   * A session that was never activated counts as deactivated too. A missing status answers false
   * here and in the two sibling tests, so this isn't the opposite of being activated.
   */
  isSubstituteWithCpsSessionDeactivated(): boolean {
    const status = this.SubstituteWithCpsSessionStatus;
    return status === NeverActivated || status === NotActivated;
  }

  isSubstituteWithCpsSessionTerminated(): boolean {
    return this.SubstituteWithCpsSessionStatus === Terminated;
  }

  uiGetSubstituteWithCpsSessionStatusText(): string {
    return eShowSubstituteWithCpsSessionStatusHelper.toText(this.SubstituteWithCpsSessionStatus);
  }

  /**
   * No replacement at all reads differently from a replacement without dates, which gives "sans
   * limite".
   */
  uiGetReplacementRangeDateText(): string {
    return this.CurrentReplacement ? describePeriod(this.CurrentReplacement) : "période non indiquée";
  }

  /**
   * A missing last name leaves the separating space at the front.
   */
  getHolderFullName(): string {
    return `${this.HolderLastName ?? ""} ${toProperCase(this.HolderFirstName)}`;
  }

  uiGetHolderFullName(): string {
    return this.getHolderFullName();
  }

  uiGetPhysicalFullName(): string {
    return `${this.PhysicalLastName ?? ""} ${toProperCase(this.PhysicalFirstName)}`;
  }
}

function describePeriod({ StartDate, EndDate }: Replacement): string {
  const start = Dates.getDefaultShortDateText(StartDate);
  const end = Dates.getDefaultShortDateText(EndDate);
  // Cutting the start to five characters drops its year, which the end already shows: "03/03/24"
  // and "10/03/24" give "03/03 au 10/03/24". Equal dates give "le 03/03/24".
  if (start && end) return Dates.compare(StartDate, EndDate) === 0 ? `le ${start}` : `${start.slice(0, 5)} au ${end}`;
  if (start) return `à partir du ${start}`;
  return end ? `jusqu'au ${end}` : "sans limite";
}
