/*
 * Exercises the view models that edit a fiscal year, edit one of its accounts and close the year,
 * together with the IBAN check. Before each test a fixture page is opened; the tests put fake
 * proxies or services on it, build a view model, and read its fields, its validation results or
 * the message box it raised. Server answers come through callbacks, so a fake either calls back at
 * once or keeps the callbacks for the test to release in a chosen order. Buttons are pressed by
 * their French caption, so these texts are part of what is checked.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { eAccountType } from "../../../codes/accountancy/eAccountType.js";
import { eAccountancyTaxReturnReportType } from "../../../codes/accountancy/taxes/eAccountancyTaxReturnReportType.js";
import { eFiscalYearClosingState } from "../../../codes/accountancy/taxes/eFiscalYearClosingState.js";
import { eEditableListAction } from "../../../codes/dialogs/eEditableListAction.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { FiscalYearAccountDescription } from "../../../records/accountancy/FiscalYearAccountDescription.js";
import { type AccountancyPage, openAccountancyPage, resultsOf, stored } from "../accountancy.fixture.js";
import type { AccountRootCatalogue } from "../pageServices.js";
import { EditFiscalYearAccountViewModel } from "./EditFiscalYearAccountViewModel.js";
import { EditFiscalYearViewModel } from "./EditFiscalYearViewModel.js";
import { FiscalYearClosingViewModel } from "./FiscalYearClosingViewModel.js";
import { isValidIban } from "./isValidIban.js";

/**
 * Reassigned before each test, because the tests change its proxies, services and fiscal year in
 * place.
 */
let page: AccountancyPage;
beforeEach(() => {
  page = openAccountancyPage();
});

describe("a fiscal year", () => {
  // The position of an argument becomes its account type: "bank" gets 0, "cash" 1, "cheques" 2 and
  // "fees" 3. The list is then reversed, so code that went by position instead of type would mix
  // the accounts up. Three arguments leave type 3 out, while an empty text keeps the entry but
  // gives it no account.
  const hps = (...accountIds: string[]) => [
    {
      RevenueCreationHpId: "H1",
      FiscalYearRevenueCreationHpDefaultAccounts: accountIds
        .map((HpDefaultAccountId, HpDefaultAccountType) => ({ HpDefaultAccountId, HpDefaultAccountType }))
        .reverse(),
    },
  ];
  // A complete year on which the tests override single properties. Its accountancy is A2, unlike
  // the A1 that a new year receives, so a mix-up of the two would show.
  const year2021 = {
    ...stored,
    AccountancyId: "A2",
    BeginDate: new Date(2021, 0, 1),
    EndDate: new Date(2021, 11, 31),
    FiscalYearRevenueCreationHps: hps("bank", "cash", "cheques", "fees"),
  };

  // Install this before validating a year. The answer is given inside the call, so the results are
  // ready as soon as the validation returns, and the returned mock lets a test read the arguments
  // or delay the answer.
  function serverSays(importsPayments: boolean) {
    const ask = vi.fn((_id: string | null, answer: (isSo: boolean) => void) => answer(importsPayments));
    // The proxy has to be a class because the code under test instantiates it. Its instances share
    // the one `ask`, so their calls are recorded together.
    page.proxy.FiscalYearProxy = class {
      getFiscalYearFromDate = vi.fn();
      getIsAnyHpInAutoIntegrationModeAndFirstFiscalYear = ask;
    };
    return ask;
  }

  test("a stored one has a row for each professional; a new one joins the current accountancy", () => {
    // The stored accounts are in reverse order, so the expected "bank,cash,cheques,fees" proves
    // that each one was found by its type.
    const [row] = new EditFiscalYearViewModel(year2021).fiscalYearRevenueCreationItems;
    const accounts = [row?.BankAccount, row?.CashAccount, row?.CheckAccount, row?.RevenueAccount];
    expect([row?.HpId, ...accounts.map((account) => account?.HpDefaultAccountId)].join()).toBe(
      "H1,bank,cash,cheques,fees",
    );
    expect(new EditFiscalYearViewModel(null).model.AccountancyId).toBe("A1");
  });

  test("each date bounds the other's picker, and a missing one leaves the bound", () => {
    // Plain objects take the place of the date pickers, so the bounds written to them can be read
    // back.
    const editor = Object.assign(new EditFiscalYearViewModel(null), { dpBeginDate: {}, dpEndDate: {} });
    editor.initialize();
    editor.setModel("BeginDate", year2021.BeginDate);
    editor.setModel("EndDate", year2021.EndDate);
    // Emptying the begin date must not touch the other picker: its minimum stays 2 January, the
    // day after the 1 January typed earlier. The maximum is likewise the day before the end date,
    // 30 December.
    editor.setModel("BeginDate", emptyDate());
    expect([editor.dpEndDate, editor.dpBeginDate]).toEqual([
      { min: new Date(2021, 0, 2) },
      { max: new Date(2021, 11, 30) },
    ]);
  });

  // The expected pair is the begin date, then the end date. An open first year lets only its begin
  // date be edited, and a closing date locks both.
  test.each([
    [null, [true, false]],
    [new Date(2022, 2, 1), [false, false]],
  ])("the dates of the first of several, closed on %s", (ClosingDate, editable) => {
    const editor = Object.assign(new EditFiscalYearViewModel({ ...year2021, ClosingDate }), {
      isFirstFiscalYear: true,
    });
    expect([editor.uIsBeginDateEditable(), editor.uIsEndDateEditable()]).toEqual(editable);
  });

  // Each change is laid over the valid year, and exactly one result is expected: with both dates
  // missing, only the begin date is reported. The end must come after the beginning, so 1 January
  // to 1 January is refused and 1 to 2 January passes. A message that belongs to no input has null
  // as its property.
  test.each([
    [{ BeginDate: emptyDate(), EndDate: null }, "BeginDate | Date de début requise"],
    [{ EndDate: null }, "EndDate | Date de fin requise"],
    [{ EndDate: new Date(2021, 0, 1) }, "EndDate | Date de fin invalide"],
    [{ FiscalYearRevenueCreationHps: [] }, "null | Compte par défaut requis"],
    [{ FiscalYearRevenueCreationHps: hps("bank", "cash", "cheques") }, "null | Compte par défaut requis"],
    [{ FiscalYearRevenueCreationHps: hps("bank", "", "cheques", "fees") }, "null | Compte par défaut requis"],
    [{ EndDate: new Date(2021, 0, 2) }, "valid"],
  ])("validation (%#)", (change, result) => {
    serverSays(false);
    expect(resultsOf(new EditFiscalYearViewModel({ ...year2021, ...change }))).toEqual([
      expect.stringContaining(result),
    ]);
  });

  test("what is changed while the server is asked is checked before it is saved", () => {
    const ask = serverSays(false);
    const answers: ((importsPayments: boolean) => void)[] = [];
    // From here the callbacks are kept instead of answered, so the year can be edited while a
    // question is pending.
    ask.mockImplementation((_id, answer) => answers.push(answer));
    const editor = new EditFiscalYearViewModel(year2021);
    const results = resultsOf(editor);
    editor.setModel("EndDate", new Date(2022, 11, 31));
    // This answer concerns the year as it was before its end moved to 2022. It gives no result,
    // and the view model asks again, which is what adds the second callback.
    answers[0]?.(false);
    expect(results).toEqual([]);
    editor.setModel("EndDate", null);
    // No date has changed the question this time, but the end date was emptied meanwhile, so the
    // answer leads to a failed check instead of a save.
    answers[1]?.(false);
    expect(results).toEqual([expect.stringContaining("Date de fin requise")]);
  });

  // Giving up yields no result at all, neither a success nor a failure.
  test.each([
    ["Poursuivre", ["valid"]],
    ["Annuler", []],
  ])("the import of earlier payments is announced: %s", (button, expected) => {
    const ask = serverSays(true);
    const results = resultsOf(new EditFiscalYearViewModel(year2021));
    // The question is asked for the year's own accountancy, not for the current one.
    expect(ask.mock.lastCall?.[0]).toBe("A2");
    expect(page.alert().message).toContain("depuis le <strong>01/01/2021</strong>");
    page.host.press(button);
    expect(results).toEqual(expected);
  });
});

describe("an account", () => {
  const roots = new Map([
    ["512", { Class: "Financiers", Category: "Banque", AccountType: eAccountType.BankTreasury }],
    ["706", { Class: "Produits", Category: "Honoraires", AccountType: eAccountType.BreakdownRevenue }],
  ]);
  const catalogue: AccountRootCatalogue = {
    // The first three characters are looked up: "5120000" finds "512", whereas "99" and a null
    // number find nothing and give null.
    getAccountRootInfo: (number) => roots.get(number?.slice(0, 3) ?? "") ?? null,
    // Repeats both arguments, so a test can see which line the editor passed along with the
    // number.
    getTaxReturnReportLineDescriptionHtmlForAccountEdition: (number, line) => `${number} on ${line}`,
    getCashFlowConsistencyReportLineDescriptionHtmlForAccountEdition: (number) => `flow of ${number}`,
  };
  const bank = { UniqueAccountNumber: "5120000", AccountEntitled: "Banque", AccountTaxReturnBoxLineOrCode: "AA" };
  const iban = "FR14 2004 1010 0505 0001 3M02 606";
  const reference = { BankAccountBIC: "ABCDFRPP", BankAccountDomiciliation: "Lyon", BankAccountIBAN: iban };

  // The service must be in place before the initialization, which asks it for the catalogue. The
  // fake answers within the call, so the editor is ready when it is returned; passing null plays a
  // catalogue that could not be loaded.
  function edit(account: object, loaded: AccountRootCatalogue | null = catalogue, onReady = () => {}) {
    page.services.AccountRootInfosManager = { startSingletonLoading: (_showsError, answer) => answer(loaded) };
    const editor = new EditFiscalYearAccountViewModel(account);
    editor.initializeAsync(onReady);
    return editor;
  }

  test("the edition starts only with the catalogue", () => {
    const onReady = vi.fn();
    edit(bank, null, onReady);
    expect(onReady).not.toHaveBeenCalled();
    edit(bank, catalogue, onReady);
    expect(onReady).toHaveBeenCalledOnce();
  });

  test("the descriptions follow the number, and the stored line holds for the stored number only", () => {
    const editor = edit(bank);
    const typed = (number: string) => {
      editor.setModel("UniqueAccountNumber", number);
      return [
        editor.model.Class,
        editor.uiAccountTaxReturnDescription,
        editor.uiAccountCashFlowConsistencyDescription,
        editor.uiIsRootNumberAccountValid,
        editor.uiGetBankInfosVisibility(),
      ];
    };
    // The line "AA" was stored for 5120000, so another number is described with null. A number
    // without a known root clears both descriptions, and typing the stored number again brings
    // "AA" back.
    expect(typed("7060000")).toEqual(["Produits", "7060000 on null", "flow of 7060000", true, false]);
    expect(typed("99")).toEqual(["Entrez un numéro de compte valide", "", "", false, false]);
    expect(typed("5120000")).toEqual(["Financiers", "5120000 on AA", "flow of 5120000", true, true]);
  });

  test("an account is saved with the line of its stored number under that number only", () => {
    const editor = edit(bank);
    const lines = ["512", "7060000", "5120000"].map((number) => {
      editor.setModel("UniqueAccountNumber", number);
      // Goes through JSON to read what serialization gives, which is what counts when the account
      // is saved.
      return JSON.parse(JSON.stringify(editor.model)).AccountTaxReturnBoxLineOrCode;
    });
    expect(lines).toEqual([null, null, "AA"]);
  });

  // The account already has writings, which locks its number when editing or consulting. A copy is
  // titled after its source and keeps its number free.
  test.each([
    [eEditableListAction.Edit, "Modification du compte n° 5120000", true],
    [eEditableListAction.Copy, "Duplication du compte n° 5121000", false],
    [eEditableListAction.Consult, "Consultation du compte", true],
  ])("an account in use, in mode %s", (editMode, title, isLocked) => {
    const editor = edit({ ...bank, HasAccountancyWritingLines: true });
    Object.assign(editor, { editMode, sourceUniqueAccountNumber: "5121000" });
    expect([editor.uiGetTitle(), editor.uiIsAccountNumberNotEditable()]).toEqual([title, isLocked]);
  });

  test("the label names the tax return where there is one", () => {
    expect(edit(bank).uiGetTaxReturnDescriptionLabel()).toBe("Solde du compte sur la 2035");
    page.fiscalYear.taxReturnReportType = eAccountancyTaxReturnReportType.None;
    expect(edit(bank).uiGetTaxReturnDescriptionLabel()).toBe("Solde du compte sur la déclaration fiscale");
  });

  // A plain text only has to occur in the result, and "valid" also occurs in "invalide", hence the
  // anchored patterns for the accepted cases. A bank account may lack the whole reference, but not
  // just its IBAN.
  test.each([
    [{ AccountEntitled: "" }, "AccountEntitled | Description requise"],
    [{ UniqueAccountNumber: "512000" }, "doit comporter 7 chiffres"],
    [{ UniqueAccountNumber: "512000A" }, "ne doit être composé que de chiffres"],
    [{ UniqueAccountNumber: "9990000" }, "Category | Numéro de compte invalide"],
    [{ ...reference, BankAccountIBAN: "" }, "Bank | Référence bancaire manquante"],
    [{ ...reference, BankAccountIBAN: "FR15" }, "BankAccountIBAN | IBAN incorrect"],
    [{ ...reference, BankAccountBIC: "ABCDFRPPX" }, "BankAccountBIC | Format du BIC incorrect"],
    [reference, /^valid$/],
    [{}, /^valid$/],
  ])("validation (%#)", (change, result) => {
    expect(resultsOf(edit({ ...bank, ...change })).join()).toMatch(result);
  });

  // Blanks and lower case are accepted, but a hyphen is not a blank and fails the pattern.
  // Changing the last digit from 6 to 7 breaks the key.
  test.each([
    [iban.toLowerCase(), true],
    ["BE68539007547034", true],
    ["MT84MALT011000012345MTLCAST001S", true],
    ["FR1420041010050500013M02607", false],
    // The key of these two is right, but not the length or the country.
    ["FR90539007547034", false],
    ["ZZ80539007547034", false],
    ["BE68-5390075470", false],
  ])("the IBAN %s", (text, isValid) => {
    expect(isValidIban(text)).toBe(isValid);
  });
});

describe("the closing", () => {
  const { Ok, TransferNotFinalized, ControlFailure } = eFiscalYearClosingState;
  const received = (values: object) => buildWithProperties(values, FiscalYearClosingViewModel);

  // The blocks are, in order, the subtitle, the unfinished transfers, the failed controls and the
  // closing writings. The writings are supplied in each state, yet only Ok shows them.
  test.each([
    [Ok, [false, false, false, true]],
    [TransferNotFinalized, [true, true, false, false]],
    [ControlFailure, [true, false, true, false]],
  ])("the blocks of state %s", (State, blocks) => {
    const closing = received({ State, ClosingAccountancyWritingLines: [{ FiscalYearAccount: { Id: "101" } }] });
    expect([
      closing.uiIsSubTitleVisible(),
      closing.uiIsTreasuryAccountTransferNotFinalizedVisible(),
      closing.uiIsBeforeClosingFailedControlsVisible(),
      closing.uiIsFiscalYearClosingWritingDivVisible(),
    ]).toEqual(blocks);
    // The nested plain object has become a real record, so its methods can be used.
    expect(closing.ClosingAccountancyWritingLines[0]?.FiscalYearAccount).toBeInstanceOf(FiscalYearAccountDescription);
  });

  // The columns are the button, the server's refusal, the resulting address, the title of the last
  // box and the number of success notices. Only a confirmed and accepted closing leaves the page.
  test.each([
    ["Non", null, "here", "Clôture de l'exercice 2021", 0],
    ["Oui", null, "/next", "Clôture de l'exercice 2021", 1],
    ["Oui", new MessageBoxInfo("Trop tôt", "Refus"), "here", "Refus", 0],
  ])("the answer %s (%#)", (button, failure, address, lastTitle, notices) => {
    const location = { href: "here" };
    // A plain object records the new address without any navigation.
    vi.stubGlobal("location", location);
    page.proxy.FiscalYearClosingProxy = class {
      closeFiscalYear = (answer: (box: MessageBoxInfo | null, next: string) => void) => answer(failure, "/next");
    };
    received({ State: Ok }).uiOnCloseFiscalYearClicked();
    page.host.press(button);
    expect([location.href, page.alert().title]).toEqual([address, lastTitle]);
    expect(page.notifier.success).toHaveBeenCalledTimes(notices);
  });

  test("a slow closing that is confirmed again is sent once, unless the server has refused it", () => {
    vi.stubGlobal("location", { href: "here" });
    const answers: ((box: MessageBoxInfo | null, next: string) => void)[] = [];
    page.proxy.FiscalYearClosingProxy = class {
      closeFiscalYear = (answer: (box: MessageBoxInfo | null, next: string) => void) => answers.push(answer);
    };
    const closing = received({ State: Ok });
    const confirm = () => {
      closing.uiOnCloseFiscalYearClicked();
      page.host.press("Oui");
    };
    confirm();
    // Sends nothing, because the first request is still unanswered. The refusal below allows a new
    // attempt, so three confirmations make two requests and one success notice.
    confirm();
    answers[0]?.(new MessageBoxInfo("Trop tôt", "Refus"), "");
    confirm();
    answers[1]?.(null, "/next");
    expect([answers.length, page.notifier.success.mock.calls.length]).toEqual([2, 1]);
  });
});
