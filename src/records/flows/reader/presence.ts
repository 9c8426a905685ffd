import { HttpQueryResult } from "../../../codes/runtime/HttpQueryResult.js";
import { MBIAsyncIterator } from "../../../foundation/iterators/MBIAsyncIterator.js";
import { distinct } from "../../../foundation/lists/querying.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { engine } from "../../../shared.js";
import type { Group65 } from "../../groups/reader/Group65.js";
import { HttpResult } from "../../groups/results/HttpResult.js";
import { getGalssBuilder } from "../../settings/KelmParameterHelper.js";
import type { SSVResourcesInputs } from "../../settings/machine/PssReader.js";
import { strong } from "./strong.js";
import type { Tla } from "./Tla.js";

/** Receives a problem to show, or the reader. With neither, the user has seen the problem or has cancelled. */
export type PresenceCallback = (problem: MessageBoxInfo | null, reader: Group65 | null) => void;

/** Looks for the declared reader on the workstation's ports. */
export function checkPresence(this: Tla, comparesFseHeader: boolean, callback: PresenceCallback): void {
  engine.WaitPopupMessageStackManager.pushAndOpenWaitPopup(`Identification de ${this.Name}...`, callback, (close) => {
    this.resource = null;
    getGalssBuilder().load((galss, failure) => {
      if (failure) close(failure, null);
      else search(this, galss.getAvailableRessources(), comparesFseHeader, close);
    });
  });
}

/** The problems of the other ports only matter when no port holds the reader. */
function search(tla: Tla, resources: SSVResourcesInputs[], comparesFseHeader: boolean, end: PresenceCallback): void {
  const problems: MessageBoxInfo[] = [];
  let found: Group65 | null = null;
  const iterator = new MBIAsyncIterator();
  iterator.iterate(
    resources,
    (resource, next) =>
      identify(tla, resource, comparesFseHeader, (problem, reader) => {
        if (problem) problems.push(problem);
        else {
          found = reader;
          tla.resource = resource;
          iterator.cancelIterate();
        }
        next();
      }),
    (exception) => {
      if (exception || found) return end(exception, found);
      const different = distinct(problems, ({ message, title }) => `${title}\n${message}`);
      if (different.length === 1) end(different[0] ?? null, null);
      else offerRetry(tla, different.length ? different : [noPortProblem()], comparesFseHeader, end);
    },
  );
}

function identify(tla: Tla, resource: SSVResourcesInputs, comparesFseHeader: boolean, end: PresenceCallback): void {
  const { readerResourceName } = resource;
  engine.SanteApiManagerFactory.getSanteApiManagerInstance().SSV_IdentifierTLA(readerResourceName, (result) => {
    const reader = result.isSuccess() ? result.Data?.G65?.[0] : null;
    if (reader) return tla.compare(reader, comparesFseHeader, (problem) => end(problem, reader));
    // A success that describes no reader is a faulty reply.
    const problem = result.toMessageBoxInfo() ?? new HttpResult(HttpQueryResult.ServerError).toMessageBoxInfo();
    if (problem) problem.message += `\n\n(nom de ressource lecteur utilisé : ${strong(readerResourceName)})`;
    end(problem, null);
  });
}

const noPortProblem = () =>
  new MessageBoxInfo(
    `Il semble qu'aucun port de communication avec le TLA ne soit déclaré dans le GALSS.

Si besoin, contactez l'assistance pour vérifier le fichier Galss.ini.`,
    "Aucun port déclaré",
  );

function offerRetry(tla: Tla, problems: MessageBoxInfo[], comparesFseHeader: boolean, end: PresenceCallback): void {
  const message = `Le TLA « ${strong(tla.Name)} » ne peut pas être identifié.

Vérifiez qu'il soit correctement connecté et qu'il affiche le message « <strong>ATTENTE ORDRE</strong> ».`;
  const buttons = [
    { buttonText: "Ré-essayer", dialogResult: DialogResult.Yes },
    { buttonText: "Voir les erreurs", dialogResult: DialogResult.No },
    { buttonText: "Annuler", dialogResult: DialogResult.Cancel },
  ];
  showAndCallback(message, "TLA non identifié", buttons, MessageBoxIcon.Question, (answer) => {
    if (answer === DialogResult.Yes) tla.checkPresence(comparesFseHeader, end);
    else if (answer === DialogResult.No) showInTurn(problems, (exception) => end(exception, null));
    else end(null, null);
  });
}

function showInTurn(problems: MessageBoxInfo[], onShown: (exception: MessageBoxInfo | null) => void): void {
  const show = (problem: MessageBoxInfo, next: () => void) => {
    problem.dialogResultCallback = () => next();
    showAndCallback(problem);
  };
  new MBIAsyncIterator().iterate(problems, show, onShown);
}
