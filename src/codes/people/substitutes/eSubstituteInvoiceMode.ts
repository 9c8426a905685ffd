import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../../foundation/enums/enumHelper.js";

/** How the holder's electronic invoices are secured when a substitute carried out some of their acts. */
export enum eSubstituteInvoiceMode {
  Degraded = 0,
  /** The invoice keeps its secure type. */
  Secured = 1,
  Paper = 2,
}

export const eSubstituteInvoiceModeHelper = enumHelper(
  eSubstituteInvoiceMode,
  chooseBy("KelmEnums.eSubstituteInvoiceMode", {
    [eSubstituteInvoiceMode.Degraded]: "Dégradé",
    [eSubstituteInvoiceMode.Secured]: "Sécurisé",
    [eSubstituteInvoiceMode.Paper]: "Papier",
  }),
);
