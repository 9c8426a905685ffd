import { engine } from "../../shared.js";
import { Exception } from "./Exception.js";

/** Refuses a value that an operation over an enumeration doesn't handle. */
export class InvalidEnumException extends Exception {
  constructor(message: string);
  /** The enumeration, or its name qualified by its namespace ("kelm.enums.BrowserType"). */
  constructor(enumeration: string | object, value: unknown, innerException?: unknown);
  constructor(enumeration: string | object, ...value: [] | [value: unknown, innerException?: unknown]) {
    super(value.length ? describe(enumeration, value[0]) : String(enumeration), value[1]);
  }
}

function describe(enumeration: string | object, value: unknown): string {
  const [enumName, enumType] =
    typeof enumeration === "string" ? [enumeration, findEnum(enumeration)] : [findName(enumeration), enumeration];
  if (!enumType) return `La valeur « ${value} » ne fait pas partie ou n'est pas gérée dans l'enum « ${enumName} ».`;
  const member = value == null ? null : engine.Enum.getName(enumType, value);
  return member === null
    ? `La valeur « ${value} » ne fait pas partie de l'enum « ${enumName} ».`
    : `La valeur « ${member} » de l'enum « ${enumName} » n'est pas gérée.`;
}

const findName = (enumType: object) => Object.keys(engine).find((name) => Reflect.get(engine, name) === enumType) ?? "";

const qualifiedName = /^(?:KelmEnums(?:\.Compta)?|svEnums|NgapEnums|kelm\.enums|kelm\.api)\.(\w+)$/;

/**
 * Only a name that is qualified by its namespace leads to an enumeration. "eCndaMode" alone doesn't, and a
 * code made of texts is none.
 */
function findEnum(enumName: string): object | null {
  const name = qualifiedName.exec(enumName)?.[1];
  const found = name && (engine as Record<string, object>)[name];
  return found && Object.values(found).some((value) => typeof value === "number") ? found : null;
}
