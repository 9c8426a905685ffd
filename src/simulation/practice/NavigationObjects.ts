/*
 * Walks a tree of records depth first and completes their identifiers in place. A record receives
 * its own `Id` before its members are visited, and a child is completed before its `Id` is noted
 * in the parent.
 */
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import * as Guid from "../../foundation/identifiers/Guid.js";
import { memberNames } from "../../foundation/objects/members.js";
import { MedicalObject } from "../../records/core/MedicalObject.js";

/** Does what the server does when it stores records: each gets an `Id`, and each parent notes those of its children. */
export function initNavigationObjectId(value: unknown): void {
  complete(value, new Set());
}

function complete(value: unknown, visited: Set<unknown>): void {
  // Records may point back to each other, and without this check such a cycle would never end.
  if (visited.has(value)) return;
  visited.add(value);
  // Items of a list are completed, but the parent notes no `Id` for them.
  if (Array.isArray(value)) for (const item of value) complete(item, visited);
  if (!(value instanceof MedicalObject)) return;
  value.Id ||= Guid.newGuid();
  for (const name of memberNames(value).filter((name) => /^[A-Z]/.test(name))) {
    const child: unknown = Reflect.get(value, name);
    complete(child, visited);
    if (child instanceof MedicalObject && !Reflect.get(child, "isDeleted")) noteChildId(value, name, child);
  }
}

/**
 * An empty `PatientId` takes the `Id` of `Patient`, an equal one is left alone, and a different
 * one throws.
 */
function noteChildId(parent: MedicalObject, name: string, child: MedicalObject): void {
  const noted: unknown = Reflect.get(parent, `${name}Id`);
  if (!noted) Reflect.set(parent, `${name}Id`, child.Id);
  else if (noted !== child.Id) {
    const path = `${parent.constructor.name}.${name}`;
    throw new InvalidOperationException(`L'id indiqué dans ${path}Id est différent de l'id indiqué dans ${path}.Id`);
  }
}
