import { ArgumentException } from "../../foundation/exceptions/ArgumentException.js";
import { isValidGuid } from "../../foundation/identifiers/Guid.js";
import { ButtonInfo } from "../../foundation/messages/ButtonInfo.js";
import type { ClosePopup } from "../../foundation/messages/clickHandlers.js";
import { type PageFile, postFile } from "../../platform/postFile.js";
import { globals } from "../../shared.js";
import { GetInfoFilePopupContext } from "./GetInfoFilePopupContext.js";
import { pushAndOpenWaitPopup } from "./WaitPopupMessageStackManager.js";

/** Sends a file to the server. The popup stays open when that fails. */
export class UploadPopupContext extends GetInfoFilePopupContext {
  override isDefaultCancelVisible = true;
  uploadUrl = "";
  /** Gives the address for a file's extension in place of `uploadUrl`. */
  onSelectUrl: ((extension: string) => string) | null = null;
  validateFile: ((file: PageFile) => boolean) | null = null;
  onUploaded: ((answer: string) => void) | null = null;
  onError: ((error: unknown) => void) | null = null;

  /** Under the messenger's identifier the server tells of its progress. */
  constructor(
    label: string,
    readonly messengerId: string | null = null,
  ) {
    super(label);
    if (messengerId && !isValidGuid(messengerId)) {
      throw new ArgumentException(`${messengerId} n'est pas valide pour le paramètre _messengerId`);
    }
    this.addElement(new ButtonInfo("Envoyer le fichier", (close) => this.send(close)));
  }

  private send(close: ClosePopup): void {
    const { messengerId, result: file } = this;
    if (!file || this.validateFile?.(file) === false) return;
    const extension = /\.[^.]*$/.exec(file.name)?.[0].toLowerCase() ?? "";
    const url = this.onSelectUrl?.(extension) ?? this.uploadUrl;
    const finish = (error: unknown, answer: string) => {
      if (error) this.reportFailure(error);
      else close(true, () => this.onUploaded?.(answer));
    };
    pushAndOpenWaitPopup("Envoi du fichier...", finish, (end) => {
      if (messengerId) globals.TheWaitPopupManager.startListenning?.(messengerId);
      postFile(url, file, messengerId ? { "Kelm-Waiting-Messenger-Id": messengerId } : {}, end);
    });
  }

  private reportFailure(error: unknown): void {
    globals.tracer.error("Erreur lors de l'envoi du fichier");
    this.onError?.(error);
  }
}
