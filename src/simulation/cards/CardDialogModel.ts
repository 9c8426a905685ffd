import { ObservableObject } from "../../platform/ObservableObject.js";

/** What the user types before a card is read. */
export class CardDialogModel extends ObservableObject {
  /** The PIN code of the CPS. */
  uiCc = "";
  uiVirtualCardId = "";
  uiSystemDate: Date | null = null;
  /** The date for which the rights are read. It follows the system date. */
  uiConsultationDate: Date | null = null;

  constructor() {
    super();
    this.bind("change", ({ field }) => {
      if (field === "uiSystemDate") this.set("uiConsultationDate", this.uiSystemDate);
    });
  }
}
