import * as Dates from "../../../foundation/dates/Dates.js";
import type { Constructor } from "../../../foundation/model/CtorMapping.js";
import type { FSVGroup } from "../../groups/core/FSVGroup.js";
import { toFsvDate } from "../../groups/formats/fsvFields.js";

/** Sets an optional sub-group. Without one the holder has no such member at all. */
export function putGroup<Holder extends FSVGroup, Name extends keyof Holder>(
  holder: Holder,
  name: Name,
  group: Holder[Name] | null | undefined,
): void {
  if (group == null) Reflect.deleteProperty(holder, name);
  else holder[name] = group;
}

/** A group that only holds these fields. */
export const filled = <Group extends FSVGroup>(Class: Constructor<Group>, fields: Partial<Group>): Group =>
  Object.assign(new Class(), fields);

/** A group that fills itself from the records. */
export function loaded<Sources extends unknown[], Group extends FSVGroup>(
  Class: Constructor<Group & { loadFromDB(...sources: Sources): void }>,
  ...sources: NoInfer<Sources>
): Group {
  const group = new Class();
  group.loadFromDB(...sources);
  return group;
}

/** The empty date stands for no date: it mustn't be sent as a day of 1899. */
export const dateField = (date: Date | null | undefined): string => (Dates.isNullOrEmpty(date) ? "" : toFsvDate(date));
