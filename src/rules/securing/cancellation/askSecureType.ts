/*
 * Asks how a cancellation is to be secured and returns the chosen button together with the type it
 * stands for. The offered choices depend on the initial type, on whether the approval mode is on
 * and on whether the delayed feature is activated. The answer of the message box is a dialog
 * result, which is traced back to its choice, so two choices in one box must not share a result.
 */
import { isCndaMode } from "../../../codes/runtime/isCndaMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { single } from "../../../foundation/lists/elements.js";
import type { IDialogResultTextButton } from "../../../foundation/messages/ButtonInfo.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { MessageBoxDefaultButton } from "../../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { giveUpButton, goOnButton } from "../../amo/loop/answerButtons.js";
import { answerOf } from "../answerOf.js";

interface Choice extends IDialogResultTextButton {
  /** Null where the user gave up. */
  secureType: SecureType | null;
  /**
   * True marks the degraded type whose securing is put off. Otherwise it is false, null or
   * undefined, depending on the button.
   */
  isDelayed?: boolean | null;
}

/**
 * Used as keys of the buttons rather than for their meaning: Yes is the initial type, No the
 * degraded one, Ok the delayed one or the test choice, Cancel giving up.
 */
const { Yes, No, Ok, Cancel } = DialogResult;
const { SV_Degraded, SV_TLA, SV_Mobile } = SecureType;

/** A portable reader or a phone has secured the invoice. The cards that are inserted here can't do it that way. */
const isSecuredElsewhere = isOneOf(SV_TLA, SV_Mobile);

const purpose =
  "La génération d'une DRE d'annulation permet de <strong>demander l'annulation du paiement de la part mutuelle</strong> (indu ou retenue) lorsque la <strong>facture</strong> a été <strong>rejetée par la sécu</strong>.";

/**
 * Starts with a line break because it is appended to the purpose.
 */
const guidance = `
Ensuite, vous pouvez annuler totalement la facture, la corriger puis <strong>re-télétransmettre</strong> à la fois <strong>la part sécu (FSE) et la part mutuelle (DRE)</strong>.

La <strong>sécurisation de la DRE d'annulation</strong> est <strong>identique</strong> à celle d'une <strong>facture normale</strong>.
<strong>Choisissez</strong> le mode de sécurisation à appliquer.`;

/** How the cancellation is to be secured. Approval tests (CNDA) only offer the type of the initial DRE. */
export async function askSecureType(initial: SecureType): Promise<Choice> {
  const isTest = isCndaMode();
  const choices: Choice[] = [
    ...(isTest ? [testChoice(initial)] : typeChoices(initial)),
    { ...giveUpButton("Annuler", Cancel), secureType: null, isDelayed: null },
  ];
  const box = new MessageBoxInfo(
    isTest ? purpose : purpose + guidance,
    isTest ? "Générer une DRE d'annulation" : "Quel mode de sécurisation pour la DRE d'annulation ?",
    choices,
    MessageBoxIcon.Question,
    null,
    MessageBoxDefaultButton.Button2,
  );
  const answer = await answerOf(box);
  // Finds the choice by its dialog result. Giving up is found the same way, with a null type.
  return single(choices, ({ dialogResult }) => dialogResult === answer);
}

const testChoice = (secureType: SecureType): Choice => ({
  ...goOnButton("Générer la DRE d'annulation", Ok),
  secureType,
  isDelayed: false,
});

/**
 * SV_Vitale gives itself and SV_Degraded, SV_TLA gives SV_Degraded alone, and SV_Degraded gives
 * itself once. The delayed choice is added to each of these when the feature is on.
 */
function typeChoices(initial: SecureType): Choice[] {
  const choices = isSecuredElsewhere(initial) ? [] : [typeChoice(Yes, initial)];
  // Skipped for a degraded invoice, whose type the first button already offers.
  if (initial !== SV_Degraded) choices.push(typeChoice(No, SV_Degraded));
  if (SecureTypeHelper.isDelayedDegradedSecureTypeFeatureActivated()) choices.push(typeChoice(Ok, SV_Degraded, true));
  return choices;
}

function typeChoice(dialogResult: DialogResult, secureType: SecureType, isDelayed?: boolean): Choice {
  // The helpers are called detached from SecureTypeHelper, so they must not rely on "this".
  const { toActionVerb, toShortText, toMessageBoxIconHtmlTemplate } = SecureTypeHelper;
  const buttonText = `${toActionVerb(secureType, isDelayed)} en « ${toShortText(secureType, isDelayed)} »`;
  const htmlImage = toMessageBoxIconHtmlTemplate(secureType);
  return { buttonText, dialogResult, isImportant: true, htmlImage, secureType, isDelayed };
}
