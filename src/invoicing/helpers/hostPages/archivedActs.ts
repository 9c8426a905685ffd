/*
 * Lets the user bring back archived acts in two requests: the first counts the appointments
 * concerned, the second restores them after a confirmation. The page's model is turned into
 * request parameters once, and both requests share them, so what is restored is what was counted
 * and confirmed. A failure, an empty result or a refusal ends the chain with the page still open,
 * ready for corrected input. Only a successful restoration closes it and then runs the callback.
 */
import { addDays } from "../../../foundation/dates/arithmetic.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { ButtonInfo } from "../../../foundation/messages/ButtonInfo.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { plural } from "../../../foundation/texts/plural.js";
import type { Hp } from "../../../records/people/professionals/Hp.js";
import { OpenPageContext } from "../../../services/popups/OpenPageContext.js";
import { globals } from "../../../shared.js";
import { InvoicedRdvPeriodInfo } from "./InvoicedRdvPeriodInfo.js";
import { RestoreArchivedActsModel } from "./RestoreArchivedActsModel.js";

/** Opens the page that brings back archived acts. It stays open until some are restored, which the callback hears. */
export function restoreArchivedActs(
  hp: Hp | null,
  patientId: string | null,
  patientName: string | null,
  callback?: (() => void) | null,
): void {
  const model = new RestoreArchivedActsModel(hp, patientId, patientName);
  const page = new OpenPageContext();
  page.url = "Hp/RestoreArchivedActs";
  page.size(null, 0);
  page.model = model;
  // The callback is handed to `close` instead of being called here, so the popup decides when it
  // runs.
  page.addElement(
    new ButtonInfo("Restaurer les actes archivés", (close) => review(model, () => close(true, () => callback?.())), {
      validate: true,
      isImportant: true,
      imageHtml: ButtonInfo.getUndoIconHtml(),
    }),
  );
  globals.ThePopupManager.openPopup(page);
}

function review(model: RestoreArchivedActsModel, onRestored: () => void): void {
  // With 31 March as the last day, 1 April is sent; without an end, null is. The identifiers are
  // null when no professional was given, which differs from an empty list.
  const params = {
    _startDate: model.startDate,
    // The last day is included.
    _endDate: model.endDate ? addDays(model.endDate, 1) : null,
    _hpExecuteIds: model.getHpExecuteIds(),
    _patientId: model.patientId,
  };
  const request = { url: "Invoice/GetChargedRdvInfo", params, waitPopupMessage: "Récupération des informations" };
  // Null, missing and zero counts all lead to the message that nothing was found, so
  // `describeFinding` always has a count above zero or at least not zero.
  globals.KelmTools.Ajax.getItemResult({ ...request, dataClass: InvoicedRdvPeriodInfo }, (result) => {
    if (!result.isSuccess()) result.showMessage();
    else if (!result.Data?.NbRdvs) showAndCallback(describeAbsence(model), "Restauration des actes");
    else confirm(describeFinding(model, result.Data), () => restore(params, onRestored));
  });
}

function confirm(finding: string, onYes: () => void): void {
  const buttons = [
    { buttonText: "Oui, restaurer les actes archivés", dialogResult: DialogResult.Yes },
    { buttonText: "Non, corriger la saisie", dialogResult: DialogResult.Cancel },
  ];
  ButtonInfo.initDefaultHtmlImages(buttons);
  const question = `${finding}\n\nÊtes-vous sûr de vouloir restaurer les actes archivés de ces rendez-vous ?`;
  // Any answer other than Yes does nothing, which leaves the user on the page with the entries
  // intact.
  showAndCallback(question, "Restauration des actes archivés", buttons, MessageBoxIcon.Question, (answer) => {
    if (answer === DialogResult.Yes) onYes();
  });
}

function restore(params: object, onRestored: () => void): void {
  const waitPopupMessage = "Restauration des actes archivés en cours";
  const request = { url: "Invoice/RestoreChargedRdvsForPeriod", params, waitPopupMessage };
  globals.KelmTools.Ajax.getResultBase(request, (result) => {
    // `onRestored` isn't reached on failure, so the page stays open behind the message.
    if (!result.isSuccess()) return result.showMessage();
    globals.TheNotifier.success("Les actes archivés ont été restaurés.");
    onRestored();
  });
}

/**
 * The name is escaped because the message boxes take markup, as the `<strong>` tags of the other
 * texts show.
 */
const describeAbsence = ({ hp }: RestoreArchivedActsModel): string =>
  hp
    ? `Il n'y a aucun acte archivé à restaurer pour ${escapeText(hp.getFriendlyFullName())} sur la période sélectionnée.`
    : "Il n'y a aucun acte archivé non affecté à restaurer sur la période sélectionnée.";

const day = (date: Date | null) => (date ? formatDate(date, "ddd dd MMM yyyy").toLowerCase() : "");

/**
 * Shows the end date as the user chose it, without the extra day that is sent. The sentence has
 * three independent choices: closed or open period, professional or unassigned appointments, and
 * one named patient or a number of them. For instance, 3 appointments of 2 patients without a
 * chosen patient give "3 rendez-vous" and "2 patients".
 */
function describeFinding(model: RestoreArchivedActsModel, info: InvoicedRdvPeriodInfo): string {
  const { hp, patientId, patientName, startDate, endDate } = model;
  const { NbRdvs, NbPatients, Start, End } = info;
  const period = endDate
    ? `Dans la période du <strong>${day(startDate)}</strong> au <strong>${day(endDate)}</Strong>`
    : `Depuis le <strong>${day(startDate)}</strong>`;
  const visits = hp
    ? `${escapeText(hp.getFriendlyFullName())} a effectué <strong>${NbRdvs} rendez-vous</strong>`
    : `il y a <strong>${NbRdvs} rendez-vous non affectés</strong>`;
  // A null or empty identifier means that no patient was chosen, so the count is shown instead of
  // a name.
  const patients = Guid.isNullOrEmpty(patientId)
    ? `${NbPatients} patient${plural(NbPatients ?? 0)}`
    : `<strong>${escapeText(patientName)}</strong>`;
  return `${period}, ${visits} pour ${patients} entre le <strong>${day(Start)}</strong> et le <strong>${day(End)}</strong>.`;
}
