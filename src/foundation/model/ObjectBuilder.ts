import { globals } from "../../shared.js";
import { describeThrown } from "../exceptions/describeThrown.js";
import { InvalidOperationException } from "../exceptions/InvalidOperationException.js";
import { isSettable, memberNames, trySetMember } from "../objects/members.js";
import type { Constructor, CtorMapping, CtorMappings } from "./CtorMapping.js";
import type { IdentityTable } from "./IdentityTable.js";
import { decodeText } from "./receivedTexts.js";

/** How a class takes part in the building of its objects. */
interface Buildable {
  ctorMappings?(source: object): CtorMappings;
  finalizeCtorMappings?(source: object): void;
}

type Members = Readonly<Record<string, unknown>>;

/** Turns one received object and all that it holds into model objects. */
export class ObjectBuilder {
  /** The items of a list mostly have the same names, so that one order serves them all. */
  private readonly orders = new Map<string, string[]>();

  constructor(private readonly identities: IdentityTable) {}

  build<T extends object>(received: object, Class: Constructor<T>, sortProperties: boolean): T {
    const source = this.identities.references.resolve(received);
    const known = this.identities.find(source, Class);
    if (known) return known;
    const target = new Class();
    this.fill(target, source, sortProperties);
    return target;
  }

  /**
   * Sets every received property, also those that the class doesn't declare, since they travel back. A child is
   * complete before its parent's next property is set, and the parent finishes last.
   */
  fill(target: object, source: object, sortProperties: boolean): void {
    this.identities.add(source, target);
    const buildable: Buildable = target;
    const rules = buildable.ctorMappings?.(source) ?? {};
    const copies = new Map<unknown, unknown>();
    for (const name of this.propertyNames(source, sortProperties)) {
      if (name === "$id") continue;
      const rule = Object.hasOwn(rules, name) ? rules[name] : undefined;
      const targetName = rule?.propertyName ?? name;
      if (!isSettable(target, targetName)) continue;
      const received: unknown = Reflect.get(source, name);
      // A model object that is copied also lists the private fields behind its properties: they take the copies too.
      const copy = name.startsWith("_") ? copies.get(received) : undefined;
      const value = rule ? this.rebuild(source as Members, name, rule) : (copy ?? this.decode(name, received));
      if (rule && received != null) copies.set(received, value);
      trySetMember(target, targetName, value, logRefusal);
    }
    for (const [name, { isList, propertyName }] of Object.entries(rules)) {
      const targetName = propertyName ?? name;
      if (isList && Reflect.get(target, targetName) == null) trySetMember(target, targetName, []);
    }
    buildable.finalizeCtorMappings?.(source);
  }

  private propertyNames(source: object, sorted: boolean): string[] {
    const names = memberNames(source);
    if (!sorted) return names;
    const key = names.join("\n");
    const order = this.orders.get(key) ?? settingOrder(names);
    this.orders.set(key, order);
    return order;
  }

  /** Replies hold a single value where a list is meant, and the reverse. */
  private rebuild(source: Members, name: string, rule: CtorMapping): unknown {
    const received = source[name];
    // A model object that is copied holds the value under its own name.
    if (received == null) return source[rule.propertyName ?? name] ?? null;
    if (!Array.isArray(received)) {
      const value = this.decode(name, received, rule);
      return rule.isList ? [value] : value;
    }
    const items = received.map((item) => this.decode(name, item, rule));
    if (rule.isList) return items;
    if (items.length > 1) throw severalItems(rule.propertyName ?? name);
    return items[0] ?? null;
  }

  private decode(name: string, value: unknown, rule?: CtorMapping): unknown {
    if (typeof value === "string") return rule?.ctorFunction === String ? value : decodeText(name, value);
    if (!rule || typeof value !== "object" || value === null || value instanceof Date) return value ?? null;
    return this.build(value, rule.ctorFunction, rule.sortProperties);
  }
}

/** The Id comes first. A child comes before its own identifier (`Patient`, `PatientId`), whose setter checks it. */
const settingOrder = (names: readonly string[]): string[] => [
  ...names.filter((name) => name === "Id"),
  ...names.filter((name) => name !== "Id").sort(),
];

/** The rebuild goes on without the value, which would otherwise be lost without a trace. */
const logRefusal = (error: unknown, target: object, name: string) =>
  globals.tracer.error(`${target.constructor.name}.${name} refused its value: ${describeThrown(error).message}`);

const severalItems = (name: string) =>
  new InvalidOperationException(
    `Il existe plusieurs éléments dans la liste alors que le mapping de ${name} veut un élément unique.`,
  );
