/*
 * Opens the server's merge page in a popup and fills the help icons of a patient's page. The merge
 * callback is given both to the popup's close button and to the page's model, so either can report
 * the end. The tooltips are written into the section once the AMO rate context has answered.
 */
import * as Guid from "../../foundation/identifiers/Guid.js";
import { closeThen } from "../../foundation/messages/clickHandlers.js";
import { buildMessageQuestionCircleToolTipHtml } from "../../foundation/messages/MessageBox.js";
import type { Patient } from "../../records/people/patients/Patient.js";
import { OpenPageContext } from "../../services/popups/OpenPageContext.js";
import type { PageSection } from "../../services/widgets/DataBinding.js";
import { globals } from "../../shared.js";
import { AmoRateGettingContext } from "../referenceData/AmoRateGettingContext.js";
import { type FusionCallback, FusionPageControllerModel } from "./FusionPageControllerModel.js";

/** Opens the server's page that merges two files into one. */
export function fusionPatient(
  toKeepId: string | null,
  toDeleteId: string | null,
  callback: FusionCallback,
  isReadOnly = false,
): void {
  const popup = new OpenPageContext(
    "Fermer",
    closeThen(() => callback(false, null, null)),
  );
  popup.init("Patient");
  // Keeping "a&b" with a null second identifier gives
  // "Patient/Fusion?_showInPopup=true&_toKeepItemId=a%26b".
  popup.url = `Patient/Fusion?_showInPopup=true${idParameter("_toKeepItemId", toKeepId)}${idParameter("_toDeleteItemId", toDeleteId)}`;
  popup.model = new FusionPageControllerModel(callback, isReadOnly);
  globals.ThePopupManager.openPopup(popup);
}

/** The server can't read an empty text as an identifier. */
const idParameter = (name: string, id: string | null) =>
  Guid.isNullOrEmpty(id) ? "" : `&${name}=${encodeURIComponent(id)}`;

/** Gives the help icons of a patient's page the summaries of the cover; an icon with nothing to say is hidden. */
export function initAmoAmcTooltips(section: PageSection, patient: Patient): void {
  AmoRateGettingContext.waitOnSingletonLoading((_success, context) => {
    // Filtering moves the attestation's description to the first icon when the card has none. With
    // neither, both names are undefined and both icons are hidden.
    const [firstAmc, secondAmc] = [
      patient.getVitaleAmcSupportDescription(true),
      patient.getAttestationAmcSupportDescription(true),
    ].filter(Boolean);
    // Without an AMO the condition passes on a falsy value, which setTooltip turns into a hidden
    // icon.
    setTooltip(section, ".amo-help-bt", patient.AmoSupport?.Amo && patient.getAmoSupportDescription(context, true));
    setTooltip(section, ".first-amc-help-bt", firstAmc);
    setTooltip(section, ".second-amc-help-bt", secondAmc);
  });
}

function setTooltip(section: PageSection, selector: string, markup: string | null | undefined): void {
  const element = section.querySelector(selector);
  if (!element) return;
  element.hidden = !markup;
  // The content is emptied as well as hidden, so that no tooltip of an earlier patient remains.
  element.innerHTML = markup ? buildMessageQuestionCircleToolTipHtml(markup) : "";
}
