/*
 * Turns two flags of a writing into French titles; a missing flag reads as the negative one.
 */
import type { AccountancyWriting } from "../../../records/accountancy/AccountancyWriting.js";

export const validationTitle = ({ IsValidated }: AccountancyWriting): string =>
  IsValidated ? "Validée" : "Non validée";

export const reconciliationTitle = ({ IsReconciled }: AccountancyWriting): string =>
  IsReconciled ? "Rapprochée" : "Non rapprochée";
