/*
 * Drives the view models of the treasury pages directly: the bank statement editor, the list of
 * cheques to deposit and the transfer of writings. Each test gets a freshly opened page, which
 * holds the alert boxes and the elements that the view models touch. The statement tests change
 * the model, have the figures recalculated and then read the labels, the lock button and the
 * numbers on the writings. The transfer tests pass in a proxy of their own, whose answer callback
 * decides between success and refusal.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { eAccountType } from "../../../codes/accountancy/eAccountType.js";
import { eTransferStatus } from "../../../codes/accountancy/payments/eTransferStatus.js";
import { eEditableListAction } from "../../../codes/dialogs/eEditableListAction.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { type AccountancyPage, openAccountancyPage } from "../accountancy.fixture.js";
import { AddChecksViewModel } from "./AddChecksViewModel.js";
import { EditBankAccountStatementViewModel } from "./EditBankAccountStatementViewModel.js";
import { EditTransferInfoViewModel, type TransferProxy } from "./EditTransferInfoViewModel.js";

let page: AccountancyPage;
beforeEach(() => {
  page = openAccountancyPage();
});

describe("a bank statement", () => {
  // A negative balance raises the statement: from 1000, a pointed writing of -250 leads to 1250.
  const writing = (StatementIndex: number | null, BalanceAmount: number) => ({ StatementIndex, BalanceAmount });
  // Only the first writing is needed to reach the end balance, since 1000 + 250 = 1250. The second
  // belongs to statement 2 and must stay out of the sum.
  const statement = {
    StatementIndex: 3,
    BalanceBeginAmount: 1000,
    BalanceEndAmount: 1250,
    StatementWritings: [writing(null, -250), writing(2, -40)],
  };
  // The spread is shallow, so a change that holds StatementWritings replaces the whole list.
  const edit = (change: object = {}, mode = eEditableListAction.Edit) =>
    new EditBankAccountStatementViewModel({ ...statement, ...change }, mode);
  // The last entry is undefined, not false, when the mode has no lock button.
  const figuresOf = (editor: EditBankAccountStatementViewModel) => [
    editor.uiPointedAmountLabel,
    editor.uiRemainderToPointLabel,
    editor.SaveWithLockButton?.enabled,
  ];

  test("it can be locked while the pointed writings lead to its end balance", () => {
    const editor = edit();
    // Until the first recalculation the labels are unset, and the button is enabled without regard
    // to the figures.
    expect(figuresOf(editor)).toEqual([undefined, undefined, true]);
    editor.UpdateVMOnPointedWriting();
    expect(figuresOf(editor)).toEqual(["Départ + pointées : <b>1 000.00 €</b>", "", false]);
    expect(editor.SaveWithLockButton?.title).toContain("Le verrouillage de l'extrait est impossible");

    // A direct assignment to a line doesn't refresh the figures, hence the explicit update after
    // it. The empty object only satisfies the type check on the index.
    Object.assign(editor.model.StatementWritings[0] ?? {}, { StatementIndex: 3 });
    editor.UpdateVMOnPointedWriting();
    expect(figuresOf(editor)).toEqual([
      "Départ + pointées : <b>1 250.00 €</b>",
      "Reste à pointer : <b>0.00 €</b>",
      true,
    ]);
    expect(editor.SaveWithLockButton?.title).toBe("");

    // A balance that is set through setModel refreshes the figures by itself: 900 + 250 = 1150,
    // which leaves 100 of 1250.
    editor.setModel("BalanceBeginAmount", 900);
    expect(figuresOf(editor)).toEqual([
      "Départ + pointées : <b>1 150.00 €</b>",
      "Reste à pointer : <b>100.00 €</b>",
      false,
    ]);
    editor.setModel("BalanceEndAmount", 1150);
    expect(editor.SaveWithLockButton?.enabled).toBe(true);
  });

  // Each case excludes a tempting shortcut. Without a number, the writing that has none must not
  // count as pointed, although 1000 + 250 would match. A missing end balance isn't zero, although
  // 1000 - 1000 would be. A missing start does count as zero, and 0.1 + 0.2 must equal 0.3 despite
  // floating point.
  test.each([
    ["without a number it has no pointed writing", { StatementIndex: null }, false],
    ["without an end balance", { BalanceEndAmount: null, StatementWritings: [writing(3, 1000)] }, false],
    [
      "with sums that aren't exact",
      { BalanceBeginAmount: null, BalanceEndAmount: 0.3, StatementWritings: [writing(3, -0.1), writing(3, -0.2)] },
      true,
    ],
  ])("%s", (_case, change, canLock) => {
    expect(edit(change).canLockStatement()).toBe(canLock);
  });

  // Only writings under the former number move. With no former number nothing moves, not even the
  // writing whose own number is null.
  test.each([
    [3, [4, 2, null]],
    [null, [3, 2, null]],
  ])("a renumbering from %s", (oldIndex, indexes) => {
    const editor = edit({ StatementWritings: [writing(3, 1), writing(2, 1), writing(null, 1)] });
    editor.OldStatementindex = oldIndex;
    editor.setModel("StatementIndex", 4);
    expect(editor.model.StatementWritings.map((line) => line.StatementIndex)).toEqual(indexes);
  });

  // Taking number 2 also brings in the -40 of that statement: 1000 + 290 = 1290, which is 40 over
  // 1250. An emptied number leaves the writings on the last one, so that the next number can still
  // collect them, even if the page has noted the empty one as the former number.
  test.each([
    ["onto another statement's number", [2], false, [2, 2], "Reste à pointer : <b>-40.00 €</b>"],
    ["to nothing", [null], false, [3, 2], ""],
    ["through an empty number", [null, 4], false, [4, 2], "Reste à pointer : <b>0.00 €</b>"],
    ["twice, in a page that follows it", [4, null, 5], true, [5, 2], "Reste à pointer : <b>0.00 €</b>"],
  ])("the figures follow a renumbering %s", (_case, numbers, pageFollows, indexes, remainder) => {
    const editor = edit({ StatementWritings: [writing(3, -250), writing(2, -40)] });
    editor.OldStatementindex = 3;
    editor.UpdateVMOnPointedWriting();
    for (const number of numbers) {
      editor.setModel("StatementIndex", number);
      if (pageFollows) editor.OldStatementindex = number;
    }
    expect(editor.model.StatementWritings.map((line) => line.StatementIndex)).toEqual(indexes);
    // Locking is expected exactly when nothing remains. The bracket in the search text matters,
    // because "0.00" alone also occurs in "-40.00".
    expect(figuresOf(editor).slice(1)).toEqual([remainder, remainder.includes(">0.00")]);
  });

  // Only the first writing belongs to the edited statement. While the number passes over 4 and 5,
  // the writings already there must not be swept along: after 4, 5 and 6 the first is on 6 and the
  // others still on 4, 5 and 4.
  test.each([
    ["one taken number after the other", [4, 5, 6], [6, 4, 5, 4]],
    ["a taken number, nothing and a free one", [4, null, 6], [6, 4, 5, 4]],
    ["a taken number and back", [4, 3, 5, 3], [3, 4, 5, 4]],
  ])("the writings of other statements stay there through %s", (_case, numbers, indexes) => {
    // A page notes the former number at each change, or only when it opens the statement.
    const outcomes = [true, false].map((notesEachNumber) => {
      const editor = edit({ StatementWritings: [writing(3, -250), writing(4, -40), writing(5, -1), writing(4, -2)] });
      editor.OldStatementindex = 3;
      for (const number of numbers) {
        editor.setModel("StatementIndex", number);
        if (notesEachNumber) editor.OldStatementindex = number;
      }
      return editor.model.StatementWritings.map((line) => line.StatementIndex);
    });
    expect(outcomes).toEqual([indexes, indexes]);
  });

  test.each([
    ["notes the number", 4],
    ["never noted one", null],
  ])("what is pointed under a taken number follows, in a page that %s", (_case, noted) => {
    const editor = edit({ StatementIndex: null, StatementWritings: [writing(null, 1), writing(4, 2), writing(4, 3)] });
    editor.setModel("StatementIndex", 4);
    editor.OldStatementindex = noted;
    const point = (line: number, index: number | null) => {
      Object.assign(editor.model.StatementWritings[line] ?? {}, { StatementIndex: index });
      editor.UpdateVMOnPointedWriting();
    };
    point(0, 4);
    point(1, null);
    point(1, 4);
    editor.setModel("StatementIndex", 5);
    expect(editor.model.StatementWritings.map((line) => line.StatementIndex)).toEqual([5, 5, 4]);
  });

  test("a consultation has no lock button, and its details fold", () => {
    const editor = edit({}, eEditableListAction.Consult);
    // The folded title names the account, which is set on the editor and not on the model.
    Object.assign(editor, { BankAccountUniqueNumber: "5120000", BankAccountEntitled: "Banque" });
    editor.UpdateVMOnPointedWriting();
    expect([editor.SaveWithLockButton, editor.uiGetTitle()]).toEqual([undefined, "Consultation de l'extrait n° 3"]);
    // Reads the page element, the flag and the title together, since folding has to change all
    // three.
    const details = () => [
      page.element("StatementFieldSetContent").hidden,
      editor.IsInfoNotVisible,
      editor.uiDetailsFieldSetTitle,
    ];
    editor.onFoldInfo();
    expect(details()).toEqual([true, true, "Détails de l'extrait n°3 du compte 5120000 (Banque)"]);
    editor.onUnFoldInfo();
    expect(details()).toEqual([false, false, "Masquer les détails"]);
  });
});

// Cheques without a tick count for nothing: first all of them, then only the 250.5, which leaves
// 100 + 1000.
test("the sum of the cheques to deposit follows their ticks", () => {
  const checks = new AddChecksViewModel({ items: [{ Amount: 100 }, { Amount: 250.5 }, { Amount: 1000 }] });
  expect(checks.uiGetSelectedChecksSum()).toBe("0.00 €");
  for (const item of checks.items) item.isChecked = item.Amount !== 250.5;
  expect(checks.uiGetSelectedChecksSum()).toBe("1 100.00 €");
});

describe("a transfer", () => {
  const { BankTreasury, CashTreasury, CheckTreasury } = eAccountType;
  const { Todo, ToManuallyProcecss } = eTransferStatus;

  // The proxy answers at once, and null means success. What was sent is returned as a function,
  // because with more than ten lines the request leaves only after a button has been pressed.
  function transfer(lineCount: number, failure: MessageBoxInfo | null = null) {
    const Lines = Array.from({ length: lineCount }, () => ({}));
    const transferWritings = vi.fn<TransferProxy["transferWritings"]>((_id, _type, answer) => answer(failure));
    const outcomes: boolean[] = [];
    const editor = new EditTransferInfoViewModel({ AccountId: "512", AccountType: BankTreasury, Lines });
    editor.confirmWritingsTransfer({ transferWritings }, (outcome) => outcomes.push(outcome));
    return { outcomes, sent: () => transferWritings.mock.calls.map(([id, type]) => [id, type]) };
  }

  test("ten lines go without a question", () => {
    const { outcomes, sent } = transfer(10);
    expect([outcomes, sent(), page.alerts()]).toEqual([[true], [["512", BankTreasury]], []]);
  });

  // Eleven is the first count that asks. Cancelling reports false to the caller and sends no
  // request.
  test.each([
    ["Poursuivre le transfert", true, 1],
    ["Annuler", false, 0],
  ])("eleven lines ask first: %s", (button, outcome, requests) => {
    const { outcomes, sent } = transfer(11);
    expect(page.alert().message).toContain("11 lignes</strong> vont être transférées vers <strong>l’exercice 2022");
    page.host.press(button);
    expect([outcomes, sent().length]).toEqual([[outcome], requests]);
  });

  test("a failure is shown, and the caller hears nothing", () => {
    const { outcomes } = transfer(1, new MessageBoxInfo("Exercice clos", "Refus"));
    expect([outcomes, page.alert().title]).toEqual([[], "Refus"]);
  });

  // The answers are held back so that a press can fall while a request is under way. The second
  // press is ignored, the refusal opens the way for the third, and the success closes it for the
  // fourth: two requests, one outcome.
  test("the lines go once, however often the button is pressed, unless the server refuses them", () => {
    const answers: ((failure: MessageBoxInfo | null) => void)[] = [];
    const transferWritings: TransferProxy["transferWritings"] = (_id, _type, answer) => answers.push(answer);
    const editor = new EditTransferInfoViewModel({ Lines: [{}] });
    const outcomes: boolean[] = [];
    const press = () => editor.confirmWritingsTransfer({ transferWritings }, (outcome) => outcomes.push(outcome));
    press();
    press();
    answers[0]?.(new MessageBoxInfo("Réessayez", "Refus"));
    press();
    answers[1]?.(null);
    press();
    expect([answers.length, outcomes]).toEqual([2, [true]]);
  });

  // The text depends on how the balance compares with what was carried. Equal amounts count as
  // transferred, even 0 and 0; nothing carried means not yet; two different amounts call for a
  // correction, whose wording depends on the status. Amounts appear without their sign.
  test.each([
    [0, 0, Todo, /<strong>0 € a déjà été transféré/],
    [-100, -100, Todo, /<strong>100 € a déjà été transféré/],
    [-1250.5, 0, Todo, /<strong>1250.5 €<\/strong> n'a pas encore/],
    [-300, -200, Todo, /<strong>200<\/strong> €.*<strong>300<\/strong> €.*rectifié/],
    [-300, -200, ToManuallyProcecss, /<strong>200 €.*<strong>300 €.*dépointer/],
  ])("a balance of %s with %s carried (status %s)", (Amount, AlreadyTransferedAmount, TransferStatus, text) => {
    const Balance = { Amount, AlreadyTransferedAmount, TransferStatus };
    expect(new EditTransferInfoViewModel({ Balance }).getSoldeInfoText()).toMatch(text);
  });

  // The flags stand for the balance block, then the lines block. A bank account has both, cash
  // only the balance, cheques only the lines.
  test.each([
    [BankTreasury, "Transfert du solde bancaire", true, true],
    [CashTreasury, "Transfert du solde d'espèces", true, false],
    [CheckTreasury, "Transfert du solde de chèques", false, true],
  ])("the blocks of account type %s", (AccountType, ...blocks) => {
    const editor = new EditTransferInfoViewModel({ AccountType });
    expect([editor.GetSoldeFieldSetTitle(), editor.IsSoldeInfoVisible(), editor.IsLinesInfoVisible()]).toEqual(blocks);
  });
});
