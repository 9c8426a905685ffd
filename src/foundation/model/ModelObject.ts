import type { MedicalObject } from "../../records/core/MedicalObject.js";
import { engine } from "../../shared.js";
import { memberNames } from "../objects/members.js";
import type { CtorMappings } from "./CtorMapping.js";
import { ValueBag } from "./ValueBag.js";

/** Base of the objects that travel to the host and the server, and that are rebuilt from their replies. */
export class ModelObject {
  /** A hint for the editing popups of web pages. */
  $$buildNewOnClient = false;

  /** What travels in place of this object: its members under the names and with the values that its rules give. */
  jsonReplacer(): Record<string, unknown> {
    const record: Record<string, unknown> = {};
    const sendsChildIds = isStoredRecord(this);
    for (const name of this._getPropertyNames()) {
      const bag = new ValueBag(Reflect.get(this, name), name);
      if (this._isPropertySerializable(name, bag) && record[name] === undefined) record[bag.propertyName] = bag.value;
      if (sendsChildIds && isStoredRecord(bag.value)) this._sendChildId(record, `${name}Id`, bag.value.Id);
    }
    return record;
  }

  /** The names of the members to send, in their order. */
  _getPropertyNames(): string[] {
    return memberNames(this);
  }

  /** The classes of the children that the received object holds. */
  ctorMappings(_rawObject: unknown): CtorMappings {
    return {};
  }

  /** Completes the object once a rebuild has set its members. */
  finalizeCtorMappings(): void {}

  /** Names that begin with a capital travel. A rule may also change the value or the name in the bag. */
  _isPropertySerializable(name: string, _bag: ValueBag): boolean {
    const initial = name.charAt(0);
    return initial !== initial.toLowerCase();
  }

  /** A stored record is written once in a request, but each parent names it: the child's own `Id` wins over "AmoId". */
  private _sendChildId(record: Record<string, unknown>, name: string, id: unknown): void {
    if (this._isPropertySerializable(name, new ValueBag(id, name))) record[name] = id;
  }
}

const isStoredRecord = (value: unknown): value is MedicalObject => value instanceof engine.MedicalObject;
