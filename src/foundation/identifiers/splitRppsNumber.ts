/**
 * The ten characters of an RPPS number, and its key. Some groups take the last character for the key, which only
 * differs for a number of the wrong length.
 */
export function splitRppsNumber(rpps: string, keyAt: "eleventh" | "last" = "eleventh"): [number: string, key: string] {
  return [rpps.slice(0, 10), keyAt === "last" ? rpps.slice(-1) : rpps.charAt(10)];
}
