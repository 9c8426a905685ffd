/*
 * Builds the path of a stock picture: isMan settles the sex, and pictureNumber gets the last name
 * followed by the first.
 */
import type { Gender } from "../../../codes/people/patients/Gender.js";
import { globals } from "../../../shared.js";
import { pictureNumber } from "../pictureNumber.js";
import { isMan } from "./gender.js";

type Text = string | null | undefined;

/** One of the stock pictures: five for men, three for women. */
export function defaultAvatarPath(
  gender: Gender | null | undefined,
  nir: Text,
  firstName: Text,
  lastName: Text,
): string {
  // A null name counts as empty, so the word "null" doesn't enter the text.
  const name = `${lastName ?? ""}${firstName ?? ""}`;
  const picture = isMan(gender, nir) ? `man${pictureNumber(name, 5)}` : `woman${pictureNumber(name, 3)}`;
  return globals.KelmConfig.buildUrlFromController(`Content/images/avatars/${picture}.png`);
}
