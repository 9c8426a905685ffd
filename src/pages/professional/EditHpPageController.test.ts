/*
 * Drives the full form through openForm, which takes the values of a record with some options and
 * returns handles on the record, widgets, requests, popups and alerts. A test typically changes a
 * property with hp.set, which sets off the page's reaction, then answers the request or presses a
 * button of the alert, and finally reads the record again. The order of these steps matters,
 * because a reaction may stop at a request or a question until it is answered.
 */
import { describe, expect, test, vi } from "vitest";
import { eExecutePracticeMode as Kind } from "../../codes/people/substitutes/eExecutePracticeMode.js";
import { eSubstituteInvoiceMode } from "../../codes/people/substitutes/eSubstituteInvoiceMode.js";
import { UserStatus } from "../../codes/products/UserStatus.js";
import { TsRuntimeMode } from "../../foundation/environment/TsRuntimeMode.js";
import { last } from "../../foundation/lists/elements.js";
import { closeNothing } from "../../foundation/messages/clickHandlers.js";
import type { Hp } from "../../records/people/professionals/Hp.js";
import { HpExecute } from "../../records/people/professionals/HpExecute.js";
import { Locality } from "../../records/places/Locality.js";
import { globals } from "../../shared.js";
import { EditHpMssPageController } from "./EditHpMssPageController.js";
import type { LocalityOptions } from "./HpPageComponents.js";
import { linkToA, newTitular, openForm, stored, storedSubstitute, substituteWithCps } from "./professional.fixture.js";

/**
 * Derived from the fixture, so that the helpers below follow whatever openForm returns.
 */
type Form = ReturnType<typeof openForm>;

describe("the opening", () => {
  test("names a stored record, and gives a new one an identity, a cabinet and a colour to bind", () => {
    expect(openForm(stored).element("#fiche-title").textContent).toBe("Fiche de Marie Dupont");
    const f = openForm({ LastName: "Dupont" });
    expect(f.hp).toMatchObject({ Id: expect.any(String), CabinetCode: 0, AgendaColor: "#000000" });
    // The new record does have a last name, but the title names stored records only, so it stays
    // empty.
    expect([f.hp.isNew(), f.element("#fiche-title").textContent]).toEqual([true, ""]);
  });

  const main = ["#6eb138", "#285b2e", "#458787", "#1a6ea5", "#153d8a"];
  // The two palettes add up to 13 colours in each row, so a main colour that is taken makes room
  // for one more additional one: 4 + 9, 5 + 8, 0 + 13. The record's own colour is among the taken
  // ones. Listed once, it stays on offer, as in the second row; listed twice, somebody else has it
  // too and it goes, as in the third.
  test.each([
    [null, ["#6eb138"], 4, 9, "#dc3b41", false],
    ["#6eb138", ["#6eb138"], 5, 8, "#dc3b41", false],
    ["#6eb138", ["#6eb138", "#6eb138"], 4, 9, "#dc3b41", false],
    ["#dc3b41", ["#dc3b41"], 5, 8, "#dc3b41", true],
    [null, [...main, "#dc3b41"], 0, 13, "#ff7f27", true],
  ])("with colour %s and %j taken, offers %i and %i", (AgendaColor, usedColors, mains, others, first, isShown) => {
    const f = openForm({ AgendaColor }, { usedColors });
    const colorsOf = (id: string) => f.widget(id).given<{ colors: string[] }>().colors;
    const additional = colorsOf("#additionnalColors");
    expect([colorsOf("#ps-colorpicker").length, additional.length, additional[0]]).toEqual([mains, others, first]);
    // The additional palette is unfolded in two cases: the record's colour is one of its own, or
    // no main colour is left, as in the last row, where the record has no colour at all.
    expect(f.widget("#additionnalColors").slide.mock.calls).toEqual(isShown ? [[true, 500]] : []);
    expect(f.element("#hideAddColorBt").hidden).toBe(mains === 0);
  });

  // The controller compares the user's number with the record's, so the first number has to be the
  // one that substituteWithCps carries. The second belongs to somebody else, whose card mustn't be
  // read into this record.
  test.each([
    ["10001234565", false],
    ["10009999999", true],
  ])("a logged substitute known as %s has the card button hidden: %s", (userNumber, isHidden) => {
    const f = openForm(substituteWithCps, { userNumber, config: { userStatus: UserStatus.SubstituteWithCPS } });
    const hidden = ["#EditHp_btReadCps", "#manageReplacement"].map((id) => f.element(id).hidden);
    // The replacements button is hidden in both rows, because a logged substitute doesn't edit
    // them even on their own record.
    expect(hidden).toEqual([isHidden, true]);
  });

  test("outside the web version, builds no combo of zones and enables nothing", () => {
    const f = openForm(newTitular, { config: { tsRuntimeMode: TsRuntimeMode.HtmlSimulationBridge } });
    f.hp.set("InvoicingNumber", "750123457");
    expect([f.widget("#zidCmb").args, f.widget("#specialityCmb").isEnabled]).toEqual([[], true]);
  });

  test("of the messaging page frees its width", () => {
    const f = openForm(stored);
    // A width is set first, so that the null read afterwards can only come from the init of the
    // messaging page, which clears it on the last context of the stack.
    f.popups.getCurrentContext()?.size(800, 0);
    new EditHpMssPageController().init();
    expect(f.popups.getCurrentContext()?.width).toBeNull();
  });
});

describe("the fields", () => {
  test("the combos of convention and zone wait for what their lists follow", () => {
    const f = openForm(newTitular);
    const info = vi.fn();
    vi.stubGlobal("TheNotifier", { ...globals.TheNotifier, info });
    // Each of these combos was given a function that tells whether it may open. A refusal also
    // leaves a notice, which is why the three false answers match the three messages below, in the
    // same order.
    const opens = (id: string) => f.widget(id).given<() => boolean>()();
    const opened = [opens("#zidCmb"), opens("#conventionalCodeCmb")];
    f.hp.set("InvoicingNumber", "7561");
    opened.push(opens("#conventionalCodeCmb"));
    f.hp.set("InvoicingNumber", "756123451");
    // Cleared here, so that the count at the end holds just the reload that the convention causes.
    f.widget("#zidCmb").reload.mockClear();
    // 0 is a real convention code: the combo of zones must open for it, and a test on mere
    // truthiness would keep it shut.
    f.hp.set("ConventionalCode", 0);
    expect([...opened, opens("#conventionalCodeCmb"), opens("#zidCmb")]).toEqual([false, false, false, true, true]);
    expect(info.mock.calls.flat()).toEqual([
      "Veuillez d'abord sélectionner le code Convention.",
      "Veuillez d'abord saisir un numéro de facturation.",
      "Le n° de facturation n'est pas valide.\nVeuillez d'abord le corriger.",
    ]);
    expect(["#conventionalCodeCmb", "#zidCmb"].map((id) => f.widget(id).reload.mock.calls.length)).toEqual([2, 1]);
  });

  test("a cleared locality leaves no identity behind", () => {
    const f = openForm(stored);
    const combo = f.widget("#selectLocality");
    combo.given<LocalityOptions>().onChange(Object.assign(new Locality(), { Id: "loc-1" }));
    expect(f.hp.LocalityId).toBe("loc-1");
    // The id is held beside the Locality object, so both have to be emptied; otherwise the record
    // would still point to loc-1 with no locality shown.
    combo.given<LocalityOptions>().onChange(null);
    expect([f.hp.Locality, f.hp.LocalityId, combo.clearText.mock.calls.length]).toEqual([null, null, 1]);
  });

  test("a scanned signature is shown in place of the stored one", () => {
    const f = openForm({ ...stored, Signature: "old" });
    // The stored signature is shown through an address built on the record's id, whatever the
    // field holds. A freshly scanned one isn't on the server yet, so its content is shown inline.
    expect(f.form.getSrcImageSignature()).toMatch(/\/Hp\/DownloadSignature\/hp-1$/);
    f.controller.onScanSignature();
    // The scan popup is the last context, and calling onScanned on its model plays the end of a
    // scan.
    (last(f.popups.contexts).model as { onScanned(): void }).onScanned();
    expect(f.form.getSrcImageSignature()).toBe("data:image/png;base64,c2lnbmVk");
  });

  test.each([
    ["756123451", "Non", eSubstituteInvoiceMode.Degraded],
    ["756123451", "Oui", eSubstituteInvoiceMode.Secured],
    ["750123457", null, eSubstituteInvoiceMode.Secured],
    ["", null, eSubstituteInvoiceMode.Secured],
  ])("securing the acts of substitutes under number '%s' is questioned: %s", (InvoicingNumber, answer, mode) => {
    const f = openForm({ ...stored, InvoicingNumber });
    f.hp.set("SubstituteInvoiceMode", eSubstituteInvoiceMode.Secured);
    // A null answer means that no question may come up. Nothing is pressed then, and the count of
    // alerts must be 0.
    if (answer) f.host.press(answer);
    expect([f.hp.SubstituteInvoiceMode, f.alerts().length]).toEqual([mode, answer ? 1 : 0]);
  });

  test("a chosen mailbox replaces the record's, which is then questioned", () => {
    const f = openForm({ ...stored, BalSvHps: [{ BalSvId: "bal-1" }] });
    const [done, close] = [vi.fn(), vi.fn()];
    // The mailbox is still the one of the opening, bal-1, so this first call passes true without a
    // question.
    f.controller.checkBalChange(done);
    f.controller.onSelectBalFse();
    const popup = last(f.popups.contexts);
    // Nothing has been picked yet, so this call raises an alert and passes false to close. Once
    // the popup has a model, the same call passes true and the new mailbox takes the place of
    // bal-1.
    popup._onSelected(close);
    f.host.press("Ok");
    Object.assign(popup, { model: { Id: "bal-2" } })._onSelected(close);
    expect([...f.hp.BalSvHps]).toMatchObject([{ HpId: "hp-1", BalSvId: "bal-2" }]);
    f.controller.checkBalChange(done);
    f.host.press("Non");
    expect([close, done].map(({ mock }) => mock.calls.flat())).toEqual([
      [false, true],
      [true, false],
    ]);
  });
});

/**
 * Plays the save of the replacement editor: the third argument of the latest open call is the
 * callback that takes the links. The check on complete also catches an editor that wasn't opened,
 * since the optional call would then do nothing at all.
 */
const saveReplacements = (f: Form, links: HpExecute[]) => {
  const complete = vi.fn();
  f.components.ReplacementManager.open.mock.lastCall?.[2](links, complete);
  expect(complete).toHaveBeenCalledWith(true);
};

describe("a change of kind", () => {
  const withCard = {
    ...substituteWithCps,
    SmartcardRead: true,
    InvoicingNumber: "7A0000001",
    HpSmartcards: [{ Id: "card-1" }],
  };
  // Gives one number per link, so [2] is a single holder with two periods, and [0] is that holder
  // with none.
  const periodsOf = (hp: Hp) => hp.HpExecutePhysicals?.map(({ Replacements }) => Replacements?.length);

  test("of a new record asks nothing, and drops what belonged to the former kind", () => {
    // Without TimeStampDatas the record counts as new, so its kind may change without a request or
    // a question.
    const f = openForm({ ...withCard, TimeStampDatas: null, BalSvHps: [{ BalSvId: "bal-1" }] });
    f.hp.set("ExecutePracticeMode", Kind.Titulaire);
    expect(f.hp).toMatchObject({
      InvoicingNumber: "",
      NationalIdentificationType: null,
      NationalIdentificationNumber: null,
      SmartcardRead: false,
      HpSmartcard: null,
      SpecialityCode: 24,
    });
    expect([f.hp.HpExecutePhysicals?.length, f.hp.BalSvHps.length, f.alerts().length]).toEqual([0, 0, 0]);
  });

  test("of a stored titular is refused, while a fictional one becomes a titular", () => {
    const f = openForm(stored);
    f.hp.set("ExecutePracticeMode", Kind.Fictional);
    expect([f.hp.ExecutePracticeMode, f.titles()]).toEqual([Kind.Titulaire, ["Modification impossible"]]);
    // The template has {0} in two places, and both must be filled with the same words.
    expect(f.alert().message).toMatch(/une fois l'infirmier créé.*rendre l'infirmier inactif/);

    const { hp, alerts } = openForm({ ...stored, ExecutePracticeMode: Kind.Fictional });
    hp.set("ExecutePracticeMode", Kind.Titulaire);
    expect([hp.ExecutePracticeMode, hp.SpecialityCode, alerts()]).toEqual([Kind.Titulaire, 24, []]);
  });

  test.each([
    ["the server fails", null, "Ok", "Panne"],
    ["invoices were secured", true, "Ok", "il a déjà sécurisé des factures"],
    ["the user declines", false, "Non", "En passant Marie Dupont de <strong>« Remplaçant avec CPS »</strong> à"],
  ])("a substitute keeps card and periods where %s", (_case, Data, button, message) => {
    const f = openForm(withCard);
    // The record takes the new kind at once. A refusal therefore has to put the former one back,
    // which the three rows check after three different answers.
    f.hp.set("ExecutePracticeMode", Kind.Substitute);
    expect([f.request().url, f.request().params]).toEqual(["Hp/HasSecuredInvoices", { _hpId: "hp-1" }]);
    // Saved meanwhile, the record would have the refused kind.
    expect(f.request().request.waitPopupMessage).toBe("Veuillez patienter...");
    // Null in the table plays a failing request; true means that invoices were already secured,
    // and false lets the question to the user come up.
    if (Data === null) f.request().fail(500, "Panne");
    else f.request().reply({ Data });
    f.host.press(button);
    expect(f.alerts()).toMatchObject([{ message: expect.stringContaining(message) }]);
    expect([f.hp.ExecutePracticeMode, f.hp.HpSmartcard?.Id]).toEqual([Kind.SubstituteWithCPS, "card-1"]);
    expect(periodsOf(f.hp)).toEqual([2]);
  });

  test("a substitute who gives up the card loses it, the number and the periods", () => {
    const f = openForm(withCard);
    f.hp.set("ExecutePracticeMode", Kind.Substitute);
    f.request().reply({ Data: false });
    f.host.press("Oui");
    expect(f.hp).toMatchObject({ ExecutePracticeMode: Kind.Substitute, HpSmartcard: null, InvoicingNumber: "" });
    // The link to the holder stays and just loses its periods, whereas the change to a titular
    // above removed the links themselves.
    expect(periodsOf(f.hp)).toEqual([0]);
  });

  test("a reply about a kind that the user has left again is dropped", () => {
    const f = openForm(withCard);
    f.hp.set("ExecutePracticeMode", Kind.Substitute);
    // This returns to the kind that the page last accepted, so the reply that is still to come
    // concerns a choice that no longer stands.
    f.hp.set("ExecutePracticeMode", Kind.SubstituteWithCPS);
    f.request().reply({ Data: false });
    expect(f.alerts()).toEqual([]);
  });

  test("a substitute who gets a card keeps the periods just entered, and can't go back", () => {
    // The last name contains markup because the message is HTML: the name has to appear there
    // encoded.
    const f = openForm({ ...storedSubstitute, LastName: "<b>" });
    f.hp.set("ExecutePracticeMode", Kind.SubstituteWithCPS);
    expect(f.alert().message).toMatch(/Pour passer Marie &lt;b&gt; de/i);
    f.host.press("Oui");
    // Three periods replace the former ones while the change is being settled, and they must
    // survive it.
    saveReplacements(f, [Object.assign(new HpExecute(), { ...linkToA, Replacements: [{}, {}, {}] })]);
    expect(periodsOf(f.hp)).toEqual([3]);
    f.hp.set("ExecutePracticeMode", Kind.Substitute);
    expect([f.hp.ExecutePracticeMode, f.alert().title]).toEqual([Kind.SubstituteWithCPS, "Modification impossible"]);
  });
});

describe("holders and replacements", () => {
  const titular = (Id: string) => ({ ...stored, Id });
  // C is inactive and the last one is a substitute, so the popup may offer A and B alone as
  // holders.
  const hps = [titular("A"), titular("B"), { ...titular("C"), IsInactive: true }, storedSubstitute];
  const listsOf = (f: Form) => last(f.popups.contexts).model as { available: Hp[]; attached: Hp[] };
  const pressOk = (f: Form) => last(f.popups.contexts).onOk?.(closeNothing);
  const linksOf = ({ hp }: Form) =>
    hp.HpExecutePhysicals?.map((link) => [link.HolderHp?.Id, link.Id, link.Replacements?.length]);

  test("a holder who stays keeps their link, and one who goes loses it", () => {
    const f = openForm(storedSubstitute, { hps });
    f.controller.onEditTitulaireAndExecute();
    const { available, attached } = listsOf(f);
    expect(available.map(({ Id }) => Id)).toEqual(["A", "B"]);
    attached.push(...available);
    pressOk(f);
    // A gets the existing link back, with its id and both periods. B is new to the record, so that
    // link has neither an id nor periods yet.
    expect(linksOf(f)).toEqual([
      ["A", "link-a", 2],
      ["B", null, undefined],
    ]);
    f.controller.onEditTitulaireAndExecute();
    listsOf(f).attached.shift();
    pressOk(f);
    expect(f.hp.HpExecutePhysicals?.map(({ HolderHpId }) => HolderHpId)).toEqual(["B"]);
  });

  test("« Ok » that is clicked on while the popup closes doesn't reach the form beneath", () => {
    const f = openForm(storedSubstitute, { hps });
    f.controller.onEditTitulaireAndExecute();
    // The handler is taken once and called twice, as a double click would do; the second call must
    // not close anything more.
    const { onOk } = last(f.popups.contexts);
    const close = vi.fn();
    onOk?.(close);
    onOk?.(close);
    expect(close).toHaveBeenCalledOnce();
  });

  test("after a failed load, the popup opens only once another has succeeded", () => {
    const f = openForm(storedSubstitute, { hps: null });
    const fail = () => {
      last(f.sentTo("Hp/GetAllHp")).fail(500, "Panne");
      f.host.press("Ok");
    };
    // The opening of the form has sent the first load by itself, and this fails it. As no list was
    // obtained, the editing command below has to send another.
    fail();
    f.controller.onEditTitulaireAndExecute();
    fail();
    expect([f.popups.contexts.length, globals.TheWaitPopupManager.isOpen()]).toEqual([1, false]);
    f.controller.onEditTitulaireAndExecute();
    f.request().reply({ Data: hps });
    pressOk(f);
    // The stack holds two contexts, the form and the popup, which pressOk leaves in place.
    expect([f.popups.contexts.length, linksOf(f)]).toEqual([2, [["A", "link-a", 2]]]);
  });

  test("a titular takes the editor's links as a holder", () => {
    // The link to A is of the sort a substitute has. For a titular the editor's links go to
    // HpExecuteHolders instead, and this one must be gone afterwards.
    const f = openForm({ ...stored, HpExecutePhysicals: [linkToA] });
    f.element("#manageReplacement").click();
    saveReplacements(f, [new HpExecute(), new HpExecute()]);
    expect([f.hp.HpExecuteHolders?.length, f.hp.HpExecutePhysicals?.length]).toEqual([2, 0]);
  });
});
