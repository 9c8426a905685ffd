import { RegimeCode } from "../../../codes/amo/RegimeCode.js";
import { twoDigits } from "../../../foundation/texts/padding.js";

/** A coverage or situation code as the user finds it on a card's printout. */
export const toCoverageDigits = (code: number): string => String(code).padStart(5, "0");

/** A regime or a speciality as the lists of the coverage table hold it. */
export const toListCode = (code: number | string | null): string => twoDigits(code ?? "");

/** The regime under which a coverage text is looked up: the general one, where the patient's isn't known. */
export function toTextRegimeCode(regimeCode: string | null): string {
  const code = toListCode(regimeCode);
  return code === RegimeCode.InvalidCode ? RegimeCode.General : code;
}
