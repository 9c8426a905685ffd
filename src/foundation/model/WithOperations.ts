import type { BaseClass } from "../../platform/BaseClass.js";
import { InvalidOperationException } from "../exceptions/InvalidOperationException.js";

type AllOf<Files extends readonly object[]> = Files extends readonly [infer First, ...infer Others extends object[]]
  ? First & AllOf<Others>
  : unknown;

/**
 * The base of a class whose operations stand in topic files: each export of the files, a function with a `this`
 * parameter, becomes a method.
 *
 *     export class Invoice extends WithOperations(MedicalObject, totals, lines, splitting) { ... }
 */
export function WithOperations<Base extends BaseClass, Files extends object[]>(
  base: Base,
  ...files: Files
): Base & BaseClass<AllOf<Files> & object> {
  abstract class Operations extends base {}
  for (const [name, value] of files.flatMap((file) => Object.entries(file))) {
    // An override belongs in the class's own file, where it can call `super` and a reader sees it.
    if (name in Operations.prototype) throw new InvalidOperationException(`L'opération « ${name} » existe déjà.`);
    if (typeof value !== "function") throw new InvalidOperationException(`« ${name} » n'est pas une opération.`);
    Object.defineProperty(Operations.prototype, name, { value, writable: true, configurable: true });
  }
  return Operations as Base & BaseClass<AllOf<Files> & object>;
}
