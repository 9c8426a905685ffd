/*
 * Checks in a real browser how popup contexts bind to a page and how clicks behave around a popup
 * that opens or closes. Each test starts the engine, builds a small page inside evaluate, and
 * replaces the parts of the popup manager or server calls that it needs with functions that act at
 * once. Handlers in the page push what they did to an array or count in a button's text, and the
 * test reads that back after real mouse and keyboard input. What must outlive one evaluate call is
 * put on globalThis. The click tests pair a press that must be ignored with a later one that must
 * count, or show that fast clicks are all kept.
 */
import { expect, test } from "vitest";
import type { ClickHandler } from "../../src/foundation/messages/clickHandlers.js";
import type { HtmlElement } from "../../src/platform/elements.js";
import type { AbsPopupPageContext } from "../../src/services/popups/AbsPopupPageContext.js";
import type { PageSection } from "../../src/services/widgets/DataBinding.js";
import type { SourceFiles } from "./SourceFiles.js";
import { startEngine, useHostPage } from "./useHostPage.js";

declare const daxoModules: SourceFiles;
declare const document: { body: PageSection & { innerHTML: string } };

/** What the page keeps between two steps of a test. */
declare const edited: { patient: Record<string, unknown> & { set(name: string, value: unknown): void }; end(): void };
declare const answers: unknown[];

const host = useHostPage();

test("a popup's page shows its model and keeps what the user enters there, until it is released", async () => {
  const { page } = host;
  await startEngine(page);
  await page.evaluate(() => {
    const { toObservable } = daxoModules.importFile("foundation/model/Observable");
    const { PopupSavePageContext } = daxoModules.importFile("services/popups/PopupSavePageContext");
    document.body.innerHTML = `
      <input id="name" data-bind="uvalue: LastName"><input id="phone" data-bind="phone: Phone, visible: LastName">
      <input id="rank" type="number" data-bind="value: Rank"><b data-bind="text: LastName"></b>
      <button data-bind="click: addVisit">+</button>`;
    // A function and not an arrow, since it counts on being called with the model as this.
    const addVisit = function (this: { Visits: number }) {
      this.Visits++;
    };
    const patient = toObservable({ LastName: "Durand", Phone: null, Rank: 1, Visits: 0, addVisit });
    const context = Object.assign(new PopupSavePageContext(), { model: patient });
    context.bind(document.body);
    // The same body is bound a second time on purpose: the single click further down must still
    // leave Visits at 1, so handlers may not pile up.
    context.bind(document.body, true);
    Object.assign(globalThis, { edited: { patient, end: () => context.unbind() } });
  });
  const label = page.locator("b");
  expect(await label.textContent()).toBe("Durand");

  await page.fill("#name", "martin");
  await page.fill("#rank", "2");
  await page.fill("#phone", "06 12 34 56 78");
  // The model is changed after the user typed 2, and the field has to follow it to 3.
  await page.evaluate(() => edited.patient.set("Rank", 3));
  expect(await page.inputValue("#rank")).toBe("3");
  await page.click("button");
  expect(await label.textContent()).toBe("MARTIN");
  // The bindings convert on the way in: uvalue turns "martin" into upper case, and phone drops the
  // spaces of the number.
  const patient = { LastName: "MARTIN", Phone: "0612345678", Rank: 3, Visits: 1 };
  // The spread makes a plain copy that can leave the page. toMatchObject ignores further
  // properties of it.
  expect(await page.evaluate(() => ({ ...edited.patient }))).toMatchObject(patient);

  await page.evaluate(() => {
    edited.end();
    // After the unbinding both directions must be cut. This change may not reach the label, and
    // the typed 9 and the click below may not reach the model, so Rank stays 3 and Visits stays 1.
    edited.patient.set("LastName", "Petit");
  });
  await page.fill("#rank", "9");
  await page.click("button");
  expect(await label.textContent()).toBe("MARTIN");
  expect(await page.evaluate(() => ({ ...edited.patient }))).toMatchObject({ ...patient, LastName: "Petit" });
});

test("a prompt's page gives the entry to the button", async () => {
  const { page } = host;
  await startEngine(page);
  await page.evaluate(() => {
    const { PhonePromptPopupContext } = daxoModules.importFile("services/popups/prompts/PhonePromptPopupContext");
    const answers: unknown[] = [];
    // The rest parameter gathers all arguments of one answer in one array, so an answer given
    // twice would show up as a second entry.
    const prompt = new PhonePromptPopupContext("Votre numéro ?", "SMS", 0, (...answer) => answers.push(answer));
    document.body.innerHTML = `${prompt.content}<button>Ok</button>`;
    prompt.bind(document.body);
    const ok = document.body.querySelector("button");
    // Plays the part of the popup's button: the close function ignores the success flag and runs
    // what is to follow at once, as if the popup had closed without delay.
    if (ok) ok.onclick = () => prompt.onOk?.((_success, onClosed) => onClosed?.());
    Object.assign(globalThis, { answers });
  });
  await page.fill("input", "06 12 34 56 78");
  await page.click("button");
  expect(await page.evaluate(() => answers)).toEqual([[true, "0612345678"]]);
});

test("a link inside a message runs the button that it names, once", async () => {
  const { page } = host;
  await startEngine(page);
  await page.evaluate(() => {
    const { ButtonInfo } = daxoModules.importFile("foundation/messages/ButtonInfo");
    const { PopupConfirmContext } = daxoModules.importFile("services/popups/PopupConfirmContext");
    const answers: unknown[] = [];
    // The link's click binding holds the text of a button, and that text is what ties it to the
    // ButtonInfo added below.
    const message = new PopupConfirmContext(`Refusé. <a data-bind="click: Détails">Voir pourquoi</a>`, "Facture");
    message.addElement(new ButtonInfo("Détails", () => answers.push("details")).setInnerHtml());
    document.body.innerHTML = `${message.content}<button data-bind="text: text">Ok</button>`;
    message.bind(document.body);
    // Bound twice, the link must still run its button once per click, hence the single "details".
    message.bind(document.body);
    Object.assign(globalThis, { answers });
  });
  await page.click("a");
  expect(await page.evaluate(() => answers)).toEqual(["details"]);
  // The button has a binding of its own, and must keep its text although the message was bound to
  // the whole body.
  expect(await page.locator("button").textContent()).toBe("Ok");
});

test.each(["Ok", "Annuler", "Sélectionner", "Enregistrer", "Suivant", "Copier", "Envoyer"])(
  "a double click on « %s » that closes or opens a popup at once doesn't reach what is then beneath the mouse",
  async (text) => {
    const { page } = host;
    await startEngine(page);
    // The text is handed over as an argument because the callback runs in the browser, where the
    // test's parameter doesn't exist.
    await page.evaluate((text) => {
      const { closeThen, untilClosed } = daxoModules.importFile("foundation/messages/clickHandlers");
      const { closePages } = daxoModules.importFile("wizard/stack/pages");
      const { engine, globals } = daxoModules.importFile("shared");
      globals.KelmConfig.isInHtml = true;
      const answers: unknown[] = [];
      const answer = () => answers.push(text);
      const list = new engine.PopupSelectPageContext();
      list.onSelected = (close) => close(true, answer);
      // Every entry gets the same close function and must end in answer, but by a different route
      // through the engine. A new way of closing or opening a popup can be covered by adding its
      // handler here and its text to the list above.
      const handlers: Record<string, ClickHandler> = {
        Ok: untilClosed((close) => close(true, answer)),
        Annuler: closeThen(answer),
        Sélectionner: (close) => list._onSelected(close),
        Suivant: (close) => {
          // closePages goes through the popup manager, so popPage is replaced to close the button
          // under test and then go on with the callback.
          globals.ThePopupManager.popPage = (then) => close(true, then);
          closePages(1, answer);
        },
        Enregistrer: (close) => {
          // The opened popup is saved immediately, without being shown, so that the whole save
          // runs within the first click.
          const openPopup = ({ onSave }: AbsPopupPageContext) => onSave?.(close);
          Object.assign(globals.ThePopupManager, { openPopup, popPage: (then: () => void) => close(true, then) });
          // Answers with a fresh SaveResult in the same call, without a server.
          globals.KelmTools.Ajax.saveItem = (_request, then) => then(new engine.SaveResult());
          engine.ParameterBase._showParamsPopup("", "", new engine.ReminderParameter(), answer);
        },
        Envoyer: (close) => {
          // Replaces the page's fetch with one that succeeds with an empty text. The answer still
          // comes asynchronously, so this popup closes shortly after the click and not during it.
          Object.assign(globalThis, { fetch: async () => ({ ok: true, text: async () => "" }) });
          const upload = new engine.UploadPopupContext("Ordonnance");
          Object.assign(upload, { result: new File([], "scan.pdf"), onUploaded: answer });
          upload.uiElementManager.byType(engine.UiElementType.ButtonInfo)[0]?.callback?.(close);
        },
        Copier: (close) => {
          // Initialises another popup's page before closing, which covers a popup that opens
          // during the click.
          new engine.PopupSavePageContext().___init();
          close(true, answer);
        },
      };
      const button = (text: string) =>
        `<button style="position: absolute; left: 0; top: 0; width: 9em">${text}</button>`;
      // Both buttons lie at the same spot. The later one covers the first, so "Carte Vitale" can
      // be hit once the other is hidden.
      document.body.innerHTML = button("Carte Vitale") + button(text);
      const [choice, above] = document.body.querySelectorAll("button");
      if (choice) choice.onclick = () => answers.push("card");
      if (above) {
        above.onclick = () =>
          handlers[text]?.((_success, onClosed) => {
            // Hidden before the callback runs, so the card's button is already beneath the mouse
            // when the second press comes.
            above.hidden = true;
            onClosed?.();
          });
      }
      Object.assign(globalThis, { answers });
    }, text);
    await page.mouse.move(20, 10);
    // The counts 1 and 2 make up one double click, and the last 1 is a new click. The first press
    // gives the answer, the second must be swallowed, and the third must reach the card, which
    // gives [text, "card"].
    for (const clickCount of [1, 2, 1]) {
      await page.mouse.down({ clickCount });
      await page.mouse.up({ clickCount });
    }
    expect(await page.evaluate(() => answers)).toEqual([text, "card"]);
  },
);

test("a double click on a web page's box doesn't answer the one that takes its place", async () => {
  const { page } = host;
  await startEngine(page);
  await page.evaluate(() => {
    const { engine, globals } = daxoModules.importFile("shared");
    globals.KelmConfig.isInHtml = true;
    const openPopup = (box: AbsPopupPageContext) => {
      box.___init();
      // The new button replaces the former one at the same place, under a mouse that hasn't moved.
      document.body.innerHTML = "<button>Oui</button>";
      const [yes] = document.body.querySelectorAll("button");
      if (yes) yes.onclick = () => box.onYes?.((_success, onClosed) => onClosed?.());
    };
    Object.assign(globals, { TheConfirmPopupManager: { openPopup } });
    const answers: unknown[] = [];
    const ask = () =>
      engine.MessageBox.showAndCallback("Regrouper ?", "Question", engine.MessageBoxButtons.YesNo, 0, (answer) => {
        answers.push(engine.DialogResult[answer]);
        // Asks again from within the answer, so the second box is there before the second half of
        // the double click.
        ask();
      });
    ask();
    Object.assign(globalThis, { answers });
  });
  await page.dblclick("button");
  expect(await page.evaluate(() => answers)).toEqual(["Yes"]);
  // A new click must be accepted: the protection covers the rest of the double click, not the box
  // itself.
  await page.click("button");
  expect(await page.evaluate(() => answers)).toEqual(["Yes", "Yes"]);
});

test("a wait popup between fast clicks on a calendar's arrow drops none of them", async () => {
  const { page } = host;
  await startEngine(page);
  await page.evaluate(() => {
    const { engine } = daxoModules.importFile("shared");
    document.body.innerHTML = "<button>0</button>";
    const [arrow] = document.body.querySelectorAll("button");
    if (!arrow) return;
    arrow.onclick = () => {
      // Unlike the pages that the other tests open, a wait popup may not make the page ignore
      // clicks. All three must count, although one is initialised during each.
      new engine.WaitPopupContext().___init();
      arrow.textContent = String(Number(arrow.textContent) + 1);
    };
  });
  await page.click("button", { clickCount: 3 });
  expect(await page.locator("button").textContent()).toBe("3");
});

test("a double click that leaves a field doesn't answer the popup that the field opens between press and click", async () => {
  const { page } = host;
  await startEngine(page);
  await page.evaluate(() => {
    const { engine } = daxoModules.importFile("shared");
    const answers: unknown[] = [];
    const button = (text: string) => `<button style="position: absolute; left: 0; top: 50px">${text}</button>`;
    // "Suivant" covers "Supprimer", which becomes reachable when the field's handler hides the
    // former.
    document.body.innerHTML = `<input>${button("Supprimer")}${button("Suivant")}`;
    const [field] = document.body.querySelectorAll("input");
    const [remove, next] = document.body.querySelectorAll("button") as unknown as HtmlElement[];
    if (!field || !remove || !next) return;
    remove.onclick = () => answers.push("removed");
    // The change event fires when the press on "Suivant" takes the focus from the field, so the
    // popup opens after the press has begun and before its click.
    field.onchange = () => {
      new engine.PopupSavePageContext().___init();
      next.hidden = true;
    };
    Object.assign(globalThis, { answers });
  });
  // Real keystrokes, so that leaving the field counts as a change by the user.
  await page.locator("input").pressSequentially("2");
  await page.dblclick("text=Suivant");
  expect(await page.evaluate(() => answers)).toEqual([]);
  await page.click("text=Supprimer");
  expect(await page.evaluate(() => answers)).toEqual(["removed"]);
});

test("fast clicks after a popup all count on a widget that keeps the mouse's press to itself", async () => {
  const { page } = host;
  await startEngine(page);
  await page.evaluate(() => {
    const { engine } = daxoModules.importFile("shared");
    document.body.innerHTML = "<button>0</button>";
    const [arrow] = document.body.querySelectorAll("button") as unknown as HtmlElement[];
    if (!arrow) return;
    // Cancelling pointerdown stops the browser from sending mousedown and mouseup for this press,
    // while the click still comes. Code that recognises a new click by its mousedown would
    // therefore miss it here.
    arrow.addEventListener("pointerdown", (event) => event.preventDefault());
    arrow.onclick = () => {
      arrow.textContent = String(Number(arrow.textContent) + 1);
    };
    // Initialised before the first click, so the three clicks are the first input after a popup,
    // and none of them belongs to an earlier double click.
    new engine.PopupSavePageContext().___init();
  });
  await page.click("button", { clickCount: 3 });
  expect(await page.locator("button").textContent()).toBe("3");
});
