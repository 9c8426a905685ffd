/*
 * Tests the controllers and widgets that tie a popup page to its view model, in a real browser
 * because focus, layout and native inputs matter. A test writes its markup into the body, builds
 * the controller or binding inside the page, then types and clicks from outside. What has to
 * outlast one evaluation is kept in two globals: seen, a list of what the callbacks did, and
 * model, through which later steps read and change the data. The engine is started anew before
 * each test, so its classes and open contexts don't carry over.
 */
import { beforeEach, expect, test } from "vitest";
import type { HtmlElement } from "../../src/platform/elements.js";
import type { SourceFiles } from "./SourceFiles.js";
import { startEngine, useHostPage } from "./useHostPage.js";

declare const daxoModules: SourceFiles;
declare const document: { body: HtmlElement };
/** What the page keeps between two steps of a test. */
declare const seen: unknown[];
declare const model: {
  get(path: string): unknown;
  set(path: string, value: unknown): void;
  notifyChange(field: string): void;
};

const host = useHostPage();

beforeEach(async () => {
  await startEngine(host.page);
  // Must exist before a test's callbacks run, since they push to it without creating it.
  await host.page.evaluate(() => Object.assign(globalThis, { seen: [] }));
});

test("a popup's controller binds the page to its view model, checks its fields and adds buttons", async () => {
  const { page } = host;
  await page.evaluate(() => {
    const { engine, globals } = daxoModules.importFile("shared");
    document.body.innerHTML = `<section><form>
      <input id="name" required data-required-msg="Nom <requis>" data-bind="value: model.LastName">
      <input id="first" data-bind="value: model.FirstName">
      <input id="rpps" data-role="maskedtextbox" data-kmask="000-00" data-bind="value: model.RppsNumber">
      <a id="help" data-bind="click: onHelp">Aide</a><div id="actionButtons"></div></form>
      <div class="popupButtons"><button>Annuler</button></div></section>`;
    const model = new engine.PrescriberEditionViewModel({ FirstName: "Paul", PracticeMode: 0 });
    // The controller below is built without arguments, so the page and the view model reach it
    // through the context on top of the popup manager, which has to be pushed first.
    globals.ThePopupManager.contexts.push(
      Object.assign(new engine.PopupSavePageContext(), { page: document.body, model }),
    );
    const controller = Object.assign(new engine.PopupPageController(), {
      // Added to the instance because data-bind finds the click handler by its name on the
      // controller.
      onHelp: () => seen.push("help"),
      validateAndScrollToValidationError: () => true,
    });
    controller.initController();
    controller.refreshBinding();
    const info = new engine.ButtonInfo("Imprimer");
    controller.addGlobalButton(info, () => seen.push("print"));
    // Changed after the button was made: the click on "Imprimer tout" further down only finds its
    // target if the button follows its info.
    info.set("text", "Imprimer tout");
    controller._addActionButton("Importer", false, () => seen.push("import"));
    Object.assign(globalThis, { model });
  });
  // The empty required field has the focus, with its message as the next element. The message's
  // brackets are shown as they are and not taken for a tag.
  expect(await page.locator("#name:focus + .invalid-msg").textContent()).toContain("Nom <requis>");
  await page.fill("#name", "Martin");
  // With the mask 000-00 the letter is refused, the dash is put in after the third digit, and the
  // 6 finds no place left: "12a3456" becomes "123-45".
  await page.locator("#rpps").pressSequentially("12a3456");
  expect(await page.locator(".invalid-msg").count()).toBe(0);

  // A change made in the view model empties the first name and keeps the last name; the input has
  // to follow without being touched.
  await page.evaluate(() => model.set("uiIsSesamVitale", false));
  expect([await page.inputValue("#first"), await page.evaluate(() => model.get("model.LastName"))]).toEqual([
    "",
    "Martin",
  ]);
  // The field is emptied and typed again, because the model is read after this change and must
  // hold the number with its dash.
  await page.fill("#rpps", "");
  await page.locator("#rpps").pressSequentially("12a3456");
  // The order of the clicks is the order of the entries expected in seen.
  for (const target of ["#help", "text=Imprimer tout", "#actionButtons input"]) await page.click(target);
  expect(await page.evaluate(() => [...seen, model.get("model.RppsNumber")])).toEqual([
    "help",
    "print",
    "import",
    "123-45",
  ]);
  // The added button is put before the one that was already there.
  expect(await page.locator(".popupButtons > *").allTextContents()).toEqual(["Imprimer tout", "Annuler"]);
  expect(host.errors).toEqual([]);
});

test("the message of a required field floats beside it, so the click that leaves the field reaches its target", async () => {
  const { page } = host;
  await page.evaluate(() => {
    const { engine } = daxoModules.importFile("shared");
    // The fixed sizes matter: the short name field leaves room on its right, the street fills its
    // line, and the tall paragraph makes the area scroll.
    document.body.innerHTML = `<div id="pageContent" style="height: 150px; width: 400px; overflow: auto"><form>
      <div style="display: flex; gap: 9px"><input id="name" style="width: 90px" required><button type="button" id="add">+</button></div>
      <input id="street" style="width: 100%; box-sizing: border-box" required><br><button type="button" id="next">Suite</button>
      <p style="height: 300px"></p></form></div>`;
    for (const button of document.body.querySelectorAll("button")) {
      button.addEventListener("click", () => seen.push(button.textContent));
    }
    new engine.PopupPageController(false, false).setStandardWidgetValidator(false);
  });
  const boxOf = async (selector: string) =>
    (await page.locator(selector).boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 };
  // Clicks at a point measured beforehand, as a hand would. Playwright's own click on a selector
  // would wait for the button to settle and hide a shift.
  const press = async (selector: string) => {
    const { x, y } = await boxOf(selector);
    await page.mouse.click(x + 3, y + 3);
  };
  await page.focus("#name");
  // Pressing the mouse takes the focus from the empty field, and its message appears before the
  // button is released. If the message pushed the button away, the click would miss it and seen
  // would lack its "+".
  await press("#add");
  await page.focus("#street");
  await press("#next");
  expect(await page.evaluate(() => seen)).toEqual(["+", "Suite"]);

  // Scrolls the area under the messages, so both fields are measured again and the messages must
  // have moved with them.
  await page.evaluate(() => Object.assign(document.body.querySelector("#pageContent") ?? {}, { scrollTop: 20 }));
  const [name, street] = [await boxOf("#name"), await boxOf("#street")];
  // Polled because the message may follow the scroll a moment later. It begins where the field
  // ends, on the same line.
  await expect.poll(() => boxOf("#name + .invalid-msg")).toMatchObject({ x: name.x + name.width, y: name.y });
  // The street takes the whole width, so its message goes under it, at the field's top plus its
  // height.
  expect(await boxOf("#street + .invalid-msg")).toMatchObject({ x: street.x, y: street.y + street.height });
});

test("the message of a required field brings no scrollbar, which would move the buttons under the mouse", async () => {
  const { page } = host;
  await page.evaluate(() => {
    const { engine } = daxoModules.importFile("shared");
    // An area of 200px with a long message and a wide field: there is little room beside either,
    // so a careless position would widen the content.
    document.body.innerHTML = `<div id="pageContent" style="position: relative; width: 200px; overflow: auto"><form>
      <p><input id="name" required data-required-msg="Veuillez indiquer le nom du professionnel de santé"></p>
      <input id="color" style="width: 150px" required><p hidden><input id="mail" required></p></form></div>`;
    new engine.PopupPageController(false, false).setStandardWidgetValidator(true);
  });
  for (const selector of ["#name", "#color"]) {
    await page.focus(selector);
    await page.locator(selector).blur();
  }
  // The third message belongs to the field that is still hidden and was never visited.
  expect(await page.locator(".invalid-msg").count()).toBe(3);
  const sizes = await page.locator("#pageContent").evaluate((content) => {
    const { scrollWidth, clientWidth, scrollHeight, clientHeight } = content as unknown as Record<string, number>;
    return [scrollWidth, clientWidth, scrollHeight, clientHeight];
  });
  // Content as wide and as high as the visible area means that nothing overflows in either
  // direction.
  expect([sizes[0], sizes[2]]).toEqual([sizes[1], sizes[3]]);

  // A field that was hidden meanwhile, as on another tab, has its message where it appears.
  await page.locator("[hidden]").evaluate((line) => Object.assign(line, { hidden: false }));
  const [mail, message] = [await page.locator("#mail").boundingBox(), await page.locator("#mail + *").boundingBox()];
  // While the field was hidden it had no box to measure, so the message must be placed again once
  // it shows: at the field's left edge plus its width.
  expect(message).toMatchObject({ x: (mail?.x ?? 0) + (mail?.width ?? 0) });
});

test("a consulted page is read-only, but for what it exempts", async () => {
  const { page } = host;
  await page.evaluate(() => {
    const { engine } = daxoModules.importFile("shared");
    document.body.innerHTML = `<div id="pageContent"><form><input id="name"><input id="filter" class="notReadOnly">
      <a class="readonlyable" data-bind="click: remove">Supprimer</a>
      <div data-role="kelm-collapsible"><input type="checkbox" id="all" class="notReadOnly"></div></form></div>`;
    const controller = new engine.ReadOnlyablePopupPageController(false, false);
    // The edit mode makes the page read-only. The model is set before initController, which needs
    // it for the mode and for the link's handler.
    const model = { editMode: engine.eEditableListAction.Consult, remove: () => seen.push("removed") };
    controller._model = model;
    controller.initController();
  });
  // Forced, because Playwright would otherwise wait for a disabled target to become usable instead
  // of clicking.
  for (const target of ["a.readonlyable", "#all"]) await page.click(target, { force: true });
  expect([await page.isDisabled("#name"), await page.isDisabled("#filter")]).toEqual([true, false]);
  // The link's handler never ran, whereas the exempted checkbox inside the collapsible still took
  // its click.
  expect([await page.evaluate(() => seen), await page.isChecked("#all")]).toEqual([[], true]);
});

test("a list that stands in for an input is checked, disabled and restored in its place", async () => {
  const states = await host.page.evaluate(() => {
    const { engine } = daxoModules.importFile("shared");
    document.body.innerHTML = '<div id="pageContent"><form><input required data-required-msg="Compte"></form></div>';
    const [input] = document.body.querySelectorAll("input");
    // The list takes over the input's place and its rules: below, the select is the one that is
    // required and shows the input's message.
    const list = new engine.DropDownList(input as HtmlElement, [
      { value: null, text: "Aucun" },
      { value: 512, text: "Banque" },
    ]);
    const controller = new engine.PopupPageController(false, false);
    controller.setStandardWidgetValidator(true);
    // Nothing but the entry with a null value is selected at first, which counts as empty. The
    // message is there as soon as the validator is set.
    const message = document.body.querySelector("select:focus + .invalid-msg")?.textContent?.trim();
    list.value = 512;
    controller._disableField(list.element);
    // A disabled list gives null, yet it remembers 512, which comes back when it is enabled.
    const disabled = [list.field.disabled, list.value];
    controller._enableField(list.element);
    return [message, disabled, [list.field.disabled, list.value]];
  });
  expect(states).toEqual(["Compte", [true, null], [false, 512]]);
});

test("a secured question reads its radio buttons", async () => {
  const answers = await host.page.evaluate(() => {
    const { engine, globals } = daxoModules.importFile("shared");
    document.body.innerHTML =
      '<form><input type="radio" name="a" id="rdYes"><input type="radio" name="a" id="rdNo"></form>';
    const controller = new engine.SecuredYesNoMessageController();
    globals.TheConfirmPopupManager?.contexts.push(
      Object.assign(new engine.PopupConfirmContext("", ""), { page: document.body }),
    );
    controller.onUiReady();
    // "#none" matches no element, so the assignment goes to a throwaway object and no button is
    // checked. After that, checking "#rdNo" clears "#rdYes", as both share a name.
    return ["#none", "#rdYes", "#rdNo"].map((id) => {
      Object.assign(document.body.querySelector(id) ?? {}, { checked: true });
      try {
        // A numeric enum also maps its values back to their names, which gives "Yes" or "No" here.
        return engine.DialogResult[controller.getDialogResult()];
      } catch (error) {
        return (error as Error).message.trim();
      }
    });
  });
  expect(answers).toEqual(["Aucun bouton radio n'est coché", "Yes", "No"]);
});

test("tabs are built once, and their controller may refuse one", async () => {
  const { page } = host;
  await page.evaluate(() => {
    const { engine } = daxoModules.importFile("shared");
    document.body.innerHTML = `<main><div id="tabs"><ul><li>A</li><li>B</li><li>C</li></ul><p>a</p><p>b</p><p>c</p></div></main>`;
    // Two controllers take the same markup in turn. The second finds the tabs already built and
    // must neither size the panels nor listen again.
    for (const name of ["first", "second"]) {
      // The cast lets the test construct the class directly and then replace its methods on the
      // instance.
      const Base = engine.WithTabStripPageController as unknown as new () => InstanceType<
        typeof engine.WithTabStripPageController
      >;
      const controller = new Base();
      controller.getTabStripSelector = () => "#tabs";
      controller.expandContentDivs = (panels) => seen.push(`${name} sized ${panels.length}`);
      // Refuses the third tab, whose index is 2, and lets the others pass.
      controller.onTabStripSelected = (event) => event.index === 2 && event.preventDefault();
      controller.onTabStripActivated = ({ index }) => seen.push(`${name} shows ${index}`);
      controller.initController();
    }
  });
  await page.click("li >> text=B");
  await page.click("li >> text=C");
  expect(await page.locator(".tabstrip-parent p:visible").allTextContents()).toEqual(["b"]);
  // The click on C leaves no "shows 2", because a refused tab is never activated, and the second
  // controller left no entry.
  expect(await page.evaluate(() => seen)).toEqual(["first sized 3", "first shows 1"]);
});

test("radio buttons, dates and tooltips follow their model, in its own types", async () => {
  const { page } = host;
  await page.evaluate(() => {
    document.body.innerHTML = `<input type="radio" name="m" value="0" data-bind="radio: Mode">
      <input type="radio" name="m" value="1" data-bind="radio: Mode">
      <input type="date" data-bind="value: Start, tooltiptext: Hint">`;
    // The model holds a number and a Date while the inputs work with text, so the binding has to
    // convert in both directions. Month 2 is March.
    const model = daxoModules
      .importFile("foundation/model/Observable")
      .toObservable({ Mode: 1, Start: new Date(2024, 2, 5), Hint: "Début" });
    daxoModules.importFile("services/widgets/DataBinding").bindSection(document.body, model);
    Object.assign(globalThis, { model });
  });
  expect([await page.inputValue(":checked"), await page.inputValue("[title=Début]")]).toEqual(["1", "2024-03-05"]);
  await page.check("[value='0']");
  await page.fill("[type=date]", "2024-07-01");
  // "0" comes back as the number 0, and the date as local midnight of 1 July, as month 6 counts
  // from 0.
  expect(await page.evaluate(() => [model.get("Mode"), model.get("Start")])).toEqual([0, new Date(2024, 6, 1)]);

  // The browser announces a date at each digit of the year, and no date at the "0" that begins another day.
  for (const former of ["2024-07-31", ""]) {
    await page.fill("[type=date]", former);
    // Leaving the field makes the next typing begin at its first part again.
    await page.locator("[type=date]").blur();
    // The year passes through 1, 19 and 195 on its way to 1958, and a binding that wrote such a
    // value back would disturb the typing. Day and month are both 01, so their order in the
    // browser's language doesn't matter.
    await page.locator("[type=date]").pressSequentially("01011958");
    expect(await page.evaluate(() => model.get("Start"))).toEqual(new Date(1958, 0, 1));
  }
  // A year of two digits is typed as often as one of four.
  await page.locator("[type=date]").blur();
  await page.locator("[type=date]").pressSequentially("010124");
  // The short year is completed on leaving the field and not before, as 24 could still become the
  // start of a longer year. Then both the model and the input hold 2024.
  await page.locator("[type=date]").blur();
  expect([await page.evaluate(() => model.get("Start")), await page.inputValue("[type=date]")]).toEqual([
    new Date(2024, 0, 1),
    "2024-01-01",
  ]);
  await page.locator("[type=date]").pressSequentially("01011958");
  // The year takes up to six digits.
  await page.keyboard.type("8");
  // The fifth digit makes the year 19588. The date is dropped as a whole, so the model doesn't
  // keep the 1958 that it had one key earlier.
  expect([await page.evaluate(() => model.get("Start")), await page.inputValue("[type=date]")]).toEqual([null, ""]);
});

test("what is being typed outlasts a refresh of the whole page, as when its data arrive late", async () => {
  const { page } = host;
  await page.evaluate(() => {
    document.body.innerHTML = `<textarea data-bind="value: rdv.Comment"></textarea>`;
    const model = daxoModules
      .importFile("foundation/model/Observable")
      .toObservable({ rdv: { Comment: "" as string | null } });
    daxoModules.importFile("services/widgets/DataBinding").bindSection(document.body, model);
    Object.assign(globalThis, { model });
  });
  // The field isn't left here, so the text is still being typed when the refresh arrives.
  await page.locator("textarea").pressSequentially("Code ");
  await page.evaluate(() => model.notifyChange(""));
  await page.keyboard.type("12");
  // The server's newer version of the record has another act, but the same comment.
  await page.evaluate(() => model.set("rdv", { Comment: "" }));
  await page.keyboard.type("B");
  await page.locator("textarea").blur();
  // The three pieces typed around the two refreshes arrive together once the field is left.
  expect(await page.evaluate(() => model.get("rdv.Comment"))).toBe("Code 12B");

  await page.focus("textarea");
  // Focus alone doesn't hold a value back: nothing has been typed since, so the new comment is
  // shown.
  await page.evaluate(() => model.set("rdv", { Comment: "Absent" }));
  expect(await page.inputValue("textarea")).toBe("Absent");
});

test("a phone prompt masks what is typed", async () => {
  const { page } = host;
  await page.evaluate(() => {
    const { engine } = daxoModules.importFile("shared");
    const prompt = new engine.PhonePromptPopupContext("", "", 0, () => {}, null, { withHelp: true });
    document.body.innerHTML = prompt.content ?? "";
    prompt.page = document.body;
    prompt.bind(document.body);
    prompt.onBinded();
    // Called a second time on purpose: the mask must still handle a key once, or the typed digits
    // would be wrong.
    prompt.onBinded();
    // Gives the prompt's result the shape of the declared model, so the test can read it with
    // model.get.
    Object.assign(globalThis, { model: { get: () => prompt.getResult() } });
  });
  // Twelve digits are typed and eleven fit: +33, then 6 and four pairs. The spaces are added by
  // the mask and the last 9 is dropped.
  await page.locator("input").pressSequentially("+336123456789");
  expect([await page.inputValue("input"), await page.evaluate(() => model.get(""))]).toEqual(
    Array(2).fill("+33 6 12 34 56 78"),
  );
  expect(await page.locator(".help-bt").getAttribute("title")).toContain("Guadeloupe");
});

test("an upload tells how it is doing, and offers to try again", async () => {
  const { page } = host;
  // One status is taken off for each upload: the first fails with 500, the second succeeds.
  const statuses = [500, 200];
  await page.route("**/Upload", (route) => route.fulfill({ status: statuses.shift() }));
  await page.evaluate(() => {
    const { engine } = daxoModules.importFile("shared");
    const upload = Object.assign(new engine.UploadPopupContext("Ordonnance"), { uploadUrl: "/Upload" });
    document.body.innerHTML = upload.content ?? "";
    upload.bind(document.body);
    // The context only describes its buttons, so the test creates them itself. The callback is
    // looked up at the click, not when the button is made.
    for (const info of upload.uiElementManager.byType(engine.UiElementType.ButtonInfo)) {
      document.body.appendChild(engine.UI.createButton(info, () => info.callback?.()));
    }
  });
  // The wait for the file chooser starts together with the click, as the event could be missed if
  // it were awaited afterwards.
  const [chooser] = await Promise.all([page.waitForEvent("filechooser"), page.click("text=Parcourir...")]);
  await chooser.setFiles({ name: "a.pdf", mimeType: "application/pdf", buffer: Buffer.from("%PDF") });
  await page.click("text=Envoyer le fichier");
  // This button appears after the failed upload and sends the same file again, without another
  // choice.
  await page.click("text=Réessayer...");
  await expect.poll(() => page.textContent(".uploadStatus")).toBe("a.pdf Terminé !");
});
