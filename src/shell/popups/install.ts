/*
 * Publishes the phone's popup managers and its silent notifier as globals. Ordinary popups and
 * confirmations get separate managers, so closing one leaves the other's stack alone.
 */
import { globals } from "../../shared.js";
import { AppendablePopupManager } from "./AppendablePopupManager.js";
import { notifier } from "./Notifier.js";
import { WaitPopupManager } from "./WaitPopupManager.js";

export function install(): void {
  globals.ThePopupManager = new AppendablePopupManager();
  globals.TheConfirmPopupManager = new AppendablePopupManager();
  globals.TheWaitPopupManager = new WaitPopupManager();
  globals.TheNotifier = notifier;
}
