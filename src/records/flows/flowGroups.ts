import { FseDreContentType } from "../../codes/transmission/FseDreContentType.js";
import { FseDreState } from "../../codes/transmission/FseDreState.js";
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { engine } from "../../shared.js";
import type { FseDre } from "./FseDre.js";

/** The SESAM-Vitale groups that a flow record becomes. */

/** The first digits of a group's number tell the content, and the last what is to be done with it. */
const contentDigits = chooseBy<FseDreContentType, 15 | 16>("svEnums.FseDreContentType", {
  [FseDreContentType.FSE]: 15,
  [FseDreContentType.DRE]: 16,
});

const loadingDigit = chooseBy<FseDreState, 2>("svEnums.FseDreState", {
  [FseDreState.ToLoadTla]: 2,
  [FseDreState.ToReloadTla]: 2,
});

const securingDigit = chooseBy<FseDreState, 1 | 4>("svEnums.FseDreState", {
  [FseDreState.ToFinalizeSecurisation]: 1,
  [FseDreState.ToFinalizeSecurisationTla]: 4,
});

type Group<Number extends `${15 | 16}${1 | 2 | 4}`> = InstanceType<(typeof engine)[`Group${Number}`]>;

type SecuringNumber = `${15 | 16}${1 | 4}`;

type SecuringGroups = Partial<Record<`G${SecuringNumber}`, Group<SecuringNumber>>>;

/** The group that loads the record into a portable reader. */
export function toFseDreTlaGroup(this: FseDre): Group<"152" | "162"> {
  const group = new engine[`Group${contentDigits(this.ContentType)}${loadingDigit(this.Status)}`]();
  group.P01 = this.Crl ?? null;
  group.P02 = this.BinaryDatas ?? null;
  return group;
}

/** The one input group of "SSV_SecuriserFacture", which finishes the record's securing. */
export function toSecuriserFactureDatas(this: FseDre): SecuringGroups {
  const number = `${contentDigits(this.ContentType)}${securingDigit(this.Status)}` as const;
  const group = new engine[`Group${number}`]();
  group.initFromFseDre(this);
  return { [`G${number}`]: group };
}
