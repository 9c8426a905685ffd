/*
 * Exercises the revenue and expense editors from the opening of a writing to what is sent to be
 * stored: amounts and their debit or credit side, validation, guides, copies, locks and the load
 * of accounts. Most tests build an editor on a variation of one stored revenue, change its lines
 * as a user would, then compare the validation results or the sent writing. `resultsOf` yields
 * "valid" or a text made of property, title and message. A successful validation also puts the
 * editor's lines into its model, so tests that look at the model's lines validate first.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { eAccountancyWritingMainType } from "../../../codes/accountancy/eAccountancyWritingMainType.js";
import { eAccountancyWritingType } from "../../../codes/accountancy/eAccountancyWritingType.js";
import { eAccountType } from "../../../codes/accountancy/eAccountType.js";
import { ePayerType } from "../../../codes/accountancy/payments/ePayerType.js";
import { ePaymentMode } from "../../../codes/accountancy/payments/ePaymentMode.js";
import { eEditableListAction } from "../../../codes/dialogs/eEditableListAction.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { AccountancyWriting } from "../../../records/accountancy/AccountancyWriting.js";
import type { FiscalYearAccountDescription } from "../../../records/accountancy/FiscalYearAccountDescription.js";
import { type AccountancyPage, openAccountancyPage, resultsOf, stored } from "../accountancy.fixture.js";
import { EditExpenseViewModel } from "./EditExpenseViewModel.js";
import { EditRevenueViewModel } from "./EditRevenueViewModel.js";
import type { Line } from "./writingLines.js";
import {
  account,
  amountsOf,
  chart,
  copyOf,
  identitiesIn,
  lastAfternoon,
  loaded,
  nextYear,
  postingsOf,
  sentWriting,
  storedGuide,
  storedLine,
} from "./writings.fixture.js";

const { New, Edit, Consult, Copy, Delete } = eEditableListAction;

/**
 * A balanced cheque revenue: 100 in debit on the main line, 100 in credit on the breakdown line.
 * The tests share this object and nothing resets it, so they depend on the editor working on its
 * own copies of the lines.
 */
const revenue = {
  ...stored,
  Number: 12,
  PaymentMode: ePaymentMode.Check,
  PayerType: ePayerType.None,
  AccountancyWritingLines: [storedLine(1, "cheques", 100, 0), storedLine(2, "fees", 0, 100)],
};
/**
 * `change` replaces whole properties of the revenue: giving `AccountancyWritingLines` drops both
 * default lines instead of merging with them.
 */
const editRevenue = (change: object = {}, mode = Edit, isGuide = false) =>
  loaded(new EditRevenueViewModel({ ...revenue, ...change }, mode, isGuide));

let page: AccountancyPage;
// A new page for each test keeps a proxy replaced by one test, as the load tests do, from reaching
// the next.
beforeEach(() => {
  page = openAccountancyPage();
});

test("a revenue of the fiscal year's last afternoon is entered, spread, stored and reopened", () => {
  const given = new AccountancyWriting();
  const editor = loaded(new EditRevenueViewModel(given, New));
  Object.assign(editor.model, { PaymentMode: ePaymentMode.Check, PayerType: ePayerType.None });
  Object.assign(editor.mainLine, {
    amount: 100,
    WritingDate: lastAfternoon,
    FiscalYearAccountId: "cheques",
    Entitled: "Soins",
  });

  // The first breakdown line takes the whole 100. It gets no account here, as the payer type None
  // suggests none.
  expect(editor.addBreakdown()).toMatchObject({ amount: 100, FiscalYearAccountId: null, Entitled: "" });
  // The label looks like a date on purpose: at the end of the test it must come back from storage
  // as text, not as a `Date`.
  Object.assign(editor.breakdowns[0] ?? {}, { amount: 60, FiscalYearAccountId: "fees", Entitled: "2021-12-31" });
  // With 60 spread out of 100 the sum carries a warning icon, which disappears once the second
  // line brings it to 100.
  expect(editor.uiGetBreakdownsGridSumAmountHtml()).toMatch(/^<i id="warning".*<\/i>60\.00 €$/);
  // The next line is given the rest, 100 - 60 = 40, along with the account of the line before it
  // and the main line's date.
  expect(editor.addBreakdown()).toMatchObject({ amount: 40, FiscalYearAccountId: "fees", WritingDate: lastAfternoon });
  expect(editor.uiGetBreakdownsGridSumAmountHtml()).toBe("100.00 €");
  for (const line of [editor.mainLine, ...editor.breakdowns]) editor.setCreditAndDebitAmount(line);

  expect(resultsOf(editor)).toEqual(["valid"]);
  expect(editor.model.AccountancyWritingType).toBe(eAccountancyWritingType.Inflow);
  // Each triple is line number, debit, credit. A revenue's main line is debited with 100 and its
  // breakdown credited with 60 and 40, so both sides add up to 100.
  expect(postingsOf(editor.model.AccountancyWritingLines)).toEqual([
    [1, 100, 0],
    [2, 0, 60],
    [3, 0, 40],
  ]);
  // The writing handed to the editor must stay as it was, though the editor's model has been
  // filled in.
  expect(given).toEqual(new AccountancyWriting());

  const sent = sentWriting(editor);
  // `amount` serves the form alone. What is stored is the debit and the credit, from which the
  // reopened editor works out 100, 60 and 40 again.
  expect(JSON.stringify(sent)).not.toContain('"amount"');
  const saved = buildWithProperties({ ...sent, ...stored, Number: 12 }, AccountancyWriting);
  const reopened = new EditRevenueViewModel(saved, Edit);
  expect(reopened.uiGetTitle()).toBe("Modification de la recette n° 12");
  expect(amountsOf([reopened.mainLine, ...reopened.breakdowns])).toEqual([100, 60, 40]);
  expect(reopened.breakdowns[1]?.Entitled).toBe("2021-12-31");
  // Reopening computes the amounts on the editor's lines and leaves those of the saved writing
  // without one.
  expect(amountsOf(saved.AccountancyWritingLines)).toEqual([null, null, null]);
});

test.each([
  [
    EditRevenueViewModel,
    -20,
    [
      [1, 0, 20],
      [2, 20, 0],
    ],
  ],
  [
    EditExpenseViewModel,
    20,
    [
      [1, 0, 20],
      [2, 20, 0],
    ],
  ],
  [
    EditExpenseViewModel,
    -20,
    [
      [1, 20, 0],
      [2, 0, 20],
    ],
  ],
  [
    EditRevenueViewModel,
    0,
    [
      [1, 0, 0],
      [2, 0, 0],
    ],
  ],
])("signed amounts go to their side and come back (%#)", (Editor, amount, postings) => {
  // The sign picks the side, and the two editors are mirror images: a revenue of -20 and an
  // expense of 20 both credit the main line and debit the breakdown. Zero leaves both sides at 0.
  const editor = new Editor(null, New);
  editor.mainLine.amount = amount;
  // The main amount has to be set before this call, because the new line takes what is left to
  // spread, here the full amount.
  const lines = [editor.mainLine, editor.addBreakdown()];
  for (const line of lines) editor.setCreditAndDebitAmount(line);
  expect(postingsOf(lines)).toEqual(postings);
  // Both lines show the typed amount with its sign, although they are posted to opposite sides.
  expect(lines.map((line) => editor.getDisplayedAmount(line))).toEqual([amount, amount]);
});

describe("the validation of a revenue", () => {
  // `writing` is applied before the editor opens; `main` and `line` are applied afterwards to the
  // editor's main line and first breakdown line.
  type Change = { writing?: object; main?: Partial<Line>; line?: Partial<Line> };
  // A string result has to be contained in the outcome, while /^valid$/ has to match it entirely.
  // Some rows go in pairs: the bank account is refused for a cheque received but accepted for a
  // refund of -5, and 99.99 against 100 is unbalanced whereas 0.1 + 0.2, slightly above 0.3 in
  // floating point, still balances it. An `Amc` payer given just a `PayerAmoId` is refused, as
  // that identifier doesn't name this type of payer.
  test.each<[Change, string | RegExp]>([
    [{ main: { WritingDate: null, amount: null } }, "WritingDate | Date requise"],
    [{ main: { WritingDate: nextYear } }, "pas comprise dans l'exercice"],
    [{ main: { DepositDate: new Date(2021, 11, 30) } }, "supérieure à celle de son dépôt"],
    [{ main: { DepositDate: new Date(2021, 11, 31) } }, /^valid$/],
    [{ main: { amount: null } }, "amount | Montant requis | Le montant doit"],
    [{ writing: { PaymentMode: null } }, "PaymentMode | Mode de paiement requis"],
    [{ writing: { PaymentMode: ePaymentMode.Cash }, main: { FiscalYearAccountId: "cash" } }, /^valid$/],
    [{ main: { FiscalYearAccountId: null } }, "Compte requis | Le compte doit"],
    [{ main: { FiscalYearAccountId: "bank" } }, "FiscalYearAccountId | Compte invalide"],
    [{ main: { FiscalYearAccountId: "unlisted" } }, "FiscalYearAccountId | Compte invalide"],
    [{ main: { FiscalYearAccountId: "bank", amount: -5 }, line: { amount: -5 } }, /^valid$/],
    [{ main: { Entitled: "" } }, "Entitled | Libellé requis | Le libellé doit"],
    [{ writing: { AccountancyWritingLines: [storedLine(1, "cheques", 0, 0)] } }, "Ligne de ventilation requise"],
    [{ line: { FiscalYearAccountId: " " } }, "Le compte de toutes les lignes"],
    [{ line: { Entitled: null } }, "Le libellé de toutes les lignes"],
    [{ line: { amount: null } }, "Le montant de toutes les lignes"],
    [{ line: { amount: 0 } }, "différent de 0"],
    [{ line: { amount: 99.99 } }, "amount | Montants invalides"],
    [{ main: { amount: 0.3 }, line: { amount: 0.1 + 0.2 } }, /^valid$/],
    [{ writing: { PayerType: null } }, "PayerType | Type de payeur requis"],
    [{ writing: { PayerType: ePayerType.Other, PayerPatientId: "P" } }, "PayerName | Payeur requis"],
    [{ writing: { PayerType: ePayerType.Amc, PayerAmoId: "O" } }, "PayerName | Payeur requis"],
    [{ writing: { PayerType: ePayerType.Amo, PayerName: "Caisse" } }, /^valid$/],
    [{ writing: { PayerType: ePayerType.Patient, PayerPatientId: "P" } }, /^valid$/],
    [{ writing: { PayerType: ePayerType.HadSsiad, PayerPrescriberId: "H" } }, /^valid$/],
  ])("%j", ({ writing, main, line }, result) => {
    const editor = editRevenue(writing);
    Object.assign(editor.mainLine, main);
    // The row with a single stored line has no breakdown to change, so the assignment then goes to
    // a throwaway object. An absent `main` or `line` is undefined, which `Object.assign` ignores.
    Object.assign(editor.breakdowns[0] ?? {}, line);
    expect(resultsOf(editor).join()).toMatch(result);
  });

  test("a failure leaves the writing's lines as they were", () => {
    const editor = editRevenue();
    // The 100 is already spread, so the added line gets 100 - 100 = 0 and validation refuses it.
    // The model must keep its 2 lines and not receive the third.
    editor.addBreakdown();
    expect(resultsOf(editor).join()).toContain("différent de 0");
    expect(editor.model.AccountancyWritingLines).toHaveLength(2);
  });
});

test("the breakdown lines follow a date that was refused and then corrected", () => {
  const editor = editRevenue();
  editor.mainLine.WritingDate = nextYear;
  Object.assign(editor.mainLine, { amount: 150 });
  // The main line went from 100 to 150, so the new line takes 50 and the writing balances. The
  // date is thus the one thing left to refuse.
  editor.addBreakdown();
  expect(resultsOf(editor).join()).toContain("Date invalide");
  // Months count from 0, so this is 2 November 2021. The new date must reach the 2 stored lines as
  // well as the one added while the date was wrong.
  const corrected = new Date(2021, 10, 2);
  editor.mainLine.WritingDate = corrected;
  expect(resultsOf(editor)).toEqual(["valid"]);
  expect(editor.model.AccountancyWritingLines.map((line) => line.WritingDate)).toEqual(Array(3).fill(corrected));
});

test("only a refunded expense has a payer, and its cheque waits for a deposit", () => {
  // Debiting an expense's main line with 20 means an amount of -20, money coming back. That is why
  // the payer field is open and a payer is required.
  const lines = [storedLine(1, "cheques", 20, 0), storedLine(2, "rent", 0, 20)];
  const editor = loaded(new EditExpenseViewModel({ ...revenue, AccountancyWritingLines: lines }, Edit));
  expect([editor.uiIsTbPayerNameDisabled(), editor.hasAmountSignChanged()]).toEqual([false, true]);
  expect(resultsOf(editor)).toEqual(["PayerName | Payeur requis | Le payeur doit être renseigné."]);

  // At 20 the expense is an ordinary one: the payer is no longer asked for, but the cheques
  // account doesn't fit a cheque that is paid out, and the bank account does.
  for (const line of [editor.mainLine, ...editor.breakdowns]) line.amount = 20;
  expect([editor.uiIsTbPayerNameDisabled(), editor.hasAmountSignChanged()]).toEqual([true, false]);
  expect(resultsOf(editor).join()).toContain("Compte invalide");
  editor.mainLine.FiscalYearAccountId = "bank";
  expect(resultsOf(editor)).toEqual(["valid"]);
});

// `Other` suggests no account and `Amo` the fees account. An extra cash account changes nothing,
// whereas an account of type `BreakdownRevenueExpenseOwner` takes precedence over the fees.
test.each([
  [ePayerType.Other, [], null],
  [ePayerType.Amo, [], "fees"],
  [ePayerType.Amo, [account("safe", eAccountType.CashTreasury, true)], "fees"],
  [ePayerType.Amo, [account("owner", eAccountType.BreakdownRevenueExpenseOwner, true)], "owner"],
])("the account of a first breakdown line (%#)", (PayerType, further, expected) => {
  const editor = loaded(new EditRevenueViewModel({ PayerType }, New), [...chart(), ...further]);
  // The main line holds number 1, so the first breakdown line is number 2. Its amount is null
  // because the main line has none to spread.
  expect(editor.addBreakdown()).toMatchObject({ LineNumber: 2, FiscalYearAccountId: expected, amount: null });
});

// A credit of 50 is taken over as 50 and a debit as -50. This is the sign of an expense's main
// line; its own breakdown lines have positive amounts in debit.
test.each([
  [0, 50, 50],
  [50, 0, -50],
  [0, 0, 0],
  [null, null, null],
])("a line taken over with debit %s and credit %s", (debit, credit, amount) => {
  const editor = new EditExpenseViewModel(revenue, Edit);
  const source = storedLine(9, "rent", debit, credit);
  const line = editor.addBreakdownWithAccountancyWritingLine(source, eAccountancyWritingMainType.Expense, nextYear);
  // The source's number 9 isn't kept: the revenue already has 2 lines, so this one becomes 3. It
  // is also attached to the editor's writing and takes the date passed in.
  expect(line).toMatchObject({ LineNumber: 3, amount, WritingDate: nextYear, AccountancyWritingId: stored.Id });
  expect(editor.breakdowns[1]).toMatchObject({ amount, FiscalYearAccountId: "rent" });
  // Zero and null both count as a missing amount.
  expect(editor.isAnyBreakdownWithoutAmount()).toBe(!amount);
});

describe("guides", () => {
  const guide = { GuideName: "Loyer", AccountancyWritingLines: [storedLine(1, "bank", null, null)] };

  // A guide opened with `isGuide` false serves as the template of a new writing and loses its
  // identity at once. A copy still has the original's at this point.
  test.each([
    [guide, Consult, true, "Guide Loyer", stored.Id],
    [{ Id: null }, New, true, "Nouveau guide : recette", null],
    [guide, Edit, false, "Nouvelle recette : Loyer", null],
    [{}, Copy, false, "Duplication de la recette n° 12", stored.Id],
  ])("title and identity (%#)", (change, mode, isGuide, title, id) => {
    const editor = editRevenue(change, mode, isGuide);
    expect([editor.uiGetTitle(), editor.model.Id, editor.uiIsWritingGuideButtonVisible()]).toEqual([title, id, false]);
  });

  const guideOfRevenue = storedGuide("cheques", "fees", "bank");

  /** The user opens the guide as a template or, to fill it in, as a writing. */
  const open = (isGuide: boolean) => {
    // The same stored guide is opened either way, so what differs in the results comes from
    // `isGuide`.
    const editor = editRevenue(guideOfRevenue, Edit, isGuide);
    Object.assign(editor.mainLine, { amount: 100, WritingDate: lastAfternoon });
    for (const line of editor.breakdowns) line.amount = 100;
    return editor;
  };

  test("a writing that is made from a guide is new, and its lines take its date", () => {
    const editor = open(false);
    expect(resultsOf(editor)).toEqual(["valid"]);
    const sent = sentWriting(editor);
    // The sent writing holds its dates in serialised form, so the expected date goes through JSON
    // too.
    const date = JSON.parse(JSON.stringify(lastAfternoon));
    expect([identitiesIn(sent), sent.AccountancyWritingLines]).toMatchObject([
      [],
      [{ WritingDate: date }, { WritingDate: date }],
    ]);
  });

  test("a writing that was made from a guide is saved over itself at its next edit", () => {
    const editor = open(false);
    editor.mainLine.Entitled = "";
    // A refused validation must not make the editor forget that the writing comes from a guide,
    // hence the unchanged title before the second attempt.
    expect(resultsOf(editor).join()).toContain("Libellé requis");
    expect(editor.uiGetTitle()).toBe("Nouvelle recette : Loyer");
    editor.mainLine.Entitled = "Loyer de mai";
    expect(resultsOf(editor)).toEqual(["valid"]);
    // Given its stored identity, the sent writing must open as an existing one. Were it still
    // taken for a guide, the editor would treat it as new again and the edit would create a second
    // writing.
    const reopened = editRevenue({ ...sentWriting(editor), ...stored });
    expect([reopened.uiGetTitle(), reopened.model.isNew()]).toEqual(["Modification de la recette n° 12", false]);
  });

  test("a guide that is edited as such keeps its identities and its name", () => {
    const editor = open(true);
    expect(resultsOf(editor)).toEqual(["valid"]);
    const sent = sentWriting(editor);
    expect([identitiesIn(sent), sent.GuideName]).toEqual([identitiesIn(guideOfRevenue), "Loyer"]);
  });

  test("a guide has no amounts and needs none", () => {
    // A missing payer type and missing amounts, both refused for a revenue, are accepted here, and
    // the added line passes just as it was created.
    const editor = editRevenue({ ...guide, PayerType: null }, Edit, true);
    editor.addBreakdown();
    expect(resultsOf(editor)).toEqual(["valid"]);
    expect(amountsOf(editor.model.AccountancyWritingLines)).toEqual([null, null]);
  });
});

describe("a copy", () => {
  const original = storedGuide("cheques", "fees", "bank");
  // On an existing revenue these states lock fields; the copies below must open unlocked in spite
  // of them.
  const states = { IsValidated: true, IsDeposited: true, IsReconciled: true };

  test("a copied revenue takes nothing of its original's lines, deposit and insurer's return along", () => {
    const past = { SvRspId: "RSP", DepositDate: new Date(2021, 1, 1) };
    const lines = original.AccountancyWritingLines.map((line) => ({ ...line, ...past }));
    const editor = editRevenue({ ...copyOf(original), ...states, AccountancyWritingLines: lines }, Copy);
    expect([editor.uiGetTitle(), editor.uiIsNtbAmountDisabled(), editor.uiIsVoucherDisabled()]).toEqual([
      "Duplication de la recette n° 12",
      false,
      false,
    ]);
    // 100 on the main line and 100 on the breakdown balance the copy, so validation can succeed
    // before the sent data is examined.
    for (const line of [editor.mainLine, ...editor.breakdowns]) line.amount = 100;
    editor.mainLine.WritingDate = lastAfternoon;
    expect(resultsOf(editor)).toEqual(["valid"]);
    const sent = sentWriting(editor);
    const cleared = { SvRspId: null, DepositDate: null };
    // `toMatchObject` ignores extra properties but compares array lengths, so the empty array
    // proves that no identity is left and the two cleared lines are the full breakdown of the sent
    // writing.
    expect([identitiesIn(sent), sent]).toMatchObject([
      [],
      {
        Number: null,
        IsValidated: false,
        IsDeposited: false,
        IsReconciled: false,
        AccountancyWritingLines: [cleared, cleared],
      },
    ]);
  });

  test("a revenue that is opened with its identity, which its page clears later, is a copy all the same", () => {
    const lines = original.AccountancyWritingLines.map((line) => ({ ...line, SvRspId: "RSP" }));
    // Without a guide name, the Copy mode is what tells the editor that this is a copy, since the
    // identity is still there.
    const editor = editRevenue({ ...original, ...states, GuideName: null, AccountancyWritingLines: lines }, Copy);
    expect([editor.model.Id, editor.uiIsNtbAmountDisabled(), editor.uiIsVoucherDisabled()]).toEqual([
      original.Id,
      false,
      false,
    ]);
    editor.addBreakdown();
    for (const line of [editor.mainLine, ...editor.breakdowns]) line.amount = 100;
    // This must follow the loop, which also set the main line to 100: it needs 200 to balance the
    // two breakdown lines of 100.
    Object.assign(editor.mainLine, { amount: 200, WritingDate: lastAfternoon });
    expect(resultsOf(editor)).toEqual(["valid"]);
    // Does what the page does after validation. The lines' identities must be gone as well,
    // although the writing still had its own while it was being validated.
    Object.assign(editor.model, { Id: null, TimeStampDatas: null });
    expect(identitiesIn(sentWriting(editor))).toEqual([]);
  });

  // A copy loses the number 12 even if it is opened in Edit mode, whereas a new writing or one
  // filled in by the page keeps it.
  test.each([
    ["new", {}, New, 12],
    ["filled by the page", { ...stored, Id: null }, Edit, 12],
    ["filled from a guide", original, Edit, 12],
    ["copied", copyOf(original), Copy, null],
    ["copied without its mode", copyOf(original), Edit, null],
  ])("the number of a writing that is %s", (_case, change, mode, number) => {
    expect(sentWriting(editRevenue(change, mode)).Number).toBe(number);
  });
});

test("a deposited or reconciled writing says why it is locked", () => {
  const both = editRevenue({ IsDeposited: true, IsReconciled: true });
  expect(both.uiGetDisablingReason()).toBe("Modification impossible : la recette a été déposée et rapprochée");
  const reconciled = editRevenue({ IsReconciled: true });
  expect(reconciled.uiGetDisablingReason()).toBe("Modification impossible : la recette a été rapprochée");
  // The account box is locked by reconciliation, and also as long as no payment mode tells which
  // kind of account fits. With cash chosen and nothing reconciled it is open.
  const editors = [reconciled, editRevenue({ PaymentMode: null }), editRevenue({ PaymentMode: ePaymentMode.Cash })];
  expect(editors.map((editor) => editor.uiIsCbFiscalYearAccountDisabled())).toEqual([true, true, false]);
  // Nothing locks this revenue, so asking for a reason is a misuse and throws instead of returning
  // an empty text.
  expect(() => editRevenue().uiGetDisablingReason()).toThrow(InvalidOperationException);
});

test("what can't be edited is refused", () => {
  expect(() => editRevenue({}, Delete)).toThrow(InvalidEnumException);
  // A stored writing needs at least its main line to be opened.
  expect(() => editRevenue({ AccountancyWritingLines: [] })).toThrow(InvalidOperationException);
  expect(() => editRevenue().getTreasuryAccountType(ePaymentMode.Tip, true)).toThrow(InvalidEnumException);
});

describe("the load of the accounts", () => {
  function load(failure: MessageBoxInfo | null) {
    const reversals: boolean[] = [];
    // The fake proxy answers at once, so `load` has finished its work when the helper returns. It
    // must be installed before the editor loads.
    page.proxy.FiscalYearAccountProxy = class {
      getComboBoxDataSource(
        answer: (box: typeof failure, items: FiscalYearAccountDescription[]) => void,
        reverse: boolean,
      ) {
        reversals.push(reverse);
        // The accounts are handed over even with a failure, which lets the failure test show that
        // the editor doesn't use them.
        answer(failure, chart());
      }
    };
    const [editor, done] = [new EditRevenueViewModel(revenue, Edit), vi.fn()];
    editor.load(done, true);
    return { editor, done, reversals };
  }

  test("every account is then offered", () => {
    const { editor, done, reversals } = load(null);
    // `done` is called once, and the `true` given to `load` reaches the proxy as its `reverse`
    // argument.
    expect([done.mock.calls.length, reversals, resultsOf(editor)]).toEqual([1, [true], ["valid"]]);
    expect(editor.getBreakdownFiscalYearAccountDataSource()).toEqual(chart());
  });

  test("after a failure the popup goes on without accounts", () => {
    const { editor, done } = load(new MessageBoxInfo("Panne", "Erreur"));
    // The popup waits for the user to close the alert: `done` is called after the button is
    // pressed, not when the failure arrives.
    expect(done).not.toHaveBeenCalled();
    page.host.press(page.alert().buttonsText[0] ?? "");
    expect(done).toHaveBeenCalledOnce();
    // The main line's account is now unknown to the editor, so validation refuses it although the
    // revenue itself is sound.
    expect(resultsOf(editor).join()).toContain("Compte invalide");
  });
});
