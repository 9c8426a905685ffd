import { ArgumentTypeException } from "./ArgumentTypeException.js";

/** A host easily passes the JSON text in place of the object. The text isn't quoted: it may hold a patient's data. */
export function refuseText(value: unknown, name: string): void {
  if (!value || typeof value !== "string") return;
  throw new ArgumentTypeException(`« ${name} » doit être un objet, et non un texte (même JSON).`);
}
