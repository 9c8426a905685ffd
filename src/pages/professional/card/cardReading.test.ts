/*
 * Runs the reading of a smartcard through the real form: a fixture inserts a card, the button is
 * clicked, and the tests look at the record, the fields and the boxes. Most cases go through
 * `read`, which overlays a few card values on the fixture's defaults. Where a box opens, the
 * reading waits for it, so a test has to press its button before it looks at the final state. The
 * last cases test the marking of differences on its own.
 */
import { expect, test, vi } from "vitest";
import { KindType } from "../../../codes/people/patients/KindType.js";
import { eExecutePracticeMode as Kind } from "../../../codes/people/substitutes/eExecutePracticeMode.js";
import { last } from "../../../foundation/lists/elements.js";
import type { Group1 } from "../../../records/groups/cps/Group1.js";
import type { Group2 } from "../../../records/groups/cps/Group2.js";
import { aNurse } from "../../../records/people/people.fixture.js";
import type { PopupSelectPageContext } from "../../../services/popups/PopupSelectPageContext.js";
import { insertCps } from "../../../services/professionals/cps.fixture.js";
import { type HpData, openForm, stored, storedSubstitute, substituteWithCps } from "../professional.fixture.js";
import { underlineDifferences } from "./underlineDifferences.js";

/**
 * The order matters: the spy is set once the form is open, so it counts only the bindings that the
 * reading refreshes, and the card has to be in before the click. By default there is one
 * situation, with nothing changed, which spares the popup.
 */
function read(record: HpData, situations: Partial<Group2>[] = [{}], holder: Partial<Group1> = {}) {
  const f = openForm(record);
  const rebind = vi.spyOn(f.controller, "refreshBinding");
  insertCps(situations, holder);
  f.element("#EditHp_btReadCps").click();
  return { ...f, rebind };
}

const blankTitular = { ExecutePracticeMode: Kind.Titulaire, AgendaColor: "#6eb138" };
const undefinedCodes = { P13: "9", P14: "99", P15: "99", P16: "09" };

test("a card fills a new titular and locks its fields; the validation then only offers features", () => {
  const f = read(blankTitular, [{ P16: "00" }], { P06: "DUPONT", P07: "Marie" });
  // The codes expected as 0 check that zero is kept as a value and not taken for a missing code.
  expect(f.hp).toMatchObject({
    InvoicingNumber: "756123451",
    Initials: "M.DU",
    KindType: KindType.Mrs,
    RppsNumber: "10001234565",
    NationalIdentificationNumber: "10001234565",
    HpSmartcard: { HpId: f.hp.Id },
    CabinetCode: 0,
    PracticeMode: 0,
    SpecialityCode: 24,
    ConventionalCode: 1,
    ZidCode: 10,
    ZikCode: 0,
  });
  const locked = [".cps-read-only", "#rppsTxt"].map((id) => f.element(id));
  expect(locked.map(({ disabled, classes }) => disabled && classes.has("cpsRoTooltip"))).toEqual([true, true]);
  expect([f.widget("#zidCmb").isEnabled, f.hp.isExecutePracticeModeDisabled()]).toEqual([false, true]);

  // The checks run one after the other, so the replies must follow their order: a request, three
  // questions, each answered "Non", then a second request. Only after that does the outcome
  // arrive, once.
  const outcomes = f.validate();
  f.request().reply({ Data: null });
  for (let question = 0; question < 3; question++) f.host.press("Non");
  f.request().reply({ Data: [] });
  expect(f.titles()).toEqual(["SCOR non activée", "Télétransmission non activée", "Signature non numérisée"]);
  expect(outcomes).toEqual(["valid"]);
});

test("an employee's card gives a health centre its name and codes, and leaves the zones to the user", () => {
  // The situation has 99 as `P14`, yet the speciality must end up as 24: it isn't copied from the
  // card but follows from the number of a health centre.
  const situation = { ...undefinedCodes, P02: "01", P06: "750123457", P08: "CSI DU PORT", P09: "75012345" };
  const f = read(blankTitular, [situation], { P01: "02", P02: "3" });
  expect(f.hp).toMatchObject({ FirstName: "", LastName: "CSI DU PORT", Initials: "CSI", RppsNumber: "" });
  expect(f.hp).toMatchObject({ SpecialityCode: 24, ConventionalCode: 1, ZidCode: null, ZikCode: null });
  // The speciality and the conventional code are locked, while both zones stay open because the
  // card left them null.
  const combos = ["#specialityCmb", "#conventionalCodeCmb", "#zidCmb", "#zikCmb"];
  expect(combos.map((id) => f.widget(id).isEnabled)).toEqual([false, false, true, true]);
  expect(f.element("#rppsTxt").disabled).toBe(false);
});

// Each row changes the stored titular, the situation and the holder just enough for one refusal;
// an empty object keeps the defaults. In the last row the situation is a substitute's, so that
// only the identification can be at fault: 10001234565 against 10001234575 differs in the tenth
// digit, which is underlined. The "A&B" row checks that a name from the card is escaped.
test.each<[HpData, Partial<Group2>, Partial<Group1>, string, string]>([
  [{ ExecutePracticeMode: Kind.None }, {}, {}, "Type de professionel requis", "n'a pas été sélectionné"],
  [{ ExecutePracticeMode: Kind.Fictional }, {}, {}, "Type de professionel incorrect", "<strong>Fictif</strong>"],
  [{}, {}, { P01: "01" }, "Type de carte PS incorrect", "CPS</strong> » et non de type « <strong>CPF"],
  [{}, { P02: "01" }, {}, "Type de situation incorrect", "Libéral</strong> » et non « <strong>Salarié"],
  [{}, { P14: "01" }, {}, "Spécialité du PS non prise en charge", "Médecin"],
  [{ InvoicingNumber: "1" }, {}, { P06: "A&B" }, "Mise à jour impossible", "celle de A&amp;B Anne."],
  [substituteWithCps, {}, {}, "Situation incorrecte", "un remplaçant"],
  [substituteWithCps, { P02: "04" }, { P03: "10001234575" }, "Carte PS différente", "8 100012345<u>6</u>5"],
])("%j with situation %j and holder %j is refused: %s", (record, situation, holder, title, message) => {
  const f = read({ ...stored, ...record }, [situation], holder);
  f.host.press("Ok");
  // The array has to match in length too, so a second box would fail the test.
  expect(f.alerts()).toMatchObject([{ title, message: expect.stringContaining(message) }]);
  // A refusal leaves no trace: same name, no card attached, no binding refreshed.
  expect([f.hp.LastName, f.hp.HpSmartcard, f.rebind.mock.calls]).toEqual(["Dupont", null, []]);
});

test.each([
  [{ ...stored, InvoicingNumber: "756123452" }, "N° de facturation différent"],
  [{ ...substituteWithCps, NationalIdentificationNumber: "1" }, "Carte PS différente"],
])("a card that contradicts the record calls back false once that is read", (record, title) => {
  const f = openForm(record);
  const done = vi.fn();
  const { HpSmartcard: card } = aNurse();
  // The condition is there for the type. Without a card no box would open, and the expectation on
  // the titles would fail, so the test can't pass by skipping the call.
  if (card) f.controller.initHpFromSmartcard(f.hp, card, false, done);
  expect([f.titles(), done.mock.calls]).toEqual([[title], []]);
  f.host.press("Ok");
  expect(done.mock.calls).toEqual([[false]]);
});

test.each([
  ["Remplacer le n° d'identification nationale", "10001234565", true],
  ["Annuler la lecture de la carte PS", "756123451", false],
])("the fields follow the answer '%s'", (button, number, isLocked) => {
  // The stored record is a titular's, so the different identification leads to a question instead
  // of a refusal.
  const f = read({ ...stored, NationalIdentificationType: 0, NationalIdentificationNumber: "756123451" });
  // While the question is open nothing may have been refreshed yet.
  expect(f.rebind).not.toHaveBeenCalled();
  f.host.press(button);
  expect([f.hp.NationalIdentificationNumber, f.element(".cps-read-only").disabled]).toEqual([number, isLocked]);
  expect(f.rebind).toHaveBeenCalledTimes(isLocked ? 1 : 0);
});

test("the record's number chooses the situation: one without a check, several by the popup", () => {
  const record = { ...stored, InvoicingNumber: "756123451" };
  const other = { P09: "75600000" };
  // The first situation has another number, so the second is taken without asking. Its speciality
  // 1 is one that the table above sees refused; here it goes through, which shows that this path
  // skips that check.
  expect(read(record, [other, { P14: "01" }]).hp.SpecialityCode).toBe(1);

  // Two of the three situations carry the record's number, so the user must choose. The popup
  // offers just these, 1 and 3, and leaves out the one between them.
  const popup = last(read(record, [{ P01: 1 }, other, { P01: 3 }]).popups.contexts) as PopupSelectPageContext;
  const offered = vi.fn();
  popup.getDataLoader().load(0, 9, offered);
  expect(offered.mock.lastCall?.[0]).toMatchObject([{ LogicalContextNumber: 1 }, { LogicalContextNumber: 3 }]);
});

test.each([
  ["Continuer", "DURAND", "10001234565"],
  ["Annuler", "Dupont", undefined],
])("a substitute without a card takes at most an identity: %s", (button, name, number) => {
  const { hp, host } = read(storedSubstitute);
  host.press(button);
  expect([hp.LastName, hp.NationalIdentificationNumber]).toEqual([name, number]);
  // Holds for both answers: even after "Continuer" neither the invoicing number nor the card
  // itself reaches the record.
  expect([hp.InvoicingNumber, hp.HpSmartcard]).toEqual([undefined, null]);
});

test("a substitute's situation changes the kind of a new record, whose reset doesn't lose the identification", () => {
  // The record is still a plain substitute when the card is checked, hence the box to continue;
  // the kind changes only afterwards.
  const { hp, host } = read({ ExecutePracticeMode: Kind.Substitute }, [{ ...undefinedCodes, P02: "04" }]);
  host.press("Continuer");
  expect([hp.ExecutePracticeMode, hp.NationalIdentificationNumber]).toEqual([Kind.SubstituteWithCPS, "10001234565"]);
});

// Characters are compared by position. Where the reference is longer, each missing one becomes an
// underlined space, so "ABC" against "ABCDE" gets two. Escaping comes after the comparison: "<"
// equals "<" and stays unmarked, though it is written as an entity.
test.each([
  ["ABCDE", "ABXDE", "AB<u>C</u>DE"],
  ["ABC", "ABCDE", "ABC<u> </u><u> </u>"],
  ["<&>", "<", "&lt;<u>&amp;</u><u>&gt;</u>"],
])("%s against %s is marked %s", (text, reference, markup) => {
  expect(underlineDifferences(text, reference)).toBe(markup);
});
