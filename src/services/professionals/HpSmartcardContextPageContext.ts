import type { HpSmartcard } from "../../records/people/professionals/HpSmartcard.js";
import type { HpSmartcardContext } from "../../records/people/professionals/HpSmartcardContext.js";
import { PopupSelectPageContext } from "../popups/PopupSelectPageContext.js";

/** Lets the user choose one of the billing situations of a card. */
export class HpSmartcardContextPageContext extends PopupSelectPageContext {
  declare model: HpSmartcardContext | null;

  /** The card is for the list's page, which names its holder. */
  constructor(readonly sc: HpSmartcard) {
    super();
  }
}
