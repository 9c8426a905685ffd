/*
 * Attaches two French help bubbles to elements of a page. Each function builds its HTML and hands
 * it to a new Tooltip, and does nothing when the element is null.
 */
import * as Strings from "../../../foundation/texts/Strings.js";
import type { HtmlElement } from "../../../platform/elements.js";
import { Tooltip } from "../../../services/widgets/menus/Tooltip.js";
import { globals } from "../../../shared.js";

/**
 * The lines are joined with line breaks, so an empty entry shows as a blank line between
 * paragraphs.
 */
const repartitionHelp = [
  "La facturation des actes BSA, BSB et BSC dans le cadre du Bilan de Soins Infirmiers est limitée à un acte par jour et par patient.",
  "Pour faciliter la répartition des honoraires entre les infirmiers du cabinet, vous pouvez saisir plusieurs BSA, BSB ou BSC et indiquer une valeur de pourcentage pouvant représenter par exemple la durée nécessaire en minute pour chaque passage.",
  "",
  "Exemple pour un patient pour une charge légère :",
  "45min pour réaliser le Levé + Douche le matin : saisir 45",
  "25min pour le Couché + Médicament le soir : saisir 25",
  "",
  "Vous pouvez imprimer un récapitulatif des actes réalisés et facturés afin de vous répartir équitablement les honoraires.",
].join("<br/>");

export function setRepartitionTooltipText(element: HtmlElement | null): void {
  const content = `<div style="width: 480px; text-align: left;">${repartitionHelp}</div>`;
  if (element) new Tooltip(element, { content });
}

export function setInvoicingRatioTooltipText(element: HtmlElement | null): void {
  // Encoded because it lands inside a quoted attribute, which a quotation mark in the address
  // would end too early. The configuration is read at each call, so it must be filled by then.
  const address = Strings.htmlEncode(globals.KelmConfig.appProcedureInvoicingRules);
  const content = `Pour plus d’informations concernant les règles de facture <a href="${address}" target="_blank" rel="noopener">consultez la procédure. </a>`;
  // isReachable is asked for here because this bubble holds a link to click.
  if (element) new Tooltip(element, { content, isReachable: true });
}
