/*
 * Picks a box by the transport code of a request that failed, whatever the function's own code
 * says. Some boxes repeat what the reply tells, others have a fixed text built around the
 * configured software name. HttpResult calls it only when Result isn't Success, and a code without
 * an entry makes chooseBy throw.
 */
import { HttpQueryResult } from "../../../codes/runtime/HttpQueryResult.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { getBrowserName } from "../../../foundation/environment/Browser.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { firstCharDown } from "../../../foundation/texts/casing.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { sprintf } from "../../../foundation/texts/sprintf.js";
import { globals } from "../../../shared.js";
import type { HttpResult } from "./HttpResult.js";
import { StrConfig } from "./StrConfig.js";

/** Describes why a request brought no answer of the SESAM-Vitale function. */
export const failureBox = chooseBy<HttpQueryResult, MessageBoxInfo, [HttpResult]>("KelmEnums.HttpQueryResult", {
  [HttpQueryResult.ServerError]: (result) => {
    const title = result.Title || "Erreur du serveur d'accès aux ressources système";
    // A stack trace replaces Error as the message. It is escaped because the box shows markup:
    // "A.<init>" would otherwise be taken for a tag.
    if (result.StackTrace) return new MessageBoxInfo(escapeText(result.StackTrace), sprintf(title));
    return new MessageBoxInfo(result.toResultBase().Error, title);
  },
  // The arrow delays the call: retryBox is a constant defined further down and can't be used while
  // this table is being built. timeoutBox is a hoisted function, so it can be named directly.
  [HttpQueryResult.ServerBusy]: () =>
    retryBox("exécute déjà une action", "Serveur d'accès aux ressources système occupé"),
  [HttpQueryResult.ServerUpdating]: () => retryBox("est en cours de mise à jour", "Mise à jour en cours..."),
  [HttpQueryResult.Timeout]: timeoutBox,
  // An empty or null Error means that nothing answered, so the user gets the steps to start or
  // install the services.
  [HttpQueryResult.ClientError]: ({ Error: error, Title }) =>
    error ? new MessageBoxInfo(error, Title ?? "") : getDefaultNoKelmServerResponseMessageBoxInfo(),
  [HttpQueryResult.STRIncompatibility]: (result) => {
    const modules = buildWithProperties(result.Data as object | null, StrConfig).getMessage();
    // The brackets matter: without them, a reply with a Message would lose the modules text, as +
    // binds tighter than ||. That text is empty unless Diagnosis is 1.
    return new MessageBoxInfo((result.Message || result.toResultBase().Error) + modules, "Incompatibilité du STR");
  },
});

/**
 * Read from the configuration at each call. The capital suits the start of a title; the callers
 * lower it within a sentence.
 */
const getServerName = () => `Serveur ${globals.KelmConfig.softwareName}`;

const retryBox = (state: string, title: string) =>
  new MessageBoxInfo(
    `Le ${getServerName().toLowerCase()} ${state}.\n\nVeuillez réessayer dans quelques instants.`,
    title,
  );

function timeoutBox(): MessageBoxInfo {
  const { softwareName } = globals.KelmConfig;
  // Lowers just the first letter, so the software name keeps its capitals: "serveur Tarvo Olva".
  const server = firstCharDown(getServerName());
  return new MessageBoxInfo(
    `Le ${server} n'a pas répondu suffisamment rapidement.

Vérifiez que <strong>le lecteur SESAM-Vitale est en marche, connecté et qu'il affiche « ATTENTE ORDRE »</strong>.
Puis, ré-essayez.

Si besoin, <strong>redémarrez le ${server}</strong> en cliquant sur l'icône « Redémarrer ${softwareName} » qui se trouve sur votre bureau.`,
    `Absence de réponse du ${server}`,
  );
}

/** The services of a workstation aren't started, or not even installed. */
function getDefaultNoKelmServerResponseMessageBoxInfo(): MessageBoxInfo {
  const { softwareName } = globals.KelmConfig;
  const server = firstCharDown(getServerName());
  // The line breaks of the literal are part of the message, and so would be any indentation added
  // here.
  return new MessageBoxInfo(
    `Le ${server} ne <strong>répond pas</strong>.

<strong>Pour démarrer</strong> le ${server} :
- <strong>Quittez</strong> ${getBrowserName()}
- Double-cliquez sur l'icone « <strong>Redémarrer ${softwareName}</strong> » placée sur le bureau
- <strong>Relancez</strong> ${softwareName}

<strong>Pour installer</strong> le ${server} :
- Allez dans « <strong>Réglage</strong> »
- Cliquez sur « <strong>Télécharger l'installateur</strong> » dans la tuile « <strong>Assistance</strong> »
- <strong>Lancez</strong> l'installateur
- <strong>Relancez</strong> ${softwareName}`,
    `${getServerName()} non démarré ou non installé`,
  );
}
