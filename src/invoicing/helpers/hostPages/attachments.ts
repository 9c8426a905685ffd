/*
 * Builds two loaders from one function, which differ by address, by the class of the items and by
 * the word used in the messages. Each checks its arguments, posts the prescription's identifier
 * and passes the typed items to `onSuccess`.
 */
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import type { Constructor } from "../../../foundation/model/CtorMapping.js";
import type { Rebuilt } from "../../../foundation/requests/rebuildDatas.js";
import { Ged } from "../../../records/documents/Ged.js";
import { globals } from "../../../shared.js";
import { MediaItem } from "./MediaItem.js";

/** The host's pages call these, so a missing argument is told to the user. `onError` follows every box. */
const loaderOf =
  <C extends Constructor>(url: string, Class: C, things: string) =>
  (
    prescriptionId: string | null | undefined,
    onSuccess: ((items: Rebuilt<readonly [C]>) => void) | null | undefined,
    onError?: (() => void) | null,
  ): void => {
    // Given to the boxes as their callback, so `onError` runs once the user has closed the box; it
    // may be missing.
    const fail = () => onError?.();
    if (!prescriptionId || !onSuccess) {
      // When both arguments are missing, the message is about the identifier.
      const message = prescriptionId
        ? "Attention, le callback est nécessaire pour récupérer la liste de documents"
        : `Vous ne pouvez pas rechercher les ${things} de la prescription sans indiquer l'identifiant de la prescription`;
      const title = `Récupération des ${things} de la prescription`;
      showAndCallback(message, title, MessageBoxButtons.Ok, MessageBoxIcon.None, fail);
      return;
    }
    const request = {
      url,
      params: { _idPrescription: prescriptionId },
      waitPopupMessage: `Chargement des ${things}...`,
    };
    // A success without data counts as a failure, so `onSuccess` never receives null. An empty
    // list still reaches it.
    globals.KelmTools.Ajax.getItemResult({ ...request, dataClass: [Class] }, (result) =>
      result.isSuccess() && result.Data ? onSuccess(result.Data) : result.showMessage(fail),
    );
  };

export const loadPrescriptionsDocuments = loaderOf("Ged/GetPrescriptionsDocuments", Ged, "documents");

export const loadPrescriptionMedias = loaderOf("Media/GetPrescriptionMedias", MediaItem, "médias");
