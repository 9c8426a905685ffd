/*
 * Posts parameters to a new window and tells the user when the browser blocks it. The usage event
 * is sent first, so a window that is then blocked has been counted as well.
 */
import { postToNewWindow } from "../../platform/postToNewWindow.js";
import { globals } from "../../shared.js";
import * as Guid from "../identifiers/Guid.js";
import { showAndCallback } from "../messages/MessageBox.js";
import { buildParamJSon } from "../objects/Json.js";
import * as Strings from "../texts/Strings.js";
import type { eLogEventType } from "./eLogEventType.js";
import { eLogEventTypeHelper } from "./eLogEventType.js";
import { sendEvent } from "./GoogleAnalyticsHelper.js";

const blockedMessage = [
  "Il semble que votre navigateur a <strong>empêché</strong> l'ouverture de la fenêtre d'impression.",
  "Veuillez <strong>autoriser</strong> les popups pour ce site et recharger la page.",
  "Si vous rencontrez des problèmes n'hésitez pas à contacter notre service d'assistance.",
].join("\n");

/** Opens a document of the server, such as a print, in a window of its own. The parameters travel as a posted form. */
export function openHtmlWindow(path: string, parameters: object, eventType: eLogEventType, isLogged = true): void {
  // The event gets the path as shortened by `removeComptaInfosFromUrl`, whereas the request below
  // uses the whole path.
  if (isLogged) sendEvent(eLogEventTypeHelper.toText(eventType), Strings.removeComptaInfosFromUrl(path));
  // Form fields carry only texts, so objects are serialised: `{ Year: 2024 }` becomes
  // `{"Year":2024}`. null also has the type "object" and takes that way.
  const toField = ([name, value]: [string, unknown]) =>
    [name, typeof value === "object" ? buildParamJSon(value) : String(value)] as const;
  const fields = Object.fromEntries(Object.entries(parameters).map(toField));
  // A new Guid as the window's name keeps a second document from replacing the first in its
  // window.
  if (!postToNewWindow(globals.KelmConfig.buildUrlFromController(path), Guid.newGuid(), fields)) {
    showAndCallback(blockedMessage, "Bloqueur de publicité");
  }
}
