/*
 * Runs the editor of various operations through whole scenarios: adding lines until they balance,
 * opening stored lines, refusing invalid ones, and sending the result. Fixtures open the page,
 * load accounts and build stored lines, and the tests then compare the validation results and the
 * lines left in the model. Amounts are signed throughout, with credits positive and debits
 * negative.
 */
import { beforeEach, expect, test } from "vitest";
import { eAccountancyWritingMainType } from "../../../codes/accountancy/eAccountancyWritingMainType.js";
import { eAccountancyWritingType } from "../../../codes/accountancy/eAccountancyWritingType.js";
import { eAccountType } from "../../../codes/accountancy/eAccountType.js";
import { eEditableListAction } from "../../../codes/dialogs/eEditableListAction.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { openAccountancyPage, resultsOf } from "../accountancy.fixture.js";
import { EditVariousOperationViewModel } from "./EditVariousOperationViewModel.js";
import {
  account,
  amountsOf,
  identitiesIn,
  lastAfternoon,
  loaded,
  nextYear,
  postingsOf,
  sentWriting,
  storedLine,
} from "./writings.fixture.js";

const { New, Edit, Copy } = eEditableListAction;
/**
 * The last two arguments of `storedLine` are the debit and then the credit, so this pair balances
 * at 50.
 */
const [credit, debit] = [storedLine(1, "fees", 0, 50), storedLine(2, "rent", 50, 0)];
/**
 * Opens the lines in `Edit` mode on a writing that has no id of its own.
 */
const edit = (...lines: object[]) =>
  loaded(new EditVariousOperationViewModel({ AccountancyWritingLines: lines }, Edit));

beforeEach(() => {
  openAccountancyPage();
});

test("each further line balances the operation", () => {
  const given = { AccountancyWritingType: eAccountancyWritingType.Inflow };
  // The sole account has the type `Unknown`, which shows that any type is eligible and that a
  // single eligible account is filled in unasked.
  const editor = loaded(new EditVariousOperationViewModel(given, New), [account("only", eAccountType.Unknown)]);
  expect(editor.uiGetTitle()).toBe("Nouvelle opération diverse");
  expect(editor.addBreakdown(lastAfternoon)).toMatchObject({ Entitled: "", amount: null, FiscalYearAccountId: "only" });
  Object.assign(editor.breakdowns[0] ?? {}, { amount: 100, Entitled: "Régularisation" });
  // The date argument counts for the first line alone; later lines repeat the previous date, so
  // `nextYear` is ignored here and the operation remains valid.
  editor.addBreakdown(nextYear);
  Object.assign(editor.breakdowns[1] ?? {}, { amount: -30.25 });
  // The third line proposes -(100 - 30.25) = -69.75, which is posted below as a debit of 69.75.
  editor.addBreakdown(nextYear);
  // Typed amounts reach the debit and credit fields only through this call, so it must come before
  // the postings are compared.
  for (const line of editor.breakdowns) editor.setCreditAndDebitAmount(line);

  expect(resultsOf(editor)).toEqual(["valid"]);
  expect(editor.model.AccountancyWritingType).toBe(eAccountancyWritingType.VariousOperation);
  expect(postingsOf(editor.model.AccountancyWritingLines)).toEqual([
    [1, 0, 100],
    [2, 30.25, 0],
    [3, 69.75, 0],
  ]);
});

test("a stored one shows its credits as positive, and a line added to it has nothing to balance", () => {
  const editor = edit(credit, debit);
  expect(editor.addBreakdown(null).FiscalYearAccountId).toBeNull();
  const taken = editor.addBreakdownWithAccountancyWritingLine(
    debit,
    eAccountancyWritingMainType.VariousOperation,
    null,
  );
  // The model already holds the added lines without a rebuild, because the editor works on the
  // model's own array. The added line gets 0, as 50 - 50 leaves nothing to balance, and `toEqual`
  // would tell that from -0. The line taken from `debit` keeps its sign, -50, and becomes number
  // 4.
  expect([amountsOf(editor.model.AccountancyWritingLines), taken.LineNumber]).toEqual([[50, -50, 0, -50], 4]);
});

test.each([
  [[], "Lignes de ventilation requises"],
  [[credit], "Deuxième ligne de ventilation requise"],
  [
    [
      { ...credit, WritingDate: nextYear },
      { ...debit, WritingDate: null },
    ],
    "WritingDate | Date requise",
  ],
  [[credit, { ...debit, WritingDate: new Date(2020, 11, 31, 23) }], "WritingDate | Date invalide"],
  [[storedLine(1, "fees", 0, 0), storedLine(2, "rent", null, null)], "amount | Montant requis"],
  [[credit, { ...debit, DebitAmount: 49.99 }], "L'écriture n'est pas équilibrée."],
  [[storedLine(1, "fees", 0, 0.1), storedLine(2, "fees", 0, 0.2), storedLine(3, "unlisted", 0.3, 0)], /^valid$/],
])("validation (%#)", (lines, result) => {
  expect(resultsOf(edit(...lines)).join()).toMatch(result);
});

test("an operation that is opened without an identity leaves its original the lines", () => {
  // The lines carry ids that belong to the original writing; none of them may remain in what is
  // sent, or the new writing would lay claim to the original's lines.
  const lines = [credit, debit].map((line, index) => ({ ...line, Id: `L${index}`, AccountancyWritingId: "W" }));
  const editor = edit(...lines);
  expect(resultsOf(editor)).toEqual(["valid"]);
  expect(identitiesIn(sentWriting(editor))).toEqual([]);
});

test("a guide may be empty, and nothing may be copied", () => {
  // With no lines at all, an ordinary operation would be refused; a guide passes because it has no
  // checks.
  expect(resultsOf(new EditVariousOperationViewModel(null, New, true))).toEqual(["valid"]);
  expect(() => new EditVariousOperationViewModel(null, Copy)).toThrow(InvalidEnumException);
});
