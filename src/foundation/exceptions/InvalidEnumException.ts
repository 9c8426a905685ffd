import { engine } from "../../shared.js";
import { Exception } from "./Exception.js";

/** Refuses a value that an operation over an enumeration doesn't handle. */
export class InvalidEnumException extends Exception {
  /** `enumName` is qualified by its namespace ("kelm.enums.BrowserType"); a single argument is the message itself. */
  constructor(enumName: string, ...value: [] | [value: unknown, innerException?: unknown]) {
    super(value.length ? describe(enumName, value[0]) : enumName, value[1]);
    this.name = "InvalidEnumException";
  }
}

function describe(enumName: string, value: unknown): string {
  const enumType = findEnum(enumName);
  if (!enumType) return `La valeur « ${value} » ne fait pas partie ou n'est pas gérée dans l'enum « ${enumName} ».`;
  const member = value == null ? null : engine.Enum.getName(enumType, value);
  return member === null
    ? `La valeur « ${value} » ne fait pas partie de l'enum « ${enumName} ».`
    : `La valeur « ${member} » de l'enum « ${enumName} » n'est pas gérée.`;
}

const qualifiedName = /^(?:KelmEnums(?:\.Compta)?|svEnums|NgapEnums|kelm\.enums|kelm\.api)\.(\w+)$/;

/** Only a name that is qualified by its namespace leads to an enumeration; "eCndaMode" alone doesn't. */
function findEnum(enumName: string): object | null {
  const name = qualifiedName.exec(enumName)?.[1];
  return name && !name.endsWith("Helper") ? ((engine as Record<string, object>)[name] ?? null) : null;
}
