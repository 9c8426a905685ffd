import { ComparerResult } from "./ComparerResult.js";

type Version = string | null | undefined;

/** A missing version has no parts, and so comes before all others. */
const partsOf = (version: Version): number[] => version?.split(".").map((part) => Number.parseInt(part, 10)) ?? [];

/** Compares dotted versions part by part, as numbers. A part that is no number decides nothing; "1.40" comes before "1.40.0". */
export function compareVersionNumber(version1: Version, version2: Version): ComparerResult {
  const first = partsOf(version1);
  const second = partsOf(version2);
  const difference = first.map((part, i) => part - (second[i] ?? part)).find(Boolean) ?? first.length - second.length;
  if (difference === 0) return ComparerResult.Equal;
  return difference < 0 ? ComparerResult.Smaller : ComparerResult.Greater;
}
