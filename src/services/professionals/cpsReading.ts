/*
 * Reads a professional's card, settles which billing situation applies and checks that its
 * speciality is accepted. readCps gives the card with its situations, selectContext takes the
 * single one or opens a popup, and the card receives its situation only after
 * checkAutorisedSpeciality has accepted it. The outcome comes through callbacks because a message
 * or a popup may have to be closed first. Failures share one form: false with two nulls.
 */
import { HpSmartcardType } from "../../codes/people/professionals/HpSmartcardType.js";
import { PracticeMode } from "../../codes/people/professionals/PracticeMode.js";
import { SpecialityCode } from "../../codes/people/professionals/SpecialityCode.js";
import { SpecialityCodeHelper } from "../../codes/people/professionals/SpecialityCodeHelper.js";
import { isCndaMode } from "../../codes/runtime/isCndaMode.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { reportError } from "../../foundation/exceptions/reportError.js";
import { isTestNumber } from "../../foundation/identifiers/Checker.js";
import { closeThen } from "../../foundation/messages/clickHandlers.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import type { HpSmartcard } from "../../records/people/professionals/HpSmartcard.js";
import type { HpSmartcardContext } from "../../records/people/professionals/HpSmartcardContext.js";
import { engine, globals } from "../../shared.js";
import type { SanteUiManager } from "../cardApi/SanteUiManager.js";
import { HpSmartcardContextPageContext } from "./HpSmartcardContextPageContext.js";

/** Only the read itself names the resource that held the card. */
export type CpsCallback = (
  success: boolean,
  card: HpSmartcard | null,
  situations: HpSmartcardContext[] | null,
  cpsResourceName?: string,
) => void;

/** Reads a professional's card, without choosing a situation. A failure has been shown when it calls back. */
export function readCps(callback: CpsCallback): void {
  const fail = () => callback(false, null, null);
  let dialogs: SanteUiManager;
  try {
    // Some platforms have no card dialogs and throw here. The error is reported and ends in the
    // callback, so the caller needn't catch it.
    dialogs = engine.Factory.build().getSanteUiManager();
  } catch (error) {
    reportError(error, fail);
    return;
  }
  dialogs.readCPS((success, result) => {
    if (!success || !result) return fail();
    const holder = result.Data?.G1;
    // A missing holder, a missing list and an empty one are the same failure. From here on there
    // is at least one situation.
    if (!holder?.G2?.length) {
      return reportError(new InvalidOperationException("La CPS ne possède pas de situation de facturation"), fail);
    }
    const card = holder.toHpSmartcard();
    // The situations are all built for the same card object, the one that later receives the
    // chosen situation.
    const situations = holder.G2.map((group) => group.toHpSmartcardContext(card));
    callback(true, card, situations, result.cpsResourceName);
  });
}

/**
 * Reads the card and goes straight on to the choice. Success is judged by the card and the
 * situations, which are null after a failure, and the resource name isn't passed on.
 */
export function readCpsAndSelectContext(callback: CpsCallback, fromInvoicing = false): void {
  readCps((_success, card, situations) => {
    if (card && situations) selectContext(card, situations, callback, fromInvoicing);
    else callback(false, null, null);
  });
}

/** Gives the card its situation: the only one, or the user's choice. A refused choice leaves the popup open. */
export function selectContext(
  card: HpSmartcard,
  situations: HpSmartcardContext[],
  callback: CpsCallback,
  fromInvoicing = false,
): void {
  const fail = () => callback(false, null, null);
  // Runs after acceptance only, so a refused situation never ends up on the card.
  const take = (situation: HpSmartcardContext) => {
    card.HpSmartcardContext = situation;
    callback(true, card, situations);
  };
  // Looking at two entries is enough to tell a single situation from a choice.
  const [only, other] = situations;
  if (only && !other) {
    checkAutorisedSpeciality(fromInvoicing, card, only, (isAccepted) => (isAccepted ? take(only) : fail()));
    return;
  }

  const popup = new HpSmartcardContextPageContext(card);
  popup.init("HpSmartcardContext", situations);
  popup.onCanceled = closeThen(fail);
  popup.onSelected = (close) => {
    // Kept in a constant, so the situation that was checked is the one taken, whatever the popup's
    // model becomes meanwhile.
    const chosen = popup.model;
    if (!chosen) return close(false);
    // The card is changed and the caller told through close, as part of closing the popup. A
    // refusal passes false, and the user can choose again.
    checkAutorisedSpeciality(fromInvoicing, card, chosen, (isAccepted) =>
      isAccepted ? close(true, () => take(chosen)) : close(false),
    );
  };
  globals.ThePopupManager.openPopup(popup);
}

/** The software is approved for one speciality. A refusal calls back once its message is closed. */
export function checkAutorisedSpeciality(
  fromInvoicing: boolean,
  card: HpSmartcard,
  situation: HpSmartcardContext,
  callback: (isAccepted: boolean) => void,
): void {
  if (isSpecialityAccepted(fromInvoicing, card, situation)) {
    callback(true);
    return;
  }
  // Taken off its helper and called alone, so toText must not rely on this.
  const { toText } = SpecialityCodeHelper;
  showAndCallback(
    `La spécialité « ${toText(situation.SpecialityCode)} » n'est pas prise en charge par le logiciel.\n\n` +
      `Ce logiciel prend en charge la spécialité « ${toText(globals.KelmConfig.specialityCode)} » uniquement.`,
    "Spécialité du PS non prise en charge",
    MessageBoxButtons.Ok,
    MessageBoxIcon.None,
    () => callback(false),
  );
}

/**
 * One accepted reason is enough, and the checks run from the card's type to the general
 * exceptions. fromInvoicing removes the first of them and leaves the others as they are.
 */
function isSpecialityAccepted(fromInvoicing: boolean, card: HpSmartcard, situation: HpSmartcardContext): boolean {
  const { specialityCode } = globals.KelmConfig;
  // An executing professional's CPE is stored whatever its speciality, to fill group 1870 (approval tests 1.03, 3.53).
  if (!fromInvoicing && card.SmartcardType === HpSmartcardType.CPE_CDE) return true;
  // The third character decides: 750123457 is a health centre, 756123451 is not. A missing
  // identifier gives an empty text and so counts as none.
  const isHealthCenter = (situation.StructureIdentifier ?? "").charAt(2) === "0";
  if (isHealthCenter || situation.SpecialityCode === specialityCode) return true;
  const isSubstitute = situation.PracticeMode === PracticeMode.Substitute;
  // A substitute passes here for lack of a speciality; one who has another speciality goes on to
  // the last check.
  if (isSubstitute && situation.SpecialityCode === SpecialityCode.Undefined) return true;
  return isCndaMode() || isTestNumber(card.NationalIdentifier);
}

/** Only a CPS signs invoices; with another card the caller may still desynchronise them (approval test 3.72). */
export function checkAutorisedCpx(cardType: HpSmartcardType, callback: (isAccepted: boolean) => void): void {
  // Calls back at once and shows nothing, so telling the user is up to the caller.
  callback(cardType === HpSmartcardType.CPS);
}
