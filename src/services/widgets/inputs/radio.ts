import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { toBoolean } from "../../../foundation/texts/conversions.js";

/** The class of the member that a group of radio buttons is bound to. */
export type MemberType = new () => object;

/** Where the markup names no class, the member's value tells it; a missing one counts as a text. */
export const typeOfValue = (value: unknown): MemberType =>
  typeof value === "number" ? Number : typeof value === "boolean" ? Boolean : String;

/** Whether the radio button with this text stands for the value; null where it says nothing about it. */
export function isRadioChecked(text: string, value: unknown, Type: MemberType): boolean | null {
  if (Type === Boolean) return (value ?? null) === toBoolean(text);
  if (Type === Number || Type === String) return value != null && String(value) === text;
  return (value == null ? text === "null" : text === "new" && value instanceof Type) || null;
}

/** What the member becomes when the radio button with this text is checked. The text is read, never run. */
export function readRadio(text: string, Type: MemberType): unknown {
  if (Type === String) return text;
  if (text === "null") return null;
  if (Type === Boolean && (text === "true" || text === "false")) return text === "true";
  if (Type === Number && /^[+-]?(\d+\.?\d*|\.\d+)$/.test(text)) return Number(text);
  if (Type === Boolean || Type === Number) {
    throw new InvalidOperationException(`L'évaluation de la valeur du radio n'est pas de type ${Type.name}`);
  }
  if (text === "new") return toObservable(new Type());
  throw new InvalidOperationException(`Impossible de réaliser l'opération de binding pour le type ${Type.name}`);
}
