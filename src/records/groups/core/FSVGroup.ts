import { InvalidTypeException } from "../../../foundation/exceptions/InvalidTypeException.js";
import type { Constructor } from "../../../foundation/model/CtorMapping.js";
import { ModelObject } from "../../../foundation/model/ModelObject.js";
import type { ValueBag } from "../../../foundation/model/ValueBag.js";
import { twoDigits } from "../../../foundation/texts/padding.js";

/** A node of the group viewer's tree. */
export interface GroupNode {
  text: string;
  items?: GroupNode[];
}

/** What only the pricing services (STS) answer; they don't take it back. */
const outputGroups: readonly string[] = ["G3750", "G3760", "G3790"];

/**
 * Base of the data groups of the SESAM-Vitale services. Class `Group104` describes group 104: its fields are
 * `P01`, `P02`..., its sub-groups `G106`... A group or a list of groups travels without its empty fields; names
 * that begin with a small letter are the engine's own.
 */
export class FSVGroup extends ModelObject {
  /** The services read the groups in this order: the type, then the fields, then the sub-groups. */
  override _getPropertyNames(): string[] {
    const names = Object.keys(this).filter((name) => this.read(name) != null);
    const startingWith = (initial: string) => names.filter((name) => name.startsWith(initial)).sort();
    return [...names.filter((name) => name === "Id"), ...startingWith("P"), ...startingWith("G")];
  }

  override _isPropertySerializable(name: string, bag: ValueBag): boolean {
    return super._isPropertySerializable(name, bag) && !outputGroups.includes(name);
  }

  /** The name of a field: "P07". */
  _getFN(field: number): string {
    return `P${twoDigits(field)}`;
  }

  /** The value of a field that must be there: a text, or an object of the given class. */
  _getFieldValue(field: number): string;
  _getFieldValue<T extends object>(field: number, Class: Constructor<T>): T;
  _getFieldValue(field: number, Class: Constructor = String): unknown {
    const value = this.read(this._getFN(field));
    if (value != null && Object(value) instanceof Class) return value;
    const received = value == null ? String(value) : value.constructor.name;
    throw new InvalidTypeException(
      `Le champ n° ${field} de ${this.constructor.name} est de type « ${received} » au lieu de « ${Class.name} ».`,
    );
  }

  /** The group as a tree, for the viewer of the web pages. */
  toHierarchicalDataSource(): GroupNode[] {
    const names = this._getPropertyNames().filter((name) => name !== "Id");
    return names.flatMap((name) => {
      const value = this.read(name);
      if (value instanceof FSVGroup) return value.toNode();
      if (!Array.isArray(value)) return { text: `${this._getPropertyDescription(name)} : ${value}` };
      const items = value.map((group: FSVGroup, i) => group.toNode(`[${i}] `));
      return items.length ? { text: this._getPropertyDescription(name), items } : [];
    });
  }

  /** What the group holds, in French. */
  protected _getGroupDescription(): string {
    return "?";
  }

  protected _getPropertyDescription(name: string): string {
    return name;
  }

  private toNode(prefix = ""): GroupNode {
    const number = this.constructor.name.slice("Group".length);
    const text = `${prefix}Groupe ${number} : ${this._getGroupDescription()}`;
    return { text, items: this.toHierarchicalDataSource() };
  }

  private read(name: string): unknown {
    return Reflect.get(this, name);
  }
}
