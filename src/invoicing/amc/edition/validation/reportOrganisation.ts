/*
 * Tells the user that the insurer could not be determined, and lets them go on or return to the
 * entry. reportOrganisation builds the buttons, picks the box by the number of records found, and
 * hands the outcome to the callback; the remaining functions write the texts and the import
 * buttons. The choice between no record and several depends on `found` alone, while the management
 * decides whether several deserve a box. Nothing in the support is changed here.
 */
import { AmcManagementTypeHelper } from "../../../../codes/amc/AmcManagementType.js";
import { NormedFileType, NormedFileTypeHelper } from "../../../../codes/amcPhase/NormedFileType.js";
import { ButtonInfo } from "../../../../foundation/messages/ButtonInfo.js";
import { closeThen } from "../../../../foundation/messages/clickHandlers.js";
import { showAndCallback } from "../../../../foundation/messages/MessageBox.js";
import { MessageBoxIcon } from "../../../../foundation/messages/MessageBoxIcon.js";
import { escapeText } from "../../../../foundation/texts/escapeText.js";
import * as Strings from "../../../../foundation/texts/Strings.js";
import { NFSavingContext } from "../../../../records/amc/normedFiles/NFSavingContext.js";
import type { Amc } from "../../../../records/amc/support/Amc.js";
import type { AmcSupportBase } from "../../../../records/amc/support/AmcSupportBase.js";
import { engine, globals } from "../../../../shared.js";
import type { EditAmcSupportModelBase as Model } from "../EditAmcSupportModelBase.js";

const isBlank = Strings.isNullOrWhiteSpace;
/**
 * Closes both messages, after the other remedies have been listed.
 */
const checkEntry = "\n\nSinon, vérifiez et corriger votre saisie.";

/** Says that no insurer, or several, answer to the support. After an import `restart` runs in place of the callback. */
export function reportOrganisation(
  model: Model,
  found: readonly Amc[],
  restart: () => void,
  callback: (goesOn: boolean) => void,
): void {
  const isSeparate = AmcManagementTypeHelper.isSeparateManagement(model.amcSupport.ManagementType);
  // Ends the run with false. The reminder names the fields that identify an insurer in separate
  // management, so it is left out otherwise.
  const correct = () => {
    const notice =
      "Veuillez corriger le N° Télétrans, Siren, AMC et éventuellement le type de convention et le critère secondaire.";
    if (isSeparate) globals.TheNotifier.show(notice, MessageBoxIcon.Information);
    callback(false);
  };
  // Shared by both boxes, so going on without an insurer remains possible in each.
  const decisions = [
    new ButtonInfo(
      "Continuer",
      closeThen(() => callback(true)),
    ),
    new ButtonInfo("Corriger ma saisie", closeThen(correct), { isImportant: false }),
  ];
  // An unknown insurer is announced whatever the management. Importing is offered in this box
  // alone, because it can bring in the missing record but would not settle a choice between
  // several.
  if (!found.length) {
    const buttons = [
      importButton("Importer les conventions", NormedFileType.AmcConvention, restart),
      importButton("Importer les regroupements", NormedFileType.AmcGrouping, restart),
      ...decisions,
    ];
    const message = describeUnknown(model.amcSupport);
    showAndCallback(message, "Organisme complémentaire inconnu", buttons, MessageBoxIcon.Information);
  } else if (isSeparate) {
    // The length is not compared with 1: in separate management a list of one would also be
    // announced as several. The caller has to settle a single match beforehand.
    const message = describeSeveral(model, found);
    showAndCallback(message, "Plusieurs noms d'organismes trouvés", decisions, MessageBoxIcon.Information);
  } else callback(true);
}

/**
 * The type decides both the controller that receives the file and the kind of import. `onImported`
 * is handed to the importer, so the click itself tells the caller nothing.
 */
function importButton(text: string, type: NormedFileType, onImported: () => void): ButtonInfo {
  const controller = NormedFileTypeHelper.getControllerName(type);
  // Built on each click, so every import starts with a saving context of its own.
  const start = () => engine.NormedFilesHelper.importFile(new NFSavingContext(), controller, type, onImported);
  return new ButtonInfo(text, closeThen(start));
}

const describeUnknown = (support: AmcSupportBase) =>
  "Le nom de l'organisme complémentaire correspondant aux informations saisies n'a pas été trouvé dans les fiches « <strong>Caisses Complémentaires</strong> » (voir Réglages)." +
  listIdentifiers(support) +
  "\n\nPeut-être n'avez-vous <strong>pas signé de convention de télétransmission</strong> avec cet organisme complémentaire." +
  "\n\nSi cela a été fait, vous devez peut-être importer les fichiers de conventions et regroupements correspondants." +
  checkEntry;

/**
 * allowAmcFormulaValidation changes only the closing sentence: the user is told that they can
 * save, or that they can try to find the formula, without the insurer's name.
 */
const describeSeveral = ({ amcSupport, allowAmcFormulaValidation }: Model, found: readonly Amc[]) =>
  `Le nom de l'organisme complémentaire n'a pas pu être déterminé car il existe <strong>${found.length} fiches</strong> « <strong>Caisses complémentaires</strong> » dans les « <strong>Réglages</strong> » correspondant aux informations saisies.` +
  `${listIdentifiers(amcSupport)}\n\n${advise(amcSupport, found)}${checkEntry}` +
  "\n\n<strong>Veuillez noter</strong> que le nom de l'organisme complémentaire <strong>n'est pas obligatoire</strong> pour télétransmettre la facture." +
  (allowAmcFormulaValidation
    ? "\nVous pouvez enregistrer"
    : "\nVous pouvez tenter de rechercher la formule de calcul") +
  " sans cette information à condition que votre saisie soit correcte.";

/**
 * Repeats the entry so that the user can compare it with the attestation. The code has its line
 * even when blank; the two optional fields appear only if filled in.
 */
function listIdentifiers({ AmcCode, ConventionType, SecondaryEndPoint }: AmcSupportBase): string {
  // The message contains markup, so entered text is escaped before it is inserted.
  const line = (label: string, value: string | null) => `\n- ${label} : <strong>${escapeText(value)}</strong>`;
  return (
    line("N° Télétrans, Siren, AMC ou RNM", AmcCode) +
    (isBlank(ConventionType) ? "" : line("Type de convention", ConventionType)) +
    (isBlank(SecondaryEndPoint) ? "" : line("Critère secondaire", SecondaryEndPoint))
  );
}

/** A field is only worth asking for where it tells the insurers apart. */
function advise({ ConventionType, SecondaryEndPoint }: AmcSupportBase, found: readonly Amc[]): string {
  // Without a type, the advice is to enter one if at least one record found has a type. If none
  // has, typing it would separate nothing, and the advice on duplicates below applies.
  if (isBlank(ConventionType)) {
    if (found.some((amc) => !isBlank(amc.ConventionType))) {
      return "Si l'attestation de la complémentaire précise un <strong>type de convention</strong>, <strong>saisissez-le</strong> avec le critère secondaire s'il est également précisé.";
    }
  } else if (isBlank(SecondaryEndPoint)) {
    // Only records with the entered type count. With type "AB" and two "AB" records, one of them
    // with a criterion, the user is asked for the criterion; if neither has one, the records are
    // taken for duplicates.
    if (found.some((amc) => amc.ConventionType === ConventionType && !isBlank(amc.SecondaryEndPoint))) {
      return "Si l'attestation de la complémentaire précise <strong>un critère secondaire</strong>, <strong>saisissez-le</strong>.";
    }
  }
  // Also reached when type and criterion are both filled in, as no field is then left to ask for.
  return "Tentez de supprimer les fiches « <strong>Caisses Complémentaires</strong> » en double depuis les « <strong>Réglages</strong> ».";
}
