import type { eLocalitySelectionContext } from "../../../codes/cards/eLocalitySelectionContext.js";
import type { Locality } from "../../places/Locality.js";

/** Lets the user choose the patient's locality among those that answer to a card's address. */
export interface LocalitySelector {
  /** Rejected when the user chooses none. */
  select(patientName: string, localities: Locality[], context: eLocalitySelectionContext): Promise<Locality>;
}
