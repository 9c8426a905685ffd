import { toInteger } from "./conversions.js";

/** The words of each mark: masculine, feminine, and for two or more. */
const words: Readonly<Record<string, readonly [string, string, string]>> = {
  etre: ["est", "est", "sont"],
  netre: ["n'est", "n'est", "ne sont"],
  avoir: ["a", "a", "ont"],
  s: ["", "", "s"],
  le: ["le", "la", "les"],
  du: ["du", "de la", "des"],
};

/**
 * Makes a text agree in number and gender: `spell("Demande#s0", "f2")` gives "Demandes". Each mark ends with the
 * position of its code, a gender letter before a count. "#d" is "de" or "d'" as the first code's first letter asks.
 */
export const spell = (text: string, ...codes: readonly string[]): string =>
  text.replace(/#(?:(etre|netre|avoir|s|le|du)(\d)|d)/g, (mark, name?: string, position?: string) => {
    const code = codes[Number(position ?? 0)];
    if (code === undefined) return mark;
    if (name === undefined) return /^[aàeéèioôuûy]/i.test(code) ? "d'" : "de ";
    const isMasculine = code.startsWith("m");
    const form = toInteger(code.slice(1)) >= 2 ? 2 : isMasculine ? 0 : 1;
    return words[name]?.[form] ?? mark;
  });
