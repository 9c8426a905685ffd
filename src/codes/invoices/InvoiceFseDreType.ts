/*
 * Tells whether an invoice holds an FSE, a DRE or both, and words it. The fallback text is empty.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";

/** What an invoice holds. */
export enum InvoiceFseDreType {
  FSE = 0,
  DRE = 1,
  FSE_DRE = 2,
}

const { FSE, DRE, FSE_DRE } = InvoiceFseDreType;

export const InvoiceFseDreTypeHelper = {
  toText: chooseBy("svEnums.InvoiceFseDreType", { [FSE]: "FSE", [DRE]: "DRE", [FSE_DRE]: "FSE+DRE" }, ""),
};
