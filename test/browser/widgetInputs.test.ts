/*
 * Drives the input widgets in a real browser page and compares the text that a field shows, the
 * value that its model holds and the problem that a check reports. Markup and values go into the
 * page through openPage, which leaves the model there as a global; modelValue and the later
 * callbacks read that global, so they work only after it. Text is typed as a user would, and
 * counts as entered once the field is left, which is why enter ends with a blur. Dates cross
 * between the test process and the page, so the expected ones hold only while both use the same
 * time zone.
 */
import { expect, test } from "vitest";
import type { ObservableObject } from "../../src/platform/ObservableObject.js";
import type { DatePicker } from "../../src/services/widgets/inputs/DatePicker.js";
import type { KelmPeriodPicker } from "../../src/services/widgets/inputs/KelmPeriodPicker.js";
import { hostMessages, reply } from "./HostDouble.js";
import { closeBox, type PageTools, useWidgetPage } from "./widgetPage.js";

/**
 * The declared names are globals of the browser page. They may be used only inside callbacks given
 * to evaluate, since the test process itself has no such variables.
 */
declare const tools: PageTools;
declare const model: Record<string, unknown> & ObservableObject;
declare const period: KelmPeriodPicker;
declare const document: { execCommand(name: string, showsUi: boolean, text: string): void };
declare const pickers: [DatePicker, DatePicker];

const host = useWidgetPage();

/** Prepares a page as its controller does. */
const openPage = (markup: string, values: object) =>
  host.page.evaluate(
    ([markup, values]) => {
      const { PageRoles, DataBinding, Observable } = tools.engine;
      // The values arrive as a copy, so changes in the page never reach the object that the test
      // passed in. The local model hides the declared global of the same name until the last step
      // publishes it.
      const [page, model] = [tools.show(markup), Observable.toObservable(values)];
      // Widgets come before the binding here, so that the binding finds them in place. The reverse
      // order has its own test, with inputs built after the binding.
      PageRoles.createDeclaredWidgets(page);
      PageRoles.init(page, model);
      DataBinding.bindSection(page, model);
      Object.assign(globalThis, { model });
    },
    [markup, values] as const,
  );

const modelValue = (name: string) => host.page.evaluate((name) => model[name], name);

async function enter(selector: string, text: string): Promise<void> {
  // This replaces the whole text at once and leaves the focus in the field; the blur then ends the
  // entry.
  await host.page.fill(selector, text);
  await host.page.locator(selector).blur();
}

test("a period picker refuses an end before its start, and clears the date that its mode doesn't use", async () => {
  const { page } = host;
  await page.evaluate(() => {
    const { ElementTools, PeriodPickerModeHelper } = tools.engine;
    tools.show("<div></div>");
    // The picker is asked for twice on one element, with different options. The count of 1 below
    // is the single list with no visible date box, so the second call must not build another
    // picker.
    ElementTools.kelmPeriodPicker(tools.find("div"), PeriodPickerModeHelper.getOptions(null, null));
    Object.assign(globalThis, { period: ElementTools.kelmPeriodPicker(tools.find("div"), { width: 10 }) });
  });
  const state = () => page.evaluate(() => [period.isPeriodSelected(), period.startDate(), period.endDate()]);
  expect([await state(), await page.locator("select, input:visible").count()]).toEqual([[false, null, null], 1]);

  // Nothing is clicked after the choice: the keys go wherever the focus is, so choosing this mode
  // has to put it in the first box, and Tab has to lead to the second.
  await page.selectOption("select", "Du ... au ...");
  await page.keyboard.type("010321");
  await page.keyboard.press("Tab");
  await page.keyboard.type("280221");
  expect(await page.locator("label:visible").allTextContents()).toEqual(["Du : ", "au : "]);
  // Both dates are kept although 28 February lies before 1 March; only isPeriodSelected tells that
  // they make no period. Months count from 0 in Date, so 2 is March.
  expect(await state()).toEqual([false, new Date(2021, 2, 1), new Date(2021, 1, 28)]);

  // The open-ended mode drops the end date, and the start alone then makes a valid period. The
  // focus must be back in the first box, which still holds its date.
  await page.selectOption("select", "A partir du ...");
  expect(await state()).toEqual([true, new Date(2021, 2, 1), null]);
  expect([await page.inputValue("input:focus"), await page.inputValue("input >> nth=1")]).toEqual(["01/03/2021", ""]);
});

test("a bound phone box shows its mask, and keeps the number without blanks", async () => {
  const { page } = host;
  await openPage('<input data-bind="phone: Phone">', { Phone: "00262692123456" });
  // The box gets its mask after the binding has filled it, so the mask must also format a value
  // that is already there. The void keeps the returned object from being sent back to the test
  // process.
  await page.evaluate(() => void tools.engine.Inputs.phoneNumberInternational(tools.find("input")));
  expect(await page.inputValue("input")).toBe("00262 6 92 12 34 56");
  // Emptying the box keeps the typed digits from joining the old number, and leaves the focus
  // there for the keyboard.
  await page.fill("input", "");
  await page.keyboard.type("+33612345678");
  await page.locator("input").blur();
  expect([await page.inputValue("input"), await modelValue("Phone")]).toEqual(["+33 6 12 34 56 78", "+33612345678"]);
});

test("declared inputs give their model typed values", async () => {
  const { page } = host;
  await openPage(
    `<input id="date" data-role="datepicker" data-bind="value: Day">
    <input id="time" data-role="timepicker" data-bind="value: Hour">
    <input id="fee" data-role="numerictextbox" data-max="99.5" data-bind="value: Fee">
    <select data-role="dropdownlist" data-bind="value: Kind"><option value="">-<option value="0">A<option value="1">B</select>`,
    { Day: new Date(2021, 2, 1), Hour: null, Fee: 1.5, Kind: 0 },
  );
  const texts = () => Promise.all(["#date", "#time", "#fee", "select"].map((field) => page.inputValue(field)));
  expect(await texts()).toEqual(["01/03/2021", "", "1,5", "0"]);

  // Short forms are completed on leaving: 020321 becomes 02/03/2021 and 930 becomes 09:30. The fee
  // of 120 exceeds data-max and is brought down to 99.5, shown with a decimal comma.
  for (const [field, text] of Object.entries({ "#date": "020321", "#time": "930", "#fee": "120" })) {
    await enter(field, text);
  }
  await page.selectOption("select", "B");
  expect(await texts()).toEqual(["02/03/2021", "09:30", "99,5", "1"]);
  // Kind starts as the number 0, which selects the option "0", but a choice hands over the
  // option's value as a string, hence "1" and not 1.
  expect(await Promise.all(["Day", "Fee", "Kind"].map(modelValue))).toEqual([new Date(2021, 2, 2), 99.5, "1"]);
  // Hour was null and so had no day to keep. Only the time is compared, as the day isn't fixed by
  // the test.
  expect(((await modelValue("Hour")) as Date).toTimeString()).toMatch(/^09:30/);

  // An hour of one digit is refused when it comes with a colon, although 930 is accepted. The
  // arrow key takes one whole step off the fee, from 99.5 to 98.5.
  await enter("#time", "9:30");
  await page.press("#fee", "ArrowDown");
  await page.locator("#fee").blur();
  expect([await page.inputValue("#time"), await modelValue("Hour"), await modelValue("Fee")]).toEqual(["", null, 98.5]);

  // No check reports a wrong number, so the field mustn't show what the record doesn't hold.
  await enter("#fee", "12;5");
  expect([await page.inputValue("#fee"), await modelValue("Fee")]).toEqual(["", null]);
});

test("a number that is only passed over stays what its record holds, also below the least that may be typed", async () => {
  const { page } = host;
  // The record holds 0 although the least allowed is 1. Merely entering and leaving the box must
  // not raise it to 1, as that would change data nobody has edited.
  await openPage('<input data-role="numerictextbox" data-min="1" data-bind="value: BirthRank">', { BirthRank: 0 });
  await page.focus("input");
  await page.keyboard.press("Tab");
  expect([await page.inputValue("input"), await modelValue("BirthRank")]).toEqual(["0", 0]);
  await page.focus("input");
  // Selecting the old 0 first makes the typed 1 replace it instead of standing beside it.
  await page.keyboard.press("Control+A");
  await page.keyboard.type("1");
  await page.keyboard.press("Tab");
  expect([await page.inputValue("input"), await modelValue("BirthRank")]).toEqual(["1", 1]);
});

test("an appointment stays on its day when its hour is typed, or only passed over", async () => {
  const { page } = host;
  await openPage('<input data-role="timepicker" data-bind="value: start">', { start: new Date(2021, 2, 1, 8, 15) });
  await page.focus("input");
  await page.keyboard.press("Tab");
  expect(await modelValue("start")).toEqual(new Date(2021, 2, 1, 8, 15));
  // The first is no time, which empties the field.
  for (const [typed, time] of [["9:30", null] as const, ["930", new Date(2021, 2, 1, 9, 30)] as const]) {
    // After 9:30 the model holds null, yet 930 gives 1 March 2021 again: the day has to survive a
    // mistyped hour somewhere other than in the model.
    await enter("input", typed);
    expect(await modelValue("start")).toEqual(time);
  }
});

test("an appointment keeps its hour when its day is typed, also after a mistyped one", async () => {
  const { page } = host;
  // Two date boxes and a time box share start, while until has a date box alone. This difference
  // decides below whether the hour is kept.
  await openPage(
    `<input data-role="datepicker" data-bind="value: start"><input id="day" data-role="datepicker" data-bind="value: start">
    <input data-role="timepicker" data-bind="value: start"><input id="only" data-role="datepicker" data-bind="value: until">`,
    { start: new Date(2021, 2, 1, 8, 15), until: new Date(2021, 2, 1, 8, 15) },
  );
  // 31 February doesn't exist, so the model becomes null. The next valid day must still come back
  // with 8:15, not with midnight.
  for (const [typed, start] of [["310221", null] as const, ["020321", new Date(2021, 2, 2, 8, 15)] as const]) {
    await enter("#day", typed);
    expect(await modelValue("start")).toEqual(start);
  }
  expect(await page.inputValue("[data-role=timepicker]")).toBe("08:15");
  await enter("#only", "020321");
  // No time box shows the hour of until, so a typed day replaces the whole value and 8:15 gives
  // way to midnight.
  expect(await modelValue("until")).toEqual(new Date(2021, 2, 2));
});

test("a mistyped day or hour is reported, and costs the other one nothing", async () => {
  const { page } = host;
  await openPage(
    `<main><form><input id="day" data-role="datepicker" data-bind="value: start">
    <input id="hour" data-role="timepicker" data-bind="value: start"></form></main>`,
    { start: new Date(2021, 2, 1, 8, 15) },
  );
  const problem = async () => {
    // A false result comes with a message box. It is closed at once, since it would stand in the
    // way of the next entry, and its text is what the callers compare.
    const isRight = await page.evaluate(() => tools.engine.WidgetHelper.verifyUi(tools.find("main")));
    return isRight ? null : closeBox(host);
  };
  // An hour without a day would be one of today.
  for (const [right, start] of [
    ["01/03/2021", new Date(2021, 2, 1, 9, 30)],
    ["020321", new Date(2021, 2, 2, 9, 30)],
  ] as const) {
    // The seven digits are no date, so the hour typed next has no day to join: the model stays
    // null and the check names the day. The correction then brings both parts together, also when
    // it is the same day as before, as in the first round.
    await enter("#day", "0103221");
    await enter("#hour", "930");
    expect([await problem(), await modelValue("start")]).toEqual([expect.stringContaining("0103221"), null]);
    await enter("#day", right);
    expect([await modelValue("start"), await page.inputValue("#hour")]).toEqual([start, "09:30"]);
  }
  await enter("#hour", "9h45");
  expect([await problem(), await page.inputValue("#day")]).toEqual([expect.stringContaining("9h45"), "02/03/2021"]);
  // A valid day must not hide the hour that is still wrong: the check goes on reporting 9h45 until
  // it is replaced. With two digits, 09h45 is accepted.
  await enter("#day", "030321");
  expect(await problem()).toContain("9h45");
  await enter("#hour", "09h45");
  expect([await problem(), await modelValue("start")]).toEqual([null, new Date(2021, 2, 3, 9, 45)]);
});

test("what was mistyped for one appointment isn't left to the next one in the same fields", async () => {
  const { page } = host;
  const texts = () => Promise.all(["#day", "#hour"].map((field) => page.inputValue(field)));
  // The whole item is replaced and not just its start, so the fields must follow a change higher
  // up in their path item.start.
  const show = (start: Date | null) => page.evaluate((start) => model.set("item", { start }), start);
  await openPage(
    `<input id="day" data-role="datepicker" data-bind="value: item.start">
    <input id="hour" data-role="timepicker" data-bind="value: item.start">`,
    { item: { start: new Date(2021, 2, 1, 8, 15) } },
  );
  await enter("#hour", "9h45");
  // The rejected 9h45 belonged to the former appointment. The field must show 14:00, and the day
  // typed next must combine with that hour and not with 8:15.
  await show(new Date(2021, 5, 7, 14));
  expect(await texts()).toEqual(["07/06/2021", "14:00"]);
  await enter("#day", "080621");
  expect(await texts()).toEqual(["08/06/2021", "14:00"]);
  // Now both fields hold something pending, a wrong day and the hour 9:30. Showing null has to
  // discard both, so the day typed afterwards falls on midnight.
  await enter("#day", "0103221");
  await enter("#hour", "930");
  await show(null);
  expect(await texts()).toEqual(["", ""]);
  await enter("#day", "080621");
  expect(await modelValue("item")).toEqual({ start: new Date(2021, 5, 8) });
});

test("the click that leaves the browser's calendar finds the day that the arrow keys have chosen there", async () => {
  const { page } = host;
  await openPage('<input type="date" data-bind="value: Day"><button>', { Day: new Date(2021, 2, 31) });
  await page.evaluate(() => {
    const { find, seen } = tools;
    // The two handlers write to the same list, so the order of its entries tells whether the model
    // changed before the click was handled.
    find("button").onclick = () => seen.push("click");
    model.bind("change", () => seen.push(model.Day));
  });
  await page.focus("input");
  await page.keyboard.press("Space");
  // Each poll presses the key again, because presses made before the calendar is open don't change
  // the date. Polling stops at the first value that differs.
  const chooseDayBefore = async () => {
    await page.keyboard.press("ArrowLeft");
    return page.inputValue("input");
  };
  // The calendar takes a moment to open.
  await expect.poll(chooseDayBefore).not.toBe("2021-03-31");
  // The day is read back and not assumed. The added T00:00 makes it local midnight, whereas a date
  // alone would be parsed as UTC.
  const shown = new Date(`${await page.inputValue("input")}T00:00`);
  await page.click("button");
  await expect.poll(() => page.evaluate(() => tools.seen)).toEqual([shown, "click"]);
});

test("inputs that are built after the binding show its value, and a number may tell of each keystroke", async () => {
  const { page } = host;
  const markup = `<input id="date" data-bind="value: Day"><input id="time" data-bind="value: Day">
    <input id="fee" data-bind="value: Fee">`;
  await openPage(markup, { Day: new Date(2021, 2, 1, 8, 15), Fee: null });
  await page.evaluate(() => {
    const { Inputs, NumericBox, UI } = tools.engine;
    Inputs.datePicker(tools.find("#date"));
    Inputs.buildTimePicker(tools.find("#time"));
    // With sooner change events, Fee is read below without leaving the box. The keystrokes pass
    // through "12," and "12,0", which must not be rewritten on the way or 12.05 could never be
    // typed.
    UI.setSoonerChangeEvents([new NumericBox(tools.find("#fee")).element]);
  });
  await page.locator("#fee").pressSequentially("12,05");
  expect([await page.inputValue("#date"), await modelValue("Fee")]).toEqual(["01/03/2021", 12.05]);
  // The time box is bound to the same Day, so the new date keeps 8:15 even though both widgets
  // were built after the binding.
  await enter("#date", "020321");
  expect(await modelValue("Day")).toEqual(new Date(2021, 2, 2, 8, 15));
});

test("a page's check reports the first wrong date or time as it was typed, and leads to it", async () => {
  const { page } = host;
  // The required picker ahead of the form stays empty to the end, and the last check still passes:
  // fields outside a form don't count. The time box comes first inside the form, yet its error is
  // reported after those of the dates.
  await openPage(
    `<main><input data-role="datepicker" data-isrequired="true"><form><input id="time">
    <input id="free" data-role="datepicker" data-bind="value: Day">
    <input id="until" data-role="datepicker" data-max="31/12/2024">
    <input id="within" data-role="datetimepicker" data-min="2024-01-01" data-max="2024-12-31" data-isrequired="true"></form></main>`,
    { Day: new Date(2021, 2, 1) },
  );
  await page.evaluate(() => void new tools.engine.TimePicker(tools.find("#time")));
  const verify = () => page.evaluate(() => tools.engine.WidgetHelper.verifyUi(tools.find("main")));
  const problem = async () => [await verify(), await closeBox(host), await page.getAttribute(":focus", "id")];
  // The typed text is put into markup, so it must be escaped: <b> is expected as &lt;b&gt;. The
  // range is added only for a field that has limits.
  const wrongDate = (text: string, range = "") =>
    `Date invalide: La date <strong>${text}</strong> n'existe pas${range}.`;

  for (const [field, text] of Object.entries({ "#time": "<25>", "#free": "<b>", "#until": "010125" })) {
    await enter(field, text);
  }
  expect(await problem()).toEqual([false, wrongDate("&lt;b&gt;"), "free"]);
  await enter("#free", "");
  expect(await problem()).toEqual([false, wrongDate("010125", " ou est postérieure au 31/12/2024"), "until"]);
  await enter("#until", "311224");
  expect(await problem()).toEqual([false, expect.stringContaining("ne peut pas être vide"), "within"]);
  // This is a real date, but it lies one day before data-min. The limits are written in ISO form
  // here and day first in #until, and both are understood.
  await enter("#within", "311223 10:00");
  const range = " ou n'est pas comprise entre le 01/01/2024 et le 31/12/2024";
  expect(await problem()).toEqual([false, wrongDate("311223 10:00", range), "within"]);
  await enter("#within", "010124 10:00");
  expect(await problem()).toEqual([false, expect.stringContaining("Heure invalide: L'heure « &lt;25&gt; »"), "time"]);
  await enter("#time", "23:59");
  expect(await verify()).toBe(true);
});

test("a wrong date isn't reported once another answer has hidden it", async () => {
  const field = '<input data-role="datepicker" data-bind="value: Until">';
  await openPage(`<main><form><p data-bind="visible: isEndKnown">${field}</p></form></main>`, { isEndKnown: true });
  await enter("input", "310221");
  // The wrong text is still in the field, but its surrounding paragraph is now hidden. The user
  // couldn't correct it there, so the check must pass.
  await host.page.evaluate(() => model.set("isEndKnown", false));
  expect(await host.page.evaluate(() => tools.engine.WidgetHelper.verifyUi(tools.find("main")))).toBe(true);
});

test("a time that is typed before the page has settled replaces the former one", async () => {
  const { page } = host;
  await page.evaluate(() => {
    tools.show('<input id="time" value="09:30">');
    // Text is inserted in the same callback as the focus, before any timer of the page can run.
    // The old time must therefore be selected at once: a late selection would let the 15 typed
    // next replace the 10.
    tools.engine.Inputs.buildTimePicker(tools.find("#time")).focus();
    document.execCommand("insertText", false, "10");
  });
  await page.keyboard.type("15");
  await page.keyboard.press("Tab");
  expect(await page.inputValue("#time")).toBe("10:15");
});

test("two pickers bound each other, and a refused date reaches the model once it is allowed", async () => {
  const { page } = host;
  await openPage(
    '<input id="a" data-role="datepicker" data-bind="value: A"><input id="b" data-role="datepicker" data-bind="value: B">',
    { A: new Date(2024, 0, 30, 15, 30), B: null },
  );
  await page.evaluate(() => {
    const { ElementTools, DatePicker, UI } = tools.engine;
    const [start, end] = ["#a", "#b"].map((id) => ElementTools.getWidget(tools.find(id), DatePicker));
    // The 2 is the least distance in days: a start on 30 January gives the end a minimum of 1
    // February, and an end on 31 January gives the start a maximum of 29 January. The hour 15:30
    // plays no part in the bounds.
    if (start && end) UI.setPeriodOnDatePicker(start, end, 2);
    Object.assign(globalThis, { pickers: [start, end] });
  });
  const bounds = () => page.evaluate(() => [pickers[0].max, pickers[1].min]);
  expect(await bounds()).toEqual([new Date(2099, 11, 31), new Date(2024, 1, 1)]);
  await enter("#b", "310124");
  expect(await modelValue("B")).toBeNull();
  // Clearing the start lifts the minimum that had refused 31 January. That date was still waiting
  // in its box, so it now reaches the model without being typed again, and in turn limits the
  // start.
  await enter("#a", "");
  expect([await modelValue("B"), await bounds()]).toEqual([
    new Date(2024, 0, 31),
    [new Date(2024, 0, 29), new Date(1800, 0, 1)],
  ]);
});

test("the allowance list shows the server's codes, or only its empty choice after a failure", async () => {
  const { page } = host;
  await openPage('<input id="a" data-bind="value: Code"><input id="b">', { Code: "AIS" });
  await page.evaluate(() => {
    for (const id of ["#a", "#b"]) tools.engine.Inputs.allowanceCodeCmb(tools.find(id));
  });
  // Each list sends its own request, in the order of creation. The callbackId ties a reply to its
  // list, so one can succeed while the other fails.
  const [first, second] = (await hostMessages(page)).filter(({ name }) => name === "PerformPost");
  expect(first?.json).toContain("AllowanceSpeciality/GetAllowanceCodes");
  await reply(page, first?.callbackId ?? "", { status: "OK", data: JSON.stringify({ Data: ["AMI", "AIS"] }) });
  await reply(page, second?.callbackId ?? "", { status: "KO" });
  expect(await closeBox(host)).not.toContain("undefined");
  expect(await page.locator("#b + select option").allTextContents()).toEqual(["Sélectionner une valeur"]);
  // The model held AIS before any code was known, so the list has to select it when the codes
  // arrive and not fall back to the empty choice.
  expect(await page.inputValue("#a + select")).toBe("AIS");
  await page.selectOption("#a + select", "AMI");
  expect(await modelValue("Code")).toBe("AMI");
});

test("states follow the model, but what is kept disabled stays so", async () => {
  const { page } = host;
  await page.evaluate(() => {
    class Suffix {
      constructor(readonly suffix: string) {}
      convertTo(value: unknown) {
        return `${value} ${this.suffix}`;
      }
    }
    // The binding names its converter as text and finds it among the page's globals, so the class
    // must be there before openPage binds. The converterArgs go to its constructor, which turns 3
    // into "3 €".
    Object.assign(globalThis, { Suffix });
  });
  await openPage(
    `<input id="on" type="checkbox" data-bind="checked: On"><input id="a" data-bind="enabled: On">
    <input id="b" data-role="datepicker" data-bind="disabled: On">
    <input id="kept" class="kept-disabled" disabled data-bind="enabled: On">
    <p class="own" data-bind="class: Look, title: Look"></p><i data-bind="text: Fee, converter: Suffix, converterArgs: €"></i>`,
    { On: false, Look: "own red", Fee: 3 },
  );
  const disabled = () => Promise.all(["#a", "#b", "#kept"].map((field) => page.isDisabled(field)));
  // On is false, so #a is disabled and #b, bound the other way round, is enabled. Ticking the box
  // swaps these two, while the kept-disabled class holds #kept against its binding.
  expect(await disabled()).toEqual([true, false, true]);
  await page.check("#on");
  await page.evaluate(() => model.set("Look", "blue"));
  expect([await modelValue("On"), await disabled()]).toEqual([true, [false, true, true]]);
  // The class own stands both in the markup and in the first Look, "own red". Changing Look to
  // blue must take away only red, as own belongs to the element itself.
  expect([await page.getAttribute("[title=blue]", "class"), await page.textContent("i")]).toEqual(["own blue", "3 €"]);
});

test("a panel folds with its model, and a PIN field hides its text from the first focus on", async () => {
  const { page } = host;
  await openPage(
    `<p data-role="kelm-collapsible" data-state-expression="Folded" data-collapsed-bind="text: More" data-expanded-text="Moins">Détail</p>
    <input class="carrierpincode" type="text">`,
    { Folded: false, More: "Plus" },
  );
  const look = async () => [await page.innerText(".collapsibleContainer > a"), await page.isVisible("p")];
  // The link's text comes from data-expanded-text while the panel is open and from the model's
  // More once it is folded. The PIN box stays a plain text field until it gets the focus.
  expect([...(await look()), await page.getAttribute("input", "type")]).toEqual(["Moins", true, "text"]);
  await page.click("a");
  await page.focus("input");
  expect([...(await look()), await page.getAttribute("input", "type")]).toEqual(["Plus", false, "password"]);
  expect([await modelValue("Folded"), await page.getAttribute("a", "class")]).toEqual([
    true,
    "svg-button qfx-chevron-down little-button-openacc",
  ]);
});
