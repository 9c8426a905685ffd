/*
 * Lets the user pick a file and posts it under the wait popup. Choosing a file shows its name and
 * puts the button's first text back; a click on the button runs `send`, which checks the file,
 * works out the address and starts the post. The end comes back through `finish`: success closes
 * this popup and gives the server's answer to `onUploaded`, while failure turns the button into a
 * retry and calls `onError`.
 */
import { ButtonInfo } from "../../foundation/messages/ButtonInfo.js";
import { type ClosePopup, untilClosed } from "../../foundation/messages/clickHandlers.js";
import { type HtmlElement, query } from "../../platform/elements.js";
import { type PageFile, postFile } from "../../platform/postFile.js";
import { globals } from "../../shared.js";
import type { PageSection } from "../widgets/DataBinding.js";
import * as Messenger from "../widgets/page/Messenger.js";
import { entryField } from "./entryFields.js";
import { GetInfoFilePopupContext } from "./GetInfoFilePopupContext.js";
import { pushAndOpenWaitPopup } from "./WaitPopupMessageStackManager.js";

/** The browser words its own file button, so the field lies unseen in a label. It keeps its place for the keyboard. */
const chooser =
  `<label class="square-bt">Parcourir...<span style="position: absolute; opacity: 0; width: 0; overflow: hidden">${entryField("file")}</span></label>` +
  '<span class="uploadStatus"></span>';

const sendText = "Envoyer le fichier";

/** Sends a file to the server. The popup stays open when that fails. */
export class UploadPopupContext extends GetInfoFilePopupContext {
  override isDefaultCancelVisible = true;
  readonly messengerId: string | null;
  uploadUrl = "";
  /** Gives the address for a file's extension in place of `uploadUrl`. */
  onSelectUrl: ((extension: string) => string) | null = null;
  validateFile: ((file: PageFile) => boolean) | null = null;
  onUploaded: ((answer: string) => void) | null = null;
  onError: ((error: unknown) => void) | null = null;
  private readonly sendButton = new ButtonInfo(
    sendText,
    untilClosed((close) => this.send(close), this.showing),
  );
  private status: HtmlElement | null = null;

  /** Under the messenger's identifier the server tells of its progress. */
  constructor(label: string, messengerId: string | null = null) {
    super(label, chooser);
    this.messengerId = Messenger.isValid(messengerId) ? messengerId : null;
    this.addElement(this.sendButton);
  }

  override bind(section: PageSection): void {
    super.bind(section);
    this.status = query(".uploadStatus", section);
    const field = query("#inputPopupResult", section);
    // Browsers fire `input` before `change`, so an entry taken by `listenToEntry` is already in
    // place when the file's name is shown.
    if (field) field.onchange = () => this.showStatus("", sendText);
  }

  private showStatus(status: string, buttonText = this.sendButton.text): void {
    if (this.status) this.status.textContent = `${this.result?.name ?? ""} ${status}`.trim();
    this.sendButton.set("text", buttonText);
  }

  private send(close: ClosePopup): void {
    const { messengerId, result: file } = this;
    // Only an explicit false refuses the file: without a validator the optional call gives
    // undefined, which passes.
    if (!file || this.validateFile?.(file) === false) return;
    // The last dot counts and stays in the result: `Scan.V2.PDF` gives `.pdf`, and a name without
    // a dot gives an empty string.
    const extension = /\.[^.]*$/.exec(file.name)?.[0].toLowerCase() ?? "";
    const url = this.onSelectUrl?.(extension) ?? this.uploadUrl;
    const finish = (error: unknown, answer: string) => {
      if (error) return this.reportFailure(error);
      this.showStatus("Terminé !");
      close(true, () => this.onUploaded?.(answer));
    };
    this.showStatus("Envoi en cours...");
    pushAndOpenWaitPopup("Envoi du fichier...", finish, (end) => {
      // Listening starts before the post, so that progress told during the sending finds a
      // listener; the header carries the same identifier to the server.
      if (messengerId) globals.TheWaitPopupManager.startListenning?.(messengerId);
      postFile(url, file, messengerId ? { "Kelm-Waiting-Messenger-Id": messengerId } : {}, end);
    });
  }

  private reportFailure(error: unknown): void {
    this.showStatus("", "Réessayer...");
    globals.tracer.error("Erreur lors de l'envoi du fichier");
    this.onError?.(error);
  }
}
