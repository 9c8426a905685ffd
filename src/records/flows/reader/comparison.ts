/*
 * Compares a connected reader with its declaration and passes on either null or the first problem
 * found. The checks have a fixed order: serial number, FSE header if asked for, version,
 * functional type. A difference in the first two ends the comparison. A confirmed version or a
 * supported new type is written into the declaration and saved, after which the whole comparison
 * starts again, now finding that value equal.
 */
import { TlaFunctionalityType, TlaFunctionalityTypeHelper } from "../../../codes/cards/TlaFunctionalityType.js";
import { isDefined } from "../../../foundation/enums/Enum.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { isSameValue } from "../../../foundation/objects/comparer.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { engine, globals } from "../../../shared.js";
import type { Group65 } from "../../groups/reader/Group65.js";
import { strong } from "./strong.js";
import type { Tla } from "./Tla.js";

type Callback = (problem: MessageBoxInfo | null) => void;

/** Whether the connected reader is the declared one. A reader that was updated since updates its declaration. */
export function compare(this: Tla, reader: Group65, comparesFseHeader: boolean, callback: Callback): void {
  // Where the save fails, the new value serves all the same, and the next session asks again.
  const saveAndCompare = () =>
    this.saveMedicalObjectToServer(false, () => this.compare(reader, comparesFseHeader, callback));

  // The serial number has to come first: the later steps copy the reader's version and type into
  // this declaration, which must not happen with another reader.
  const problem = findOtherSerialNumber(this, reader) ?? (comparesFseHeader ? findOtherHeader(this, reader) : null);
  if (problem) callback(problem);
  else if (!isSameValue(reader.P01, this.SvCdcVersion)) confirmVersion(this, reader, saveAndCompare, callback);
  else compareFunctionalType(this, reader, saveAndCompare, callback);
}

const connectDeclaredReader = (tla: Tla) =>
  `Veuillez connecter le TLA « ${strong(tla.Name)} » ayant le n° de série ${strong(tla.getFormattedSerialNumber())}.`;

function findOtherSerialNumber(tla: Tla, { P03: serialNumber }: Group65): MessageBoxInfo | null {
  // Tested apart from the comparison below, where a blank number would equal a blank declared one,
  // since both format to an empty text.
  if (!serialNumber?.trim()) {
    return tla.buildMessageBoxInfo(engine.Tla.emptySerialNumberErrorMessage, "N° de série du TLA absent");
  }
  // Padding doesn't count: "0042" and " 00042 " are both compared as "42".
  if (tla.isSameSerialNumber(serialNumber)) return null;
  const message = `Le TLA connecté n'est pas le TLA « ${strong(tla.Name)} ».

Le n° de série du TLA connecté est ${strong(engine.Tla.formatSerialNumber(serialNumber))}.
Alors que celui du TLA « ${escapeText(tla.Name)} » est ${strong(tla.getFormattedSerialNumber())}.

${connectDeclaredReader(tla)}`;
  return tla.buildMessageBoxInfo(message, "Mauvais TLA connecté");
}

function findOtherHeader(tla: Tla, reader: Group65): MessageBoxInfo | null {
  // Compared as numbers, with a missing declared header counting as 0. A reader's "7" thus equals
  // a declared 7.
  if (toInteger(reader.P05) === (tla.FseHeader ?? 0)) return null;
  const message = `L'entête FSE du TLA connecté a changé depuis sa déclaration.

Actuellement, le TLA connecté a l'entête FSE n° ${strong(reader.getFormattedFseHeader())}.
Alors qu'au moment de sa déclaration, ce TLA avait l'entête FSE n° ${strong(tla.getFormattedFseHeader())}.

${connectDeclaredReader(tla)}`;
  return tla.buildMessageBoxInfo(message, "Entête FSE modifiée");
}

/**
 * Nothing changes before the user's answer. A refusal keeps the declared version and ends the
 * comparison with a problem, so the type isn't looked at.
 */
function confirmVersion(tla: Tla, { P01: version }: Group65, onUpdated: () => void, callback: Callback): void {
  const question = `La version du cahier des charges du TLA connecté (${escapeText(version)}) ne correspond pas à la version du cachier des charges du TLA sélectionné (${escapeText(tla.SvCdcVersion)}).

Confirmez-vous avoir réalisé cette mise à jour sur ce lecteur ?`;
  showAndCallback(question, "Mise à jour lecteur", MessageBoxButtons.YesNo, MessageBoxIcon.Question, (answer) => {
    if (answer !== DialogResult.Yes) {
      const message = "Confirmation de la mise à jour du lecteur non réalisée.";
      return callback(tla.buildMessageBoxInfo(message, "Version du CDC du TLA modifiée"));
    }
    tla.SvCdcVersion = version;
    // Saves, then compares anew. The versions are now equal, so the next pass reaches the
    // functional type.
    onUpdated();
  });
}

/** The reader writes its type as a text, and may have one that the engine doesn't know. */
function compareFunctionalType(tla: Tla, reader: Group65, onUpdated: () => void, callback: Callback): void {
  // "01" becomes 1, the form in which the declaration holds it. A missing text becomes NaN.
  const type = Number.parseInt(reader.P04 ?? "", 10);
  const isKnown = isDefined(TlaFunctionalityType, type);
  // An unchanged type passes as it is; whether it is supported is only asked of a new one.
  if (isSameValue(type, tla.FunctionalityType)) callback(null);
  else if (isKnown && TlaFunctionalityTypeHelper.isFunctionalTypeSupportedForMedicalAuxiliary(type)) {
    // Updated without a question, unlike the version. The next pass finds the types equal and
    // reports no problem.
    tla.FunctionalityType = type;
    onUpdated();
  } else {
    // A description is only asked for a known type. Otherwise the reader's own text is shown,
    // escaped because the messages contain markup.
    const description = isKnown ? TlaFunctionalityTypeHelper.getDescription(type) : escapeText(reader.P04);
    const profession = globals.KelmConfig.getProfessionName(false, true);
    const message = `Le type fonctionnel du TLA connecté (${description}) est incompatible avec la spécialité ${profession}.`;
    callback(tla.buildMessageBoxInfo(message, "Type fonctionnel non supporté"));
  }
}
