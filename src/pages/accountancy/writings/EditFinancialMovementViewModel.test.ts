/*
 * Tests the editor of movements between two treasury accounts: cheque deposits, bank transfers and
 * cash withdrawals. The model is the writing of the departure and carries that of the arrival
 * inside it, while the editor works on a main line for each side and on breakdown lines. The tests
 * build an editor from a stored movement or from nothing, change its lines and run the validation.
 * A successful validation also puts the lines back into the writings, so postings, dates and
 * identities are read only after it.
 */
import { beforeEach, expect, test } from "vitest";
import { eAccountancyWritingType } from "../../../codes/accountancy/eAccountancyWritingType.js";
import { eAccountType } from "../../../codes/accountancy/eAccountType.js";
import { ePayerType } from "../../../codes/accountancy/payments/ePayerType.js";
import { eEditableListAction } from "../../../codes/dialogs/eEditableListAction.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { openAccountancyPage, resultsOf, stored } from "../accountancy.fixture.js";
import { EditFinancialMovementViewModel } from "./EditFinancialMovementViewModel.js";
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

const { New, Edit, Consult, Copy } = eEditableListAction;
const { CheckDeposit, BankTransfer, CashWithdrawal, Undefined, Inflow } = eAccountancyWritingType;

/**
 * The amounts are debit, then credit. 500 leaves the bank as a credit and reaches the cash account
 * as a debit, and the transfer account takes the opposite entry on each side, so that it ends at
 * zero.
 */
const departureLines = [storedLine(1, "bank", 0, 500), storedLine(2, "transfers", 500, 0)];
const arrivalLines = [storedLine(1, "cash", 500, 0), storedLine(2, "transfers", 0, 500)];

/**
 * The departure's values are spread last. If they hold an InternalTransferTargetAccountancyWriting
 * of their own, it replaces the whole arrival, and the second argument has no effect.
 */
function withdrawal(departure: object = {}, arrival: object = {}, mode = Edit, isGuide = false) {
  const writing = {
    ...stored,
    Number: 12,
    AccountancyWritingType: CashWithdrawal,
    AccountancyWritingLines: departureLines,
    InternalTransferTargetAccountancyWriting: { Number: 13, AccountancyWritingLines: arrivalLines, ...arrival },
    ...departure,
  };
  return loaded(new EditFinancialMovementViewModel(writing, mode, isGuide));
}

/**
 * Leaves the amounts empty, so each test sets those it needs. The arrival is the bank account for
 * every type.
 */
function start(type: eAccountancyWritingType, from: string, accounts = chart()) {
  const editor = loaded(new EditFinancialMovementViewModel({ AccountancyWritingType: type }, New), accounts);
  Object.assign(editor.departureMainLine, {
    WritingDate: lastAfternoon,
    Entitled: "Remise",
    FiscalYearAccountId: from,
  });
  editor.arrivalMainLine.FiscalYearAccountId = "bank";
  return editor;
}

/**
 * The identity comes from the amount, 120 giving W120, so cheques within one test need different
 * amounts.
 */
const cheque = (Amount: number) => ({
  Id: `W${Amount}`,
  AccountancyWritingType: Inflow,
  Number: 7,
  Reference: "0012345",
  IsValidated: false,
  PayerName: "Durand",
  Amount,
});

beforeEach(() => {
  openAccountancyPage();
});

test("a deposit must amount to its cheques", () => {
  const editor = start(CheckDeposit, "cheques");
  // The lack of cheques is reported even though the main line has no amount yet.
  expect(resultsOf(editor)).toEqual(["amount | Chèque requis | Aucun chèque n'a été ajouté."]);
  expect(editor.addBreakdown(cheque(120))).toMatchObject({ Entitled: "Durand", CheckAccountancyWritingId: "W120" });
  editor.addBreakdown(cheque(80.5));
  // The cheques add up to 200.5, so 200 is refused.
  editor.departureMainLine.amount = 200;
  expect(resultsOf(editor)).toEqual(["amount | Montants invalides | L'écriture n'est pas équilibrée."]);

  editor.departureMainLine.amount = 200.5;
  editor.setCreditAndDebitAmount(editor.departureMainLine, true);
  expect(resultsOf(editor)).toEqual(["valid"]);
  // Each entry is the line number, the debit and the credit: 200.5 is credited to the cheque
  // account against debits of 120 and 80.5.
  expect(postingsOf(editor.model.AccountancyWritingLines)).toEqual([
    [1, 0, 200.5],
    [2, 120, 0],
    [3, 80.5, 0],
  ]);
  expect([editor.model.PayerType, editor.getArrivalWriting().PayerType]).toEqual([ePayerType.None, ePayerType.None]);
});

test("with two transfer accounts the user chooses, and the next cheque follows", () => {
  // A second account of the transfer type takes away the obvious default, so the first cheque is
  // left without an account. Once the user has chosen one, the next cheque takes it over.
  const editor = start(CheckDeposit, "cheques", [...chart(), account("other", eAccountType.InternalTransfer)]);
  editor.addBreakdown(cheque(120));
  expect(resultsOf(editor).join()).toContain("Le compte de tous les chèques doit être renseigné.");
  Object.assign(editor.breakdowns[0] ?? {}, { FiscalYearAccountId: "other" });
  expect(editor.addBreakdown(cheque(80.5)).FiscalYearAccountId).toBe("other");
});

test("a bank transfer has one line, which mirrors its main line", () => {
  const editor = start(BankTransfer, "bank");
  // The flag picks the side: the departure's 500 becomes a credit, the arrival's a debit.
  for (const [line, isDeparture] of [
    [editor.departureMainLine, true],
    [editor.arrivalMainLine, false],
  ] as const) {
    line.amount = 500;
    editor.setCreditAndDebitAmount(line, isDeparture);
  }
  // Called without a cheque, it takes the amount and the label from the departure's main line, and
  // the amount lands on the debit side.
  expect(editor.addBreakdown()).toMatchObject({ amount: 500, DebitAmount: 500, Entitled: "Remise" });
  expect(resultsOf(editor)).toEqual(["valid"]);
  expect(postingsOf(editor.getArrivalWriting().AccountancyWritingLines)).toEqual([[1, 500, 0]]);

  const second = editor.addBreakdownWithAccountancyWritingLine(editor.departureMainLine, nextYear);
  expect(second).toMatchObject({ LineNumber: 2, amount: 500, WritingDate: nextYear, FiscalYearAccountId: null });
  // The second line alone makes the transfer invalid, since it was valid just before.
  expect(resultsOf(editor).join()).toContain("Il doit y avoir une seule ligne de ventilation.");
});

/**
 * The writing's values go into the constructor; the others are assigned to the lines of the
 * finished editor.
 */
type Change = { writing?: object; from?: Partial<Line>; to?: Partial<Line>; line?: Partial<Line> };
// A string only has to occur somewhere in the result, and "invalide" contains "valid". The success
// case therefore needs an anchored expression. The row with neither label nor amount fixes the
// order: the label is reported first.
test.each<[Change, string | RegExp]>([
  [{}, /^valid$/],
  [{ from: { WritingDate: nextYear } }, "WritingDate | Date invalide"],
  [{ writing: { AccountancyWritingType: null } }, "AccountancyWritingType | Type requis"],
  [{ from: { Entitled: "", amount: null } }, "Entitled | Libellé requis"],
  [{ from: { amount: null } }, "amount | Montant requis"],
  [{ from: { amount: 0 } }, "Le montant doit être différent de 0."],
  [{ from: { FiscalYearAccountId: "" } }, "Compte de départ requis | Le compte de départ doit être renseigné."],
  [
    { from: { FiscalYearAccountId: "cash" } },
    "Le compte de départ sélectionné est incompatible avec le type sélectionné.",
  ],
  [{ to: { FiscalYearAccountId: null } }, "Compte d'arrivée requis"],
  [{ to: { FiscalYearAccountId: "bank" } }, "Compte d'arrivée invalide"],
  [{ to: { FiscalYearAccountId: "unlisted" } }, "Compte d'arrivée invalide"],
  [{ line: { FiscalYearAccountId: null } }, "Le compte de la ligne de ventilation doit être renseigné."],
  [{ line: { FiscalYearAccountId: "fees" } }, "Le compte de la ligne de ventilation doit être compatible"],
])("validation of a withdrawal with %j", ({ writing, from, to, line }, result) => {
  const editor = withdrawal(writing);
  // Assigning undefined changes nothing, so a part that a case leaves out keeps its stored values.
  Object.assign(editor.departureMainLine, from);
  Object.assign(editor.arrivalMainLine, to);
  Object.assign(editor.breakdowns[0] ?? {}, line);
  expect(resultsOf(editor).join()).toMatch(result);
});

test("a stored movement shows the departure's amounts and both numbers", () => {
  const editor = withdrawal({}, {}, Copy);
  expect(editor.uiGetTitle()).toBe("Duplication du mouvement financier n° 12/13");
  // The arrival's breakdown stays without an amount, because the departure's lines already show
  // the 500.
  expect(amountsOf([editor.departureMainLine, ...editor.breakdowns, ...editor.arrivalBreakdowns])).toEqual([
    500,
    500,
    null,
  ]);
  expect(editor.uiIsDepartureMainLineReconciliationIconVisible()).toBe(true);
  expect(editor.uiIsArrivalMainLineReconciliationIconVisible()).toBe(false);
  // Without the arrival's number the title drops the departure's 12 as well.
  expect(withdrawal({}, { Number: null }).uiGetTitle()).toBe("Modification du mouvement financier");
  // The arrival needs a main line, so an empty list fails as soon as the editor is built.
  expect(() => withdrawal({}, { AccountancyWritingLines: [] })).toThrow(InvalidOperationException);
});

// The sides aren't symmetrical. A reconciled departure locks the amount and its own account but
// leaves the arrival's account open, whereas a reconciled arrival locks all three.
test.each([
  [true, false, false, "l'écriture du compte de départ a été rapprochée"],
  [false, true, true, "l'écriture du compte d'arrivée a été rapprochée"],
  [true, true, true, "les écritures du compte de départ et d'arrivée ont été rapprochées"],
])("reconciled at the departure: %s, at the arrival: %s", (departure, arrival, isArrivalLocked, reason) => {
  const editor = withdrawal({ IsReconciled: departure }, { IsReconciled: arrival });
  expect([editor.uiIsNtbAmountDisabled(), editor.uiIsCbDepartureFiscalYearAccountDisabled()]).toEqual([true, true]);
  expect(editor.uiIsCbArrivalFiscalYearAccountDisabled()).toBe(isArrivalLocked);
  expect(editor.uiGetDisablingReason()).toBe(`Modification impossible : ${reason}`);
  expect(editor.uiGetCheckDeletionImpossibleReason()).toBe(`Le chèque ne peut pas être supprimé car ${reason}.`);
});

test("a movement that isn't reconciled locks only its type", () => {
  const editor = withdrawal();
  expect([editor.uiIsDdlTypeDisabled(), editor.uiIsCbDepartureFiscalYearAccountDisabled()]).toEqual([true, false]);
  // The reason may be asked for only when a side is reconciled; otherwise the call throws.
  expect(() => editor.uiGetDisablingReason()).toThrow(InvalidOperationException);
});

test("a movement that is made from a guide is new on both sides, and each side has one date", () => {
  const editor = withdrawal(storedGuide("bank", "transfers", "cash"));
  const [departed, arrived] = [new Date(2021, 10, 2), new Date(2021, 10, 3)];
  // A guide has no amounts, so they must be filled in before the movement can pass.
  Object.assign(editor.departureMainLine, { amount: 500, WritingDate: departed });
  Object.assign(editor.breakdowns[0] ?? {}, { amount: 500 });
  editor.arrivalMainLine.WritingDate = arrived;
  expect(resultsOf(editor)).toEqual(["valid"]);
  expect(identitiesIn(sentWriting(editor))).toEqual([]);
  const lines = [editor.model, editor.getArrivalWriting()].flatMap((side) => side.AccountancyWritingLines);
  // Only the main lines were given a date, and each breakdown line has taken that of its own side.
  expect(lines.map((line) => line.WritingDate)).toEqual([departed, departed, arrived, arrived]);
});

test("a copied movement leaves its original both sides with their lines", () => {
  const original = storedGuide("bank", "transfers", "cash");
  // The arrival is marked as reconciled to show that the lock isn't copied: the amount stays open
  // in the duplicate.
  const arrival = { ...original.InternalTransferTargetAccountancyWriting, Number: 13, IsReconciled: true };
  const editor = withdrawal({ ...copyOf(original), InternalTransferTargetAccountancyWriting: arrival }, {}, Copy);
  expect([editor.uiGetTitle(), editor.uiIsNtbAmountDisabled()]).toEqual([
    "Duplication du mouvement financier n° 12/13",
    false,
  ]);
  for (const line of [editor.departureMainLine, ...editor.breakdowns]) {
    Object.assign(line, { amount: 500, WritingDate: lastAfternoon });
  }
  expect(resultsOf(editor)).toEqual(["valid"]);
  const sent = sentWriting(editor);
  // The title still names 12/13, which are the original's numbers, while the arrival that is sent
  // has no number and no stored identity.
  expect([identitiesIn(sent), sent.InternalTransferTargetAccountancyWriting.Number]).toEqual([[], null]);
});

test("a copied deposit deposits other cheques", () => {
  const line = (number: number, cheque: string) => ({
    ...storedLine(number, "transfers", 100, 0),
    CheckAccountancyWritingId: cheque,
  });
  // The identity is already empty, yet the lines still point to cheques W1 and W2. The copy must
  // drop these, as the original has deposited them.
  const editor = withdrawal(
    {
      Id: null,
      AccountancyWritingType: CheckDeposit,
      AccountancyWritingLines: [storedLine(1, "cheques", 0, 200), line(2, "W1"), line(3, "W2")],
    },
    { AccountancyWritingLines: [storedLine(1, "bank", 200, 0), storedLine(2, "transfers", 0, 200)] },
    Copy,
  );
  // With its cheques gone the deposit falls from 200 to 0 and is incomplete until another one is
  // added.
  expect([editor.departureMainLine.amount, resultsOf(editor)]).toEqual([
    0,
    ["amount | Chèque requis | Aucun chèque n'a été ajouté."],
  ]);
  editor.addBreakdown(cheque(120));
  editor.departureMainLine.amount = 120;
  expect(resultsOf(editor)).toEqual(["valid"]);
  // The link to the new cheque is the only identity left in what is sent.
  expect(identitiesIn(sentWriting(editor))).toEqual(["CheckAccountancyWritingId W120"]);
});

test("a guide needs no type and holds no cheques", () => {
  const untyped = new EditFinancialMovementViewModel(null, New, true);
  expect([resultsOf(untyped), untyped.model.AccountancyWritingType]).toEqual([["valid"], Undefined]);
  // A stored deposit, opened as a guide, shows no breakdowns, while a withdrawal guide does. Its
  // type also stays open, unlike that of an ordinary stored movement.
  const deposit = withdrawal({ AccountancyWritingType: CheckDeposit }, {}, Consult, true);
  const guides = [untyped, deposit, withdrawal({}, {}, Consult, true)];
  expect(guides.map((guide) => guide.uiIsBreakdownsFieldsetVisible())).toEqual([false, false, true]);
  expect([deposit.uiIsAddBreakdownButtonVisible(), deposit.uiIsDdlTypeDisabled()]).toEqual([false, false]);
});
