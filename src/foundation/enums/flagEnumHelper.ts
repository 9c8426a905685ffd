import type { ValueTextTuple } from "../objects/ValueTextTuple.js";
import { type EnumHelper, enumHelper } from "./enumHelper.js";

interface FlagEnumHelper<V, T> extends EnumHelper<V, T> {
  /** The largest flag of the choice list, or 0. */
  getMaxValue(): number;
  /** The choices that a value combines, the largest flag first. A negative value combines none. */
  getDataSourceFromValue(value: number): ValueTextTuple<V>[];
}

/** The helper of an enumeration whose members are flags: powers of two that one value can combine. */
export function flagEnumHelper<E extends Record<keyof E, string | number>, T extends (flag: E[keyof E]) => string>(
  ...definition: Parameters<typeof enumHelper<E, T>>
): FlagEnumHelper<E[keyof E], T> {
  const helper = enumHelper(...definition);
  const descending = () => helper.dataSource().sort((a, b) => Number(b.value) - Number(a.value));
  return {
    ...helper,
    getMaxValue: () => Number(descending()[0]?.value ?? 0),
    getDataSourceFromValue: (value) => descending().filter((flag) => value > 0 && (Number(flag.value) & value) !== 0),
  };
}
