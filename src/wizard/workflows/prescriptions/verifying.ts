/*
 * Leads the user through the prescriptions that must be saved again before invoicing, and finds
 * which prescriptions belong to planned cares. The check runs one prescription at a time: open the
 * editor, then either announce how many are left or, if it was abandoned, offer to go back. Its
 * functions pass a boolean up, where false ends the whole run. The lookup is independent of it and
 * comes as request options or as a promise.
 */
import { promised, unguarded } from "../../../foundation/exceptions/guarded.js";
import { ButtonInfo } from "../../../foundation/messages/ButtonInfo.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { Hash } from "../../../foundation/objects/Hash.js";
import { dialogResultTextButtons } from "../../../invoicing/helpers/rightsMessages/answerButtons.js";
import { ask } from "../../../invoicing/processing/ask.js";
import { globals } from "../../../shared.js";
import type { OnSaved, RequestOptions } from "./editing.js";
import { editPrescription } from "./editing.js";

/** From planned cares to their prescriptions. */
type PrescriptionMap = Hash<string, string | null>;

/** The identifiers must be distinct. A failure is shown, and then gives null. */
export function buildGetPrescriptionIdsFromRtcIdsOptions(
  rtcIds: readonly string[],
  resolve: (map: PrescriptionMap | null) => void,
): RequestOptions {
  return {
    url: "Invoice/GetPrescriptionIdsFromRtcIds",
    params: { _rdvTreatmentCareIds: rtcIds },
    waitPopupMessage: `Recherche ${rtcIds.length > 1 ? "des prescriptions" : "de la prescription"}...`,
    callback(result) {
      if (!result.isSuccess()) return result.showMessage(() => resolve(null));
      // An id that the server doesn't know is kept with null. For ids a and b and an answer with
      // only a: p1, the map holds a with p1 and b with null.
      const found = (result.Data ?? {}) as Record<string, string | undefined>;
      const map: PrescriptionMap = new Hash();
      for (const id of rtcIds) map.add(id, found[id] ?? null);
      resolve(map);
    },
  };
}

export function getPrescriptionIdsFromRtcIds(rtcIds: readonly string[]): Promise<PrescriptionMap | null> {
  return promised<PrescriptionMap | null>(null, (resolve) => {
    // Several lines of an invoice share a planned care.
    const { callback, ...request } = buildGetPrescriptionIdsFromRtcIdsOptions([...new Set(rtcIds)], resolve);
    globals.KelmTools.Ajax.getItemResult(request, callback);
  });
}

/** Has each prescription saved again. False as soon as the user prefers to invoice the patient later. */
export async function editToVerifyForInvoicingPrescriptions(
  prescriptionIds: readonly string[],
  onSaved?: OnSaved,
): Promise<boolean> {
  // Strictly in turn, since each step needs the user. The first false leaves the rest unopened,
  // though earlier ones stay saved; an empty list gives true at once.
  for (const [index, id] of prescriptionIds.entries()) {
    if (!(await editToVerifyForInvoicingOnePrescription(id, index, prescriptionIds.length, onSaved))) return false;
  }
  return true;
}

export async function editToVerifyForInvoicingOnePrescription(
  prescriptionId: string,
  index: number,
  count: number,
  onSaved?: OnSaved,
): Promise<boolean> {
  // Calls the restart function on an abandoned edit, which may call back here, so the two
  // alternate until the user saves or gives up.
  return (await editPrescription(prescriptionId, true, onSaved))
    ? showToVerifyForInvoicingNextPrescriptionMessage(index, count)
    : restartEditToVerifyForInvoicingOnePrescription(prescriptionId, index, count, onSaved);
}

export async function showToVerifyForInvoicingNextPrescriptionMessage(index: number, count: number): Promise<boolean> {
  // The index starts at zero. Of 3 prescriptions, after index 0 the message names 2, after index 1
  // it names a last one, and after index 2 nothing is asked and the run goes on.
  const left = count - index - 1;
  if (left <= 0) return true;
  const remaining = left > 1 ? `${left} prescriptions` : "une dernière prescription";
  return askToGoOn(
    `Ce n'est pas fini.\n\nIl <strong>reste</strong> encore <strong>${remaining}</strong> à vérifier.`,
    `Encore ${remaining} à vérifier`,
    [`Vérifier la ${left > 1 ? " prescription suivante" : "dernière prescription"}`, ButtonInfo.getOkIconHtml()],
    MessageBoxIcon.Information,
  );
}

export async function restartEditToVerifyForInvoicingOnePrescription(
  prescriptionId: string,
  index: number,
  count: number,
  onSaved?: OnSaved,
): Promise<boolean> {
  const goesBack = await askToGoOn(
    "<strong>Vous avez abandonné</strong> la vérification de la prescription.\n\n" +
      "<strong>Même</strong> si vous n'avez rien à corriger, <strong>vous devez enregistrer</strong> la prescription pour poursuivre la facturation.",
    "Revenir à la vérification de la prescription ?",
    ["Revenir à la vérification", ButtonInfo.getUndoIconHtml()],
    MessageBoxIcon.Question,
  );
  // Repeats with the same index and count, so going back doesn't change how many are announced as
  // left. Declining returns false without opening the editor.
  return goesBack && editToVerifyForInvoicingOnePrescription(prescriptionId, index, count, onSaved);
}

function askToGoOn(
  message: string,
  title: string,
  [buttonText, htmlImage]: [text: string, icon: string],
  icon: MessageBoxIcon,
): Promise<boolean> {
  const goOn = { buttonText, dialogResult: DialogResult.Ok, htmlImage, isImportant: true };
  // Its dialog result must differ from Ok: both are keys of the same handler object, and the later
  // entry would replace the first.
  const later = dialogResultTextButtons.invoicePatientLater;
  return promised(false, (resolve: (goesOn: boolean) => void) =>
    ask(new MessageBoxInfo(message, title, [goOn, later], icon), unguarded, {
      [goOn.dialogResult]: () => resolve(true),
      [later.dialogResult]: () => resolve(false),
    }),
  );
}
