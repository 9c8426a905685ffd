import type { FSVGroup } from "../core/FSVGroup.js";

/** A field whose place is computed. The services may leave an empty one out. */
export const readField = (group: FSVGroup, field: number): string => Reflect.get(group, group._getFN(field)) ?? "";

export function writeField(group: FSVGroup, field: number, value: string): void {
  Reflect.set(group, group._getFN(field), value);
}
