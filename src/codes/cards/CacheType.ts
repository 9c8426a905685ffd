import { chooseBy } from "../../foundation/enums/chooseBy.js";
import type { Constructor } from "../../foundation/model/CtorMapping.js";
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

/** The card groups lie on a floor above. */
const groups = engine as unknown as { readonly Group72: Constructor; readonly Group101: Constructor };

export const CacheTypeHelper = {
  /** The class in which the stored group of an item is rebuilt. */
  getCtor: chooseBy<CacheType, Constructor>(enumName, {
    [CacheType.FseTla]: () => groups.Group72,
    [CacheType.TlaBeneficiary]: () => groups.Group101,
  }),

  toTlaUnloadingListItemType: chooseBy<CacheType, TlaUnloadingListItemType>(enumName, {
    [CacheType.FseTla]: TlaUnloadingListItemType.FseTla,
    [CacheType.TlaBeneficiary]: TlaUnloadingListItemType.TlaBeneficiary,
    [CacheType.FsePdT]: TlaUnloadingListItemType.FsePdT,
  }),
};
