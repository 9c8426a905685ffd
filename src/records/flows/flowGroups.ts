/*
 * Creates the group that matches a flow record's content type and state, then lets the group fill
 * itself from the record. These functions are mixed into FseDre, hence their typed `this`. The
 * choice is made by two nested tables, one by content type and one by state, so a new state has to
 * be added under each content type that accepts it.
 */
import { FseDreContentType } from "../../codes/transmission/FseDreContentType.js";
import { FseDreState } from "../../codes/transmission/FseDreState.js";
import { type Cases, chooseBy } from "../../foundation/enums/chooseBy.js";
import { engine } from "../../shared.js";
import type { Group161, Group162 } from "../groups/output/Group160_161_162.js";
import type { Group151, Group152 } from "../groups/output/GroupFseDre.js";
import type { Group154, Group164 } from "../groups/output/GroupFseDrePdtToSecure.js";
import type { FseDre } from "./FseDre.js";

/** The SESAM-Vitale groups that a flow record becomes. */

type TlaGroup = Group152 | Group162;

/**
 * Each case below fills exactly one of these keys, named after the group it holds.
 */
type SecuringGroups = { G151?: Group151; G154?: Group154; G161?: Group161; G164?: Group164 };

const { FSE, DRE } = FseDreContentType;
const { ToLoadTla, ToReloadTla, ToFinalizeSecurisation, ToFinalizeSecurisationTla } = FseDreState;

/** A record in any other state is refused. */
const byState = <T>(cases: Cases<FseDreState, T>) => chooseBy<FseDreState, T>("svEnums.FseDreState", cases);

/**
 * The content type picks the inner table, which then receives the state. A DRE in ToReloadTla thus
 * gives a Group162. Loading and reloading make the same kind of group.
 */
const newTlaGroup = chooseBy<FseDreContentType, TlaGroup, [FseDreState | undefined]>("svEnums.FseDreContentType", {
  [FSE]: byState<TlaGroup>({ [ToLoadTla]: () => new engine.Group152(), [ToReloadTla]: () => new engine.Group152() }),
  [DRE]: byState<TlaGroup>({ [ToLoadTla]: () => new engine.Group162(), [ToReloadTla]: () => new engine.Group162() }),
});

const newSecuringGroups = chooseBy<FseDreContentType, SecuringGroups, [FseDreState | undefined]>(
  "svEnums.FseDreContentType",
  {
    [FSE]: byState<SecuringGroups>({
      // The constructor is read from `engine` when the case runs, not when this module loads.
      [ToFinalizeSecurisation]: () => ({ G151: new engine.Group151() }),
      [ToFinalizeSecurisationTla]: () => ({ G154: new engine.Group154() }),
    }),
    [DRE]: byState<SecuringGroups>({
      [ToFinalizeSecurisation]: () => ({ G161: new engine.Group161() }),
      [ToFinalizeSecurisationTla]: () => ({ G164: new engine.Group164() }),
    }),
  },
);

/** The group that loads the record into a portable reader. */
export function toFseDreTlaGroup(this: FseDre): TlaGroup {
  const group = newTlaGroup(this.ContentType, this.Status);
  group.initFromFseDre(this);
  return group;
}

/** The one input group of "SSV_SecuriserFacture", which finishes the record's securing. */
export function toSecuriserFactureDatas(this: FseDre): SecuringGroups {
  const groups = newSecuringGroups(this.ContentType, this.Status);
  // Runs once, as only one key is filled. Looping over the values spares it from knowing which.
  for (const group of Object.values(groups)) group.initFromFseDre(this);
  return groups;
}
