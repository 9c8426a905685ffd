/*
 * Checks how both kinds of manager keep their state: a stack of popups whose top is current, and a
 * single wait popup that must be closed before another opens. `HostDouble` records the alerts
 * sent, and the test replies to one as the user would.
 */
import { expect, test, vi } from "vitest";
import { closeThen } from "../../foundation/messages/clickHandlers.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { PopupMessagePageContext } from "../../services/popups/PopupMessagePageContext.js";
import { HostDouble } from "../bridge/HostDouble.fixture.js";
import { AppendablePopupManager } from "./AppendablePopupManager.js";
import { WaitPopupManager } from "./WaitPopupManager.js";

test("the newest popup is the current one until its button closes it, and message boxes have their own", () => {
  const host = HostDouble.install();
  const manager = new AppendablePopupManager();
  const contexts = ["A", "B"].map((title) => Object.assign(new PopupMessagePageContext(), { title }));
  for (const context of contexts) {
    context.onOk = closeThen(() => {});
    manager.openPopup(context);
  }
  showAndCallback("Continuer ?", "Question");
  expect(manager.getCurrentContext()).toBe(contexts[1]);

  // Alerts are recorded in the order of opening, so index 1 is B's. Its first button runs `onOk`,
  // which closes B and uncovers A.
  host.sent[1]?.reply({ selectedIndex: 0 });
  expect(manager.getCurrentContext()).toBe(contexts[0]);
  manager.closePopup();
  expect(manager.getCurrentContext()).toBeNull();
  expect(() => manager.closePopup()).toThrow("la pile est vide.");
});

test("a second wait popup is refused, and a closed one can be opened again", () => {
  const manager = new WaitPopupManager();
  const onOpened = vi.fn();
  manager.openPopup("Lecture...", onOpened);
  expect(() => manager.openPopup("Envoi...", onOpened)).toThrow("La fenêtre d'attente est déjà ouverte");
  expect(manager.getCurrentContext()).toBe("Lecture...");
  // The popup is cleared before the callback runs, so opening inside it isn't refused. `message()`
  // gives null, and the default text is used.
  manager.closePopup(() => manager.openPopup(manager.message(), onOpened));
  expect(onOpened).toHaveBeenCalledTimes(2);
  expect(manager.isOpen()).toBe(true);
});
