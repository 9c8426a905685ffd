/*
 * Turns the answer of a function into a box, once HttpResult has found that the request itself
 * succeeded. The usual box has the code in its title, and the function's message and solution as
 * its text. A wrong PIN code with tries left gets a box of its own instead.
 */
import { ApiResult, ApiResultHelper } from "../../../codes/cards/ApiResult.js";
import { buildMessageInformationCircleToolTipHtml } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { sprintf } from "../../../foundation/texts/sprintf.js";
import type { HttpResult } from "./HttpResult.js";

/** What to tell of the tries that are left before the card locks itself. */
const remainingTries: Readonly<Record<number, string>> = {
  2: "Vous avez encore <strong>2 tentatives</strong> avant que la <strong>carte ne se bloque</strong> !",
  1: "<strong>ATTENTION</strong>, c'est votre <strong>dernier essai</strong> avant que la <strong>carte ne se bloque</strong> !",
};

/** Describes the code that a SESAM-Vitale function answered. */
export function apiResultBox(result: HttpResult): MessageBoxInfo {
  const code = result.ApiResult;
  const nature = ApiResultHelper.isCertificatWarningResult(code) ? "Avertissement" : "Erreur";
  // The code is given in hex, then in decimal: 512 becomes "0200 (512)".
  const title = sprintf("%s SESAM-Vitale n° %04x (%d)", nature, code, code);
  const reader = result.Data as { PinCodeRemaining?: number } | null;
  // A missing Data or count is read as 0, which has no entry in remainingTries, so the ordinary
  // box is used.
  const tries = code === ApiResult.WrongCpsCode && remainingTries[reader?.PinCodeRemaining ?? 0];
  return tries ? wrongPinBox(title, tries) : new MessageBoxInfo(describe(result), title);
}

function wrongPinBox(error: string, tries: string): MessageBoxInfo {
  // The title with the code moves into the tooltip, since this box has a simpler title.
  const toolTip = buildMessageInformationCircleToolTipHtml(error);
  const message =
    `Le code porteur saisi <strong>n'est pas correct</strong>. ${toolTip}\n` +
    "Vérifiez le <strong>lecteur utilisé ainsi que la carte présente dans le lecteur</strong>.\n\n";
  return new MessageBoxInfo(message + tries, "Code porteur saisi invalide");
}

function describe(result: HttpResult): string {
  // An empty message falls back too, not just null.
  const message = result.Message || result.toResultBase().Error;
  return Strings.isNullOrWhiteSpace(result.Solution) ? message : `${message}\n\n${result.Solution}`;
}
