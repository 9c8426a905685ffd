/*
 * Asks through a message box whether to merge files of one patient, then hands the first two to
 * the patient manager. The files are sorted by the text that also lists them, so the pair to merge
 * is the top two lines of the message. The callback gets null when the user declines or the merge
 * fails, and otherwise the remaining files. One call merges one pair, so a caller with three files
 * has to ask again with what is left.
 */
import { InvalidEnumException } from "../../../../foundation/exceptions/InvalidEnumException.js";
import { orderBy } from "../../../../foundation/lists/ordering.js";
import { ButtonInfo } from "../../../../foundation/messages/ButtonInfo.js";
import { DialogResult } from "../../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../../foundation/messages/MessageBox.js";
import { MessageBoxIcon } from "../../../../foundation/messages/MessageBoxIcon.js";
import { escapeText } from "../../../../foundation/texts/escapeText.js";
import { engine } from "../../../../shared.js";
import type { Patient } from "../../../people/patients/Patient.js";

const describe = (patient: Patient) =>
  `\n- ${patient.getFullName()} née(e) le ${patient.Birthday} (${patient.BirthRank}) - ${patient.getFormattedSocialSecurityNumber()}`;

/**
 * Offers to merge the first two of several files of one patient. Answers with the files that are left, or with null
 * where none were merged.
 */
export function askToMerge(patients: readonly Patient[], callback: (remaining: Patient[] | null) => void): void {
  // The files c, a, b become a, b, c here, so a and b are offered first, whatever order the caller
  // had.
  const sorted = orderBy(patients, describe);
  // The message carries markup of its own, so the names are escaped before they are put into it.
  const message = `Il n'est pas possible d'attacher un patient à ce bénéficiaire car il existe ${sorted.length} fiches Patient correspondant aux données déchargées :${escapeText(sorted.map(describe).join(""))}

<strong>Vous devez d'abord fusionner</strong> ces fiches.

<u>Note</u> :
Lors de la fusion, <strong>vous pouvez intervertir</strong> le patient à conserver et le patient à supprimer.`;
  const { Yes, No } = DialogResult;
  const buttons = [
    { buttonText: "Accéder à la fusion", dialogResult: Yes, isImportant: true, htmlImage: ButtonInfo.getYesIconHtml() },
    { buttonText: "Fermer", dialogResult: No, htmlImage: ButtonInfo.getNoIconHtml() },
  ];
  showAndCallback(
    message,
    "Patient en double dans la base de données",
    buttons,
    MessageBoxIcon.Information,
    (answer) => {
      if (answer === No) return callback(null);
      if (answer !== Yes) throw new InvalidEnumException("KelmEnums.DialogResult", answer);
      // The user may swap the two, and the merged file must replace its old version, or its next save conflicts.
      engine.PatientManager.fusionPatient(
        sorted[0]?.Id ?? null,
        sorted[1]?.Id ?? null,
        (success, merged, deletedId) => {
          if (!success) return callback(null);
          // The caller's own order is kept, not the sorted one: of c, a, b with a deleted and b
          // merged, c and the new b remain.
          callback(
            patients.filter(({ Id }) => Id !== deletedId).map((kept) => (kept.Id === merged?.Id ? merged : kept)),
          );
        },
      );
    },
  );
}
