/*
 * Completes the opening of a record's page once the popup's own opening is done: the title is
 * taken from the record and the messaging help is attached. A subclass extends this by overriding
 * init or createTooltips, and the latter is called from within init.
 */
import * as Strings from "../../foundation/texts/Strings.js";
import { query } from "../../platform/elements.js";
import { PopupPageController } from "../../services/pageControllers/PopupPageController.js";
import { addTooltip } from "./form/helpTooltips.js";
import type { HpBaseEditionViewModel } from "./HpBaseEditionViewModel.js";
import { hpPageComponents } from "./HpPageComponents.js";

/** What the pages of a professional's record share: the title, and the help on the secure messaging (MSS). */
export class EditHpBasePageController<
  Model extends HpBaseEditionViewModel = HpBaseEditionViewModel,
> extends PopupPageController<Model> {
  override init(): void {
    super.init();
    this.showTitle();
    this.createTooltips();
  }

  createTooltips(): void {
    // The address lands in an attribute of raw HTML, so it is encoded; a quote in it would
    // otherwise end the href.
    const link = `<a href="${Strings.htmlEncode(hpPageComponents().mssHelpUrl)}" target="_blank">Comprendre MSSanté</a>`;
    addTooltip("#Mss-help-bt", this._page, { position: "right", content: link, isReachable: true });
  }

  private showTitle(): void {
    const hp = this._model.model;
    const name = hp.getFriendlyFullName();
    const title = query("#fiche-title", this._page);
    // A new record or a blank name leaves the title as the page has it.
    if (title && !hp.isNew() && !Strings.isNullOrWhiteSpace(name)) title.textContent = `Fiche de ${name}`;
  }
}
