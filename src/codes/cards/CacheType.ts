import { chooseBy } from "../../foundation/enums/chooseBy.js";
import type { Constructor } from "../../foundation/model/CtorMapping.js";
import type { Group72 } from "../../records/groups/reader/Group72.js";
import type { Group101 } from "../../records/groups/vitale/Group101.js";
import { engine } from "../../shared.js";
import { TlaUnloadingListItemType } from "./TlaUnloadingListItemType.js";

/** The kind of an item unloaded from the portable reader, as the server stores it. */
export enum CacheType {
  /** An FSE made on the reader. */
  FseTla = 0,
  /** The Vitale data of a beneficiary. */
  TlaBeneficiary = 1,
  /** An invoice prepared on the workstation. */
  FsePdT = 2,
}

const enumName = "svEnums.CacheType";

export const CacheTypeHelper = {
  /** The class in which the stored group of an item is rebuilt. */
  getCtor: chooseBy<CacheType, Constructor<Group72 | Group101>>(enumName, {
    [CacheType.FseTla]: () => engine.Group72,
    [CacheType.TlaBeneficiary]: () => engine.Group101,
  }),

  toTlaUnloadingListItemType: chooseBy<CacheType, TlaUnloadingListItemType>(enumName, {
    [CacheType.FseTla]: TlaUnloadingListItemType.FseTla,
    [CacheType.TlaBeneficiary]: TlaUnloadingListItemType.TlaBeneficiary,
    [CacheType.FsePdT]: TlaUnloadingListItemType.FsePdT,
  }),
};
