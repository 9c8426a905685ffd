/*
 * Brings the header of a connected reader in line with the declared one. A presence check finds
 * the reader, and equal headers end the operation at once. Otherwise the page's allocator tells
 * whether the wanted header is free: it is then written, or else the user is offered another.
 * Accepting that offer changes the declaration and runs the whole operation again. The end
 * callback is handed from step to step, and calling it closes the wait popup.
 */
import { ApiResult } from "../../../codes/cards/ApiResult.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { sprintf } from "../../../foundation/texts/sprintf.js";
import { engine, globals } from "../../../shared.js";
import type { Group65 } from "../../groups/reader/Group65.js";
import { strong } from "./strong.js";
import type { Tla } from "./Tla.js";

/** The page that declares readers knows which headers the practice's other readers have. */
export interface FseHeaderAllocator {
  /** Answers with the wanted header where it is free for this reader, and else with another one. */
  getFreeFseHeader(
    serialNumber: string | null,
    wantedHeader: number,
    callback: (result: { FreeFseHeader: number } | null, failure: MessageBoxInfo | null) => void,
  ): void;
}

/** A failure without a box was seen or chosen by the user. */
type Callback = (success: boolean, problem: MessageBoxInfo | null) => void;

/** Writes the declared header into the reader, unless it has it already. */
export function applyFseHeader(this: Tla, callback: Callback): void {
  // The presence check is told not to compare headers, since a differing header is just what this
  // operation corrects. It also records the port that the write needs.
  engine.WaitPopupMessageStackManager.pushAndOpenWaitPopup("Vérification du TLA...", callback, (close) =>
    this.checkPresence(false, (problem, reader) => {
      if (problem || !reader) close(false, problem);
      else if (reader.getFormattedFseHeader() === this.getFormattedFseHeader()) close(true, null);
      else writeIfFree(this, reader, close);
    }),
  );
}

function writeIfFree(tla: Tla, reader: Group65, end: Callback): void {
  // A declaration without a header asks for 0, which is formatted as "000".
  const wanted = tla.FseHeader ?? 0;
  if (!globals.TlaManager) {
    end(false, tla.buildMessageBoxInfo("Cette application ne permet pas de modifier l'entête FSE.", "Entête FSE"));
    return;
  }
  globals.TlaManager.getFreeFseHeader(tla.getFormattedSerialNumber(), wanted, (result, failure) => {
    // An answer with neither result nor failure also ends here, without a box.
    if (failure || !result) end(false, failure);
    else if (result.FreeFseHeader === wanted) write(tla, reader, end);
    else offerFreeHeader(tla, result.FreeFseHeader, end);
  });
}

function write(tla: Tla, reader: Group65, end: Callback): void {
  engine.WaitPopupMessageStackManager.updateWaitPopupMessage("Mise à jour de l'entête FSE sur le TLA...");
  const client = engine.SanteApiManagerFactory.getSanteApiManagerInstance();
  // Writes through the port where the presence check found the reader, so that check must have run
  // before.
  client.SSV_ChargerDonneesTLA(tla.resource?.readerResourceName ?? "", tla.getFormattedFseHeader(), (result) => {
    const problem = result.toMessageBoxInfo();
    // Only this refusal gets a text of its own; other problems keep the one that came with the
    // result.
    if (problem && result.ApiResult === ApiResult.TlaFsePresentInMemory) {
      problem.title = "FSE TLA présentes";
      problem.message = describeRefusal(tla, reader);
    }
    end(result.isSuccess(), problem);
  });
}

/** A reader keeps its header as long as it holds FSE that were numbered with it. */
function describeRefusal(tla: Tla, reader: Group65): string {
  // Names the first professional who has FSE in the reader. With counts of "00" and "03" that is
  // the second, with 3 FSE. If none is found, the reason stays general.
  const situation = reader.G66?.find((group) => group.containsFseTla());
  const reason = situation
    ? ` car il existe ${situation.getFseTlaCount()} FSE TLA (actes isolés) dans ce TLA pour le professionnel de santé ayant le n° de facturation ${strong(Strings.formattedInvoicingNumber(situation.getInvoicingNumber()))}.`
    : " car il existe des FSE TLA (actes isolés) dans ce TLA.";
  // Read during the presence check, before the refused write, so it is still the reader's header.
  const current = strong(reader.getFormattedFseHeader());
  return `Il n'est pas possible d'appliquer l'entête FSE « ${strong(tla.getFormattedFseHeader())} » sur le TLA « ${strong(tla.Name)} »${reason}

L'entête FSE actuelle de ce TLA est « ${current} ».

Veuillez décharger ces FSE TLA ou indiquez l'entête FSE « ${current} » actuelle.`;
}

/**
 * Here the wanted header belongs to another reader. A free header of 12 is shown as "012" on the
 * button.
 */
function offerFreeHeader(tla: Tla, freeHeader: number, end: Callback): void {
  const message = `L'entête FSE « ${strong(tla.getFormattedFseHeader())} est déjà utilisée par un autre TLA.`;
  const buttons = [
    { buttonText: sprintf("Appliquer l'entête disponible %'03d", freeHeader), dialogResult: DialogResult.Yes },
    { buttonText: "Annuler", dialogResult: DialogResult.No },
  ];
  showAndCallback(message, "Entête FSE indisponible", buttons, MessageBoxIcon.Question, (answer) => {
    if (answer !== DialogResult.Yes) return end(false, null);
    // Has to precede the new run, which reads the wanted header from the declaration.
    setPropertyValue(tla, "FseHeader", freeHeader);
    // Checks the reader and asks the allocator again, this time for the accepted header. The first
    // run's end is the new run's callback, so the first popup closes after the second.
    tla.applyFseHeader(end);
  });
}
