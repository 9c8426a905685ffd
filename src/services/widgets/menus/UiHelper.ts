import { type ClosePopup, closeThen } from "../../../foundation/messages/clickHandlers.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxDefaultButton } from "../../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { query } from "../../../platform/elements.js";
import { globals } from "../../../shared.js";
import { PopupMessagePageContext } from "../../popups/PopupMessagePageContext.js";
import { PopupSelectPageContext } from "../../popups/PopupSelectPageContext.js";
import { buildTreeView, type TreeNode } from "./buildTreeView.js";

const deletedText =
  "Impossible d'afficher le détail de l'élément car il n'existe plus sur le serveur.\n" +
  "Il a peut-être été supprimé par une personne travaillant avec vous ou vous avez pu le supprimer à partir d'une autre page de votre navigateur Internet.\n\n" +
  "Il est recommandé de rafraîchir la page pour afficher les dernières données disponibles.";

/** Tells that an item is gone from the server. With a callback, it offers to refresh the data. */
export function showDeleteConcurrentielMessage(onAnswer?: ((mustRefresh: boolean) => void) | null): void {
  const { Ok, Yes, No } = DialogResult;
  const message = onAnswer ? `${deletedText}\n\nVoulez-vous rafraîchir les données ?` : deletedText;
  const buttons = onAnswer
    ? [
        { buttonText: "Rafraîchir les données", dialogResult: Yes },
        { buttonText: "Non", dialogResult: No },
      ]
    : [{ buttonText: "Ok", dialogResult: Ok }];
  const answer = (result: DialogResult) => {
    if (result === Yes || result === No) onAnswer?.(result === Yes);
  };
  const { Button2 } = MessageBoxDefaultButton;
  showAndCallback(message, "Données supprimées", buttons, MessageBoxIcon.Question, answer, Button2);
}

/** The page's template holds a form with the block that receives the tree. */
export function showAsTreeView(title: string, model: { toHierarchicalDataSource(): readonly TreeNode[] }): void {
  const context = new PopupMessagePageContext();
  context.title = title;
  context.content = query("#ssvDisplayTreeTemplate")?.innerHTML ?? "<form><div></div></form>";
  context.onOk = (close) => close(true);
  context.bind = (section) => {
    const block = query("form div", section);
    if (block) buildTreeView(block, model.toHierarchicalDataSource());
  };
  globals.ThePopupManager.openPopup(context);
}

/** Shows nothing: a failure comes as a box, for the caller to decide. */
export function getItem<Item extends object>(
  ItemClass: new () => Item,
  id: string | null | undefined,
  callback: (item: Item | null, failure: MessageBoxInfo | null) => void,
): void {
  const request = { url: `${ItemClass.name}/GetItem`, params: { id }, dataClass: ItemClass };
  globals.KelmTools.Ajax.getItemResult(request, (result) => {
    if (result.isSuccess()) callback(result.Data, null);
    else callback(null, result.toMessageBoxInfo());
  });
}

/**
 * Lets the user choose among the given items, or else in the server's list; true then loads the chosen one whole.
 * The popup stays open after a choice that is refused or can't be loaded.
 */
export function selectFromList<Item extends object>(
  ItemClass: new () => Item,
  itemsOrLoadFullObject: readonly Item[] | boolean | null | undefined,
  callback: (success: boolean, item: Item | null) => void,
  validate: (item: Item, answer: (isValid: boolean) => void) => void = (_item, answer) => answer(true),
): void {
  const context = new PopupSelectPageContext();
  context.init(ItemClass.name, Array.isArray(itemsOrLoadFullObject) ? itemsOrLoadFullObject : null);
  // While the check waits, the user may go on to another item or out of the list.
  const accept = (item: Item, close: ClosePopup) =>
    validate(item, (isValid) =>
      isValid && context.model === item ? close(true, () => callback(true, item)) : close(false),
    );
  context.onSelected = (close) => {
    const chosen = context.model as (Item & { Id?: string }) | null;
    if (!chosen) return close(false);
    if (itemsOrLoadFullObject !== true) return accept(chosen, close);
    getItem(ItemClass, chosen.Id, (item, failure) => {
      // The user has gone on meanwhile: by a second click, to another item or out of the list.
      if (context.model !== chosen) return close(false);
      if (!item) return refuse(failure, close);
      context.model = item;
      accept(item, close);
    });
  };
  const giveUp = closeThen(() => callback(false, null));
  context.onCanceled = (close) => {
    context.model = null;
    giveUp(close);
  };
  globals.ThePopupManager.openPopup(context);
}

/** A success without its item means that it was deleted meanwhile. */
function refuse(failure: MessageBoxInfo | null, close: ClosePopup): void {
  if (failure) {
    failure.dialogResultCallback = () => close(false);
    showAndCallback(failure);
    return;
  }
  close(false);
  showDeleteConcurrentielMessage();
}
