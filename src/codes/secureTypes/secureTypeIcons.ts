/*
 * Turns a secure type into a CSS class, a picture path or a ready piece of HTML for its icon. One
 * table holds both names for each type, and the two HTML templates go through the tiny form of the
 * CSS class.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { globals } from "../../shared.js";
import { SecureType } from "./SecureType.js";
import { toHelpText } from "./secureTypeTexts.js";

/** Names in the icon font and among the pictures; two types have no picture. */
const iconsOf = chooseBy<SecureType, readonly [icon: string, picture: string]>("svEnums.SecureType", {
  [SecureType.None]: ["", "none"],
  [SecureType.Paper]: ["papier", "papier"],
  [SecureType.Xmodem]: ["", "none"],
  [SecureType.SV_Degraded]: ["sv-degrade", "sv-degrade"],
  [SecureType.SV_Vitale]: ["sv-vitale", "sv-vitale"],
  [SecureType.Internet]: ["", "none"],
  [SecureType.SV_Visite]: ["sv-visite", "sv-visite"],
  [SecureType.SV_TLA]: ["sv-tla", "sv-tla"],
  [SecureType.SV_Desynchro]: ["sv-desynchro", "sv-desynchro"],
  [SecureType.SV_Sans_Vitale]: ["", "none"],
  [SecureType.HadSsiad]: ["had-ssiad", ""],
  [SecureType.HorsNomenclature]: ["coins", ""],
  [SecureType.SV_Mobile]: ["mobile", "mobile"],
});

export function toIconClass(type: SecureType, tiny = false): string {
  const [icon] = iconsOf(type);
  // An empty icon name is falsy and is returned as it is, so None gives "" and no half-built
  // class. SV_Vitale in tiny form gives "qfx qfx-sv-vitale tinySvg svg-secureTypeIcone".
  return icon && `qfx qfx-${icon}${tiny ? " tinySvg" : ""} svg-secureTypeIcone`;
}

export function toIconPath(type: SecureType, tiny = false): string {
  const [, picture] = iconsOf(type);
  // The tiny picture is a file of its own: SV_Visite gives "sv-visite.png", or "sv-visite-25.png"
  // when tiny.
  return globals.KelmConfig.buildUrlFromController(`Content/images/mods/${picture}${tiny ? "-25" : ""}.png`);
}

export const toIconTemplate = (type: SecureType, width: number): string =>
  `<span class="${toIconClass(type, true)}" title="${toHelpText(type)}" style="position: relative; width: ${width}px"></span>`;

export const toMessageBoxIconHtmlTemplate = (type: SecureType): string =>
  `<i class="qfx ${toIconClass(type, true)}"></i>`;
