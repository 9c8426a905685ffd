/*
 * Words the warning for an act that ADRi rights would pay less than the original support. It
 * compares nothing: the caller must have found adriRate below originalRate, and must pass infos
 * that already hold the original support, since the source named in the text is read from them.
 */
import { AmoRightsDocumentType, AmoRightsDocumentTypeHelper } from "../../../codes/amo/AmoRightsDocumentType.js";
import { globals } from "../../../shared.js";
import type { InvoiceItemInfos } from "./InvoiceItemInfos.js";

/** For an act that is paid less under ADRi than under the support which ADRi replaced, and which the infos now hold. */
export function describeLowerADRiRate(
  infos: InvoiceItemInfos,
  adriRate: number,
  originalRate: number,
): [title: string, message: string] {
  const { adriServiceName, adriServiceNameArticle, adriServiceNameWithPreposition } = globals.KelmConfig;
  // Without a support, or without a document on it, the prescription is named as the source.
  const document = infos.amoSupport?.AmoRightsDocumentType ?? AmoRightsDocumentType.None;
  const source =
    document === AmoRightsDocumentType.None
      ? " la prescription"
      : AmoRightsDocumentTypeHelper.toShortText(document, true, true);
  const paragraphs = [
    `Le <strong>taux</strong> de prise en charge de <strong>${adriRate} %</strong> déterminé avec ${adriServiceNameArticle} <strong>${adriServiceName}</strong> pour l'acte ${infos.getInvoiceItemTextInfos()} est <strong>inférieur</strong> à celui de ${originalRate} % déterminé avec les données de ${source}.`,
    `<strong>Pour appliquer</strong> le taux de <strong>${originalRate} %</strong>, vous devez <strong>ignorer les droits ${adriServiceNameWithPreposition}</strong>.`,
    "<u>Note</u> :\nEn appliquant ce taux, vous <strong>risquez</strong> un <strong>rejet</strong> ou de ne <strong>pas</strong> être <strong>totalement remboursé</strong>.",
  ];
  // A blank line separates the paragraphs.
  return [`Taux ${adriServiceNameWithPreposition} inférieur`, paragraphs.join("\n\n")];
}
