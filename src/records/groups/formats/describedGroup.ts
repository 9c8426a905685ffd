import { FSVGroup } from "../core/FSVGroup.js";

/** The fields among the names of a group's members: texts, null until they are given a value. */
type Fields<Name extends PropertyKey> = Record<Extract<Name, `P${string}`>, string | null>;

/**
 * The base of a group class, from what the group viewer calls it and its members. Every field that has a label is
 * a member of the class; the class declares its sub-groups itself.
 */
export function describedGroup<Name extends string>(
  description: string,
  labels: Readonly<Record<Name, string>>,
): new () => FSVGroup & Fields<Name> {
  const labelOf = new Map<string, string>(Object.entries(labels));
  const fields = [...labelOf.keys()].filter((name) => name.startsWith("P"));

  class DescribedGroup extends FSVGroup {
    constructor() {
      super();
      for (const name of fields) Reflect.set(this, name, null);
    }

    protected override _getGroupDescription(): string {
      return description;
    }

    protected override _getPropertyDescription(name: string): string {
      return labelOf.get(name) ?? name;
    }
  }
  return DescribedGroup as new () => DescribedGroup & Fields<Name>;
}
