import type { IDialogResultTextButton } from "../../../foundation/messages/ButtonInfo.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { globals } from "../../../shared.js";

const button = (
  buttonText: string,
  dialogResult: DialogResult,
  isImportant: boolean,
  icon = "check",
): IDialogResultTextButton => ({ buttonText, dialogResult, isImportant, htmlImage: `<i class='qfx qfx-${icon}'></i>` });

/** The answers to a problem with the AMO rights. Each reading gives a new one. The two "No" never share a box. */
export const incompatibleAmoDatasActionButtons = {
  get verifyBeforeInvoicing() {
    return button("Poursuivre, je vérifierai avant de facturer", DialogResult.No, false, "todo");
  },
  get forceAmoRights() {
    return button("Forcer le tiers-payant AMO", DialogResult.Yes, true);
  },
  get switchToHtpAmo() {
    return button("Basculer la facture en Hors TP AMO", DialogResult.Ok, true);
  },
  get ignoreADRiDatas(): IDialogResultTextButton {
    return button(`Ignorer les droits ${globals.KelmConfig.adriServiceNameWithPreposition}`, DialogResult.Ignore, true);
  },
  get notInvoicingNow() {
    return button("Ne pas facturer ces actes maintenant", DialogResult.No, true);
  },
  get cancel() {
    return button("Annuler", DialogResult.Cancel, false, "close");
  },
};

export const dialogResultTextButtons = {
  /** Goes beside an "Ok". */
  get invoicePatientLater() {
    return button("Facturer ce patient plus tard", DialogResult.Cancel, false, "todo");
  },
};
