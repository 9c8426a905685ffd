import {
  type eDocumentNatureConsistency,
  eDocumentNatureConsistencyHelper,
} from "../../codes/transmission/eDocumentNatureConsistency.js";
import { Exception } from "../../foundation/exceptions/Exception.js";

/** How the state of a document shows. The helper refuses some states, which must not stop a list from showing. */

type State = eDocumentNatureConsistency | null | undefined;

const orElse =
  <T>(answer: (state: State) => T, fallback: T) =>
  (state: State): T => {
    try {
      return answer(state);
    } catch (error) {
      if (error instanceof Exception) return fallback;
      throw error;
    }
  };

export const consistencyText = orElse(eDocumentNatureConsistencyHelper.toText, "");
export const consistencyIcon = orElse(eDocumentNatureConsistencyHelper.getConsistencyIcon, "");
export const documentExists = orElse(eDocumentNatureConsistencyHelper.documentExists, false);
export const canScanDocument = orElse(eDocumentNatureConsistencyHelper.canScanDocument, false);
