/*
 * Gives the French texts for the content of a record or a lot: a short code, the paper forms or
 * the sheets to print. Only the short code accepts several contents at once.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";

/** What an FSE/DRE record or a lot holds. */
export enum FseDreContentType {
  None = 0,
  FSE = 1,
  DRE = 2,
}

const { None, FSE, DRE } = FseDreContentType;
const enumName = "svEnums.FseDreContentType";

const toText = chooseBy(enumName, { [None]: "???", [FSE]: "FSE", [DRE]: "DRE" });

export const FseDreContentTypeHelper = {
  /** A list gives each text once. */
  toText(content: FseDreContentType | Iterable<FseDreContentType> | null | undefined): string {
    if (content == null || typeof content !== "object") return toText(content);
    // The spread copies the list, so the caller's order is untouched. DRE, FSE, FSE becomes
    // "FSE+DRE", and an empty list gives "".
    const texts = [...content].sort((a, b) => a - b).map((type) => toText(type));
    return [...new Set(texts)].join("+");
  },

  toPaperText: chooseBy(enumName, {
    [None]: "???",
    [FSE]: "feuilles de soins",
    [DRE]: "demandes de remboursement papier",
  }),

  toPrintablePaperTypeText: chooseBy(enumName, {
    [None]: "???",
    [FSE]: "feuilles de soins",
    [DRE]: "feuilles blanches",
  }),
};
