/*
 * Asks the host which of several localities read from a card to use, and turns its single reply
 * into a promise that gives a Locality record or is rejected.
 */
import {
  type eLocalitySelectionContext,
  eLocalitySelectionContextHelper,
} from "../../../codes/cards/eLocalitySelectionContext.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { Locality } from "../../../records/places/Locality.js";
import type { LocalitySelector } from "../../../records/vitale/patientFile/LocalitySelector.js";
import { globals } from "../../../shared.js";
import type { Reply } from "./answerWith.js";

export class FromVitaleDataLocalitySelector implements LocalitySelector {
  /** A rejection without a reason is no error: the user has chosen none. */
  select(_patientName: string, localities: Locality[], context: eLocalitySelectionContext): Promise<Locality> {
    return new Promise((resolve, reject) => {
      // Converted inside the promise, so an unknown context rejects it instead of throwing at the
      // caller, and nothing has been sent by then.
      const data = { mode: eLocalitySelectionContextHelper.toBridgeMode(context), localities };
      globals.TheWebBridgeWrapper.callShowUiHandler<Reply<{ locality: object }> | null>(
        { view: "SelectLocalityFromVitaleRead", data },
        (reply) =>
          reply?.success && reply.locality ? resolve(buildWithProperties(reply.locality, Locality)) : reject(),
      );
    });
  }
}
