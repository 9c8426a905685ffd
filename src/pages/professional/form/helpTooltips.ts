/*
 * Attaches the help tooltips of a professional's form: one for each help button, and one on the
 * form that explains why a field is disabled. Texts that depend on the professional are given as
 * functions of the record, so they can follow a change of kind while the form is open. The wording
 * turns mostly on whether the professional is a holder, a substitute with a card, or someone else.
 */
import {
  NationalIdentificationType,
  NationalIdentificationTypeHelper,
} from "../../../codes/people/professionals/NationalIdentificationType.js";
import { queryAll, type Searchable } from "../../../platform/elements.js";
import type { Hp } from "../../../records/people/professionals/Hp.js";
import { Tooltip, type TooltipSettings } from "../../../services/widgets/menus/Tooltip.js";
import { identificationLabel } from "../checks/identityChecks.js";
import { cardReadOnlyClass } from "./HpFormFields.js";

/**
 * Speaks to the holder about their own sheets. For anyone else, `contextHelp` points to those of
 * the replaced professional instead.
 */
const onOwnSheets = "Cette information est indiquée dans le pavé d'identification sur vos feuilles de soins Papier.";

const fictionalHelp =
  "Un professionnel fictif peut être créé pour lui affecter les rendez-vous d'un(e) collègue qui a son propre logiciel de facturation.<br/>" +
  "Lors de la facturation, ces rendez-vous seront considérés comme facturé. Il ne sera pas possible de les modifier ni de les supprimer.";

/** The help of each field, by the id of its button. */
const helps: Readonly<Record<string, string | ((hp: Hp) => string)>> = {
  "#nationalIdentificationNumber-help-bt": identificationNumberHelp,
  "#invoicingNumber-help-bt": invoicingNumberHelp,
  "#rppsNumber-help-bt": "Indiquez le n° RPPS à 11 chiffres si le vous le connaissez.",
  "#cabinetCode-help-bt": onOwnSheets,
  "#conventionalCode-help-bt": contextHelp,
  "#zidCode-help-bt": contextHelp,
  "#zikCode-help-bt": contextHelp,
  "#csCategory-help-bt": "Tapez le code catégorie du centre de santé attribué par la DDASS ou la DRASS",
  "#csLegalStatus-help-bt":
    "Tapez, s'il est connu, le code statut juridique du centre de santé attribué par la DDASS ou la DRASS.",
  "#csMethodFixingPrices-help-bt":
    "Tapez, s'il est connu, le code mode de fixation des tarifs du centre de santé attribué par la DDASS <br/> ou la DRASS.",
  "#typeIdentifiantNational-help-bt": identificationTypeHelp,
};

/**
 * A selector that matches nothing adds no tooltip, so help for fields missing from the page needs
 * no special case.
 */
export function addTooltip(selector: string, page: Searchable, settings: TooltipSettings): void {
  for (const element of queryAll(selector, page)) new Tooltip(element, settings);
}

export function createHelpTooltips(hp: Hp, page: Searchable): void {
  addTooltip("#hpFictional-help-bt", page, { content: fictionalHelp });
  for (const [button, help] of Object.entries(helps)) {
    // Fixed texts are passed as they are. The others are wrapped so that they are built from the
    // record when the tooltip asks for its content.
    addTooltip(button, page, { position: "right", content: typeof help === "string" ? help : () => help(hp) });
  }
  // One tooltip on the form serves every disabled field, also those disabled later, as the filter
  // describes a state and not particular elements. The class is the one that `HpFormFields` puts
  // on the fields locked by a card.
  const filter = `.${cardReadOnlyClass}, .disabled, select:disabled, [data-role]:disabled`;
  addTooltip("form", page, { filter, content: () => readOnlyHelp(hp) });
}

/**
 * The card is given as the reason whenever one was read, even for a field that is disabled for
 * another cause.
 */
const readOnlyHelp = (hp: Hp) =>
  hp.SmartcardRead
    ? "Cette information provient des données lues en carte. Elle ne peut pas être modifiée."
    : "Cette information ne peut pas être modifiée dans cette situation.";

function contextHelp(hp: Hp): string {
  if (hp.isTitular()) return onOwnSheets;
  return "Cette information est indiquée dans le pavé d'identification sur des feuilles de soins Papier du professionnel remplacé.";
}

/**
 * The label comes from the identity checks, so the help and the checks name the number alike.
 */
function identificationNumberHelp(hp: Hp): string {
  const request = `Indiquez le n° ${identificationLabel(hp)}`;
  if (!hp.isSubstituteWithCPS()) return `${request}.`;
  return `${request} communiqué par le remplaçant.<br/>Il est indiqué au dessus de son nom sur sa carte PS ou plus simplement, lisez sa carte PS.`;
}

function invoicingNumberHelp(hp: Hp): string {
  if (hp.isTitular()) return onOwnSheets;
  // A substitute with a card has a number of their own and may enter it later. The others who
  // aren't holders are told to copy the one on the paper sheets, and warned about the ADELI
  // number, which has 9 digits too and so can't be told apart by its length.
  const lines = hp.isSubstituteWithCPS()
    ? [
        "Indiquez le n° de facturation à 9 chiffres du remplaçant ou plus simplement, lisez sa carte PS.",
        "Vous pouvez ne pas le saisir maintenant, si vous ne le connaissez pas.",
        "Ce n° doit être saisi avant d'établir une facture ou avant de décharger le TLA.",
      ]
    : [
        "Vous pouvez uniquement indiquer le n° de facturation à 9 chiffres présent sur les feuilles de soins Papier.",
        "N'indiquez pas un n° ADELI également composé de 9 chiffres car la facture sera rejetée.",
      ];
  return lines.join("<br/>");
}

function identificationTypeHelp(hp: Hp): string {
  // Taken out of the helper and called on its own, so `toText` mustn't rely on `this`.
  const { toText } = NationalIdentificationTypeHelper;
  const lines = hp.isSubstituteWithCPS()
    ? [
        "Indiquez le type correspondant au n° d'identification national communiqué par le remplaçant ou plus simplement, lisez sa carte PS.",
        `En principe, il vous a communiqué un n° à 9 chiffres. Si tel est le cas, sélectionnez « ${toText(NationalIdentificationType.ADELI)} ».`,
        `Sinon, sélectionnez « ${toText(NationalIdentificationType.RPPS)} » pour un n° à 11 chiffres.`,
      ]
    : ["Indiquez le type correspondant au n° d'identification national."];
  // Added for everybody: a substitute with a card reads four lines, anyone else two.
  const use = "Ce type détermine aussi comment vous allez vous connecter à la messagerie sécurisé et au DMP.";
  return [...lines, use].join("<br/>");
}
