import { Gender } from "../../../codes/people/patients/Gender.js";
import * as Strings from "../../../foundation/texts/Strings.js";

/** A NIR begins with the sex: 1 or 2, and 3 or 4 while it is provisional. */
export function genderOfNir(nir: string | null | undefined): Gender {
  if (/^[13]/.test(nir ?? "")) return Gender.Male;
  return /^[24]/.test(nir ?? "") ? Gender.Female : Gender.Unknown;
}

/** For pictures and wordings, which need an answer: someone of whom nothing is known counts as a man. */
export function isMan(gender: Gender | null | undefined, nir: string | null | undefined): boolean {
  if (gender === Gender.Male || gender === Gender.Female) return gender === Gender.Male;
  return Strings.isNullOrWhiteSpace(nir) || genderOfNir(nir) === Gender.Male;
}
