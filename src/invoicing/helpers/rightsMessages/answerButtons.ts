/*
 * Supplies the buttons of the rights boxes, each pairing a French label with the DialogResult that
 * the caller receives. The keys of the first object double as the names by which rightsBox picks
 * its answers, so renaming one affects the callers of rightsBox too.
 */
import type { IDialogResultTextButton } from "../../../foundation/messages/ButtonInfo.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { textButton } from "../../../foundation/messages/textButton.js";
import { globals } from "../../../shared.js";

/** The answers to a problem with the AMO rights. Each reading gives a new one. The two "No" never share a box. */
export const incompatibleAmoDatasActionButtons = {
  get verifyBeforeInvoicing() {
    return textButton("Poursuivre, je vérifierai avant de facturer", DialogResult.No, "todo", false);
  },
  get forceAmoRights() {
    return textButton("Forcer le tiers-payant AMO", DialogResult.Yes, "check", true);
  },
  get switchToHtpAmo() {
    return textButton("Basculer la facture en Hors TP AMO", DialogResult.Ok, "check", true);
  },
  // The label contains the configured service name, and the getter reads it at the time of use
  // rather than when the module loads.
  get ignoreADRiDatas(): IDialogResultTextButton {
    return textButton(
      `Ignorer les droits ${globals.KelmConfig.adriServiceNameWithPreposition}`,
      DialogResult.Ignore,
      "check",
      true,
    );
  },
  get notInvoicingNow() {
    return textButton("Ne pas facturer ces actes maintenant", DialogResult.No, "check", true);
  },
  get cancel() {
    return textButton("Annuler", DialogResult.Cancel, "close", false);
  },
};

export const dialogResultTextButtons = {
  /** Goes beside an "Ok". */
  get invoicePatientLater() {
    // It gives the same result as "Annuler", so a caller can't tell the two apart by the result.
    return textButton("Facturer ce patient plus tard", DialogResult.Cancel, "todo", false);
  },
};
