/*
 * Lets the user pick a file, then posts it behind a wait popup. The chosen file arrives in
 * `result`, passes the optional check, and its extension may decide the address. Success closes
 * the popup, while an error goes to `onError`.
 */
import { ButtonInfo } from "../../foundation/classes/ButtonInfo.js";
import type { ClosePopup } from "../../foundation/classes/clickHandlers.js";
import { type PageFile, postFile } from "../../platform/postFile.js";
import { globals } from "../../shared.js";
import { GetInfoFilePopupContext } from "./GetInfoFilePopupContext.js";
import { pushAndOpenWaitPopup } from "./WaitPopupMessageStackManager.js";

/** Sends a file to the server. The popup stays open when that fails. */
export class UploadPopupContext extends GetInfoFilePopupContext {
  uploadUrl = "";
  /** Gives the address for a file's extension in place of `uploadUrl`. */
  onSelectUrl: ((extension: string) => string) | null = null;
  validateFile: ((file: PageFile) => boolean) | null = null;
  onUploaded: ((answer: string) => void) | null = null;
  onError: ((error: unknown) => void) | null = null;

  constructor(label: string) {
    super(label);
    this.addElement(new ButtonInfo("Envoyer le fichier", (close) => this.send(close)));
    this.onCanceled = (close) => close(true);
  }

  private send(close: ClosePopup): void {
    const file = this.result;
    // Only an explicit false refuses the file, so a missing `validateFile` lets it through. The
    // popup then stays open.
    if (!file || this.validateFile?.(file) === false) return;
    // Takes the last dot onwards: "Scan.PDF" gives ".pdf", "a.tar.gz" gives ".gz", and a name
    // without a dot gives "".
    const extension = /\.[^.]*$/.exec(file.name)?.[0].toLowerCase() ?? "";
    const url = this.onSelectUrl?.(extension) ?? this.uploadUrl;
    const finish = (error: unknown, answer: string) => {
      // Without a call to `close`, `result` is kept and the user can send again.
      if (error) this.reportFailure(error);
      else close(true, () => this.onUploaded?.(answer));
    };
    pushAndOpenWaitPopup("Envoi du fichier...", finish, (end) => postFile(url, file, end));
  }

  private reportFailure(error: unknown): void {
    globals.tracer.error("Erreur lors de l'envoi du fichier");
    this.onError?.(error);
  }
}
