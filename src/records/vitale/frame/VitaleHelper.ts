import type { VitaleItemBase } from "./VitaleItemBase.js";

type Entry = VitaleItemBase | null | undefined;

/** One record of a family, or a list of them. */
export type VitaleDatas = Entry | readonly Entry[];

/** Lists compare in any order. An absent list is an empty one: a fresh read has none where a rebuilt record has `[]`. */
export function areSameDatas(first: VitaleDatas, second: VitaleDatas): boolean {
  const [entries, unmatched] = [toList(first), toList(second)];
  if (entries.length !== unmatched.length) return false;
  for (const entry of entries) {
    const index = unmatched.findIndex((other) => (entry && other ? entry.isSameVitaleDatas(other) : !entry && !other));
    if (index < 0) return false;
    unmatched.splice(index, 1);
  }
  return true;
}

const toList = (datas: VitaleDatas): Entry[] => (datas ? [datas].flat() : []);
