/*
 * Edits a fiscal year's dates and default accounts, and validates them in two stages. Local checks
 * of the dates and accounts come first; if they pass, the server is asked whether payments will be
 * imported, which the user then has to accept. The caller's callback gets a failure from the first
 * stage or a success from the second. While the user edits, each date also limits the picker of
 * the other.
 */
import { eAccountancyType } from "../../../codes/accountancy/eAccountancyType.js";
import { eHpDefaultAccountType } from "../../../codes/accountancy/eHpDefaultAccountType.js";
import { addDays } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { all } from "../../../foundation/lists/querying.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { textButton } from "../../../foundation/messages/textButton.js";
import { FiscalYear } from "../../../records/accountancy/FiscalYear.js";
import type { FiscalYearRevenueCreationHp } from "../../../records/accountancy/FiscalYearRevenueCreationHp.js";
import { FiscalYearRevenueCreationHpDefaultAccount } from "../../../records/accountancy/FiscalYearRevenueCreationHpDefaultAccount.js";
import { FiscalYearRevenueCreationItem } from "../../../records/accountancy/FiscalYearRevenueCreationItem.js";
import { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import {
  type Finding,
  firstFailure,
  questionBox,
  success,
  type ValidateCallback,
  watchEntry,
} from "../../../services/popups/inputsValidation.js";
import type { DateBounds } from "../../../services/widgets/inputs/limitDates.js";
import { currentFiscalYear, pageProxy } from "../pageServices.js";
import { refuseIf } from "../refuseIf.js";
import { WithTitleEditionViewModel } from "../WithTitleEditionViewModel.js";

const { BEGIN_DATE, END_DATE } = FiscalYear.properties;

/** Edits the dates of a fiscal year, and the accounts into which each professional's payments go. */
export class EditFiscalYearViewModel extends WithTitleEditionViewModel<FiscalYear> {
  /** The page brings the rows of a new fiscal year. */
  fiscalYearRevenueCreationItems: FiscalYearRevenueCreationItem[] = [];

  // The page sets these, and then calls `initialize`.
  isFirstFiscalYear = false;
  /**
   * Together with `isFirstFiscalYear`, decides which date can be edited. A year that is both first
   * and last can have both moved.
   */
  isLastFiscalYear = false;
  /**
   * The limits of the two date pickers. They may be absent, so `onPropertyChanged` tests them
   * before writing.
   */
  dpBeginDate?: DateBounds;
  dpEndDate?: DateBounds;

  constructor(fiscalYear: object | null) {
    super(fiscalYear, FiscalYear);
    // A new year has no accountancy yet and takes the one of the current fiscal year. The rows
    // must be filled after `super`, because the field's initial empty list is assigned as soon as
    // `super` returns.
    if (this.model.isNew()) this.model.AccountancyId = currentFiscalYear().accountancyId;
    else this.fiscalYearRevenueCreationItems = this.model.FiscalYearRevenueCreationHps.map(toItem);
  }

  /**
   * Keeps the end at least one day after the beginning. A beginning of 1 January 2024 sets the
   * earliest end to 2 January, and an end of 31 December sets the latest beginning to 30 December.
   * An emptied date leaves the previous limit in place.
   */
  override onPropertyChanged(name: string): void {
    const { BeginDate: begin, EndDate: end } = this.model;
    if (name === BEGIN_DATE && this.dpEndDate && !Dates.isNullOrEmpty(begin)) this.dpEndDate.min = addDays(begin, 1);
    if (name === END_DATE && this.dpBeginDate && !Dates.isNullOrEmpty(end)) this.dpBeginDate.max = addDays(end, -1);
  }

  validateInputs(callback: ValidateCallback): void {
    const { BeginDate: begin, EndDate: end } = this.model;
    // The missing dates are reported ahead of the comparison, which needs both. Equal dates are
    // refused too, in line with the pickers' limits. The accounts are checked by a plain function,
    // as their failure has no single input to point to.
    const result = firstFailure(
      refuseIf(
        () => Dates.isNullOrEmpty(begin),
        BEGIN_DATE,
        "La date de début de l'exercice doit être renseignée.",
        "Date de début requise",
      ),
      refuseIf(
        () => Dates.isNullOrEmpty(end),
        END_DATE,
        "La date de fin de l'exercice doit être renseignée.",
        "Date de fin requise",
      ),
      refuseIf(
        () => Dates.compare(end, begin) <= 0,
        END_DATE,
        "La date de fin de l'exercice ne peut pas être inférieure ou égale à la date de début.",
        "Date de fin invalide",
      ),
      () => checkDefaultAccounts(this.fiscalYearRevenueCreationItems),
    );
    // The server is asked just for an entry that passed, so its answer never has to be combined
    // with a local failure.
    if (result.success) this.validateIsAnyHpInAutoIntegrationModeAndFirstFiscalYear(callback);
    else callback(result);
  }

  /** After "Annuler", or when the server fails, there is no result: the edition just stays open. */
  validateIsAnyHpInAutoIntegrationModeAndFirstFiscalYear(callback: ValidateCallback): void {
    const proxy = new (pageProxy("FiscalYearProxy"))();
    // Starts watching before the request leaves, and covers the rows as well as the year, since
    // both were checked.
    const isEdited = watchEntry({ year: this.model, rows: this.fiscalYearRevenueCreationItems });
    proxy.getIsAnyHpInAutoIntegrationModeAndFirstFiscalYear(this.model.AccountancyId, (importsPayments) => {
      // The user may have changed something while the server was answering, and then the checks
      // above no longer vouch for the entry. Validation starts over, with a new request if it
      // passes. This test must come first, or the announcement could show a beginning date that
      // was never checked.
      if (isEdited()) this.validateInputs(callback);
      else if (importsPayments) announceImport(this.model.BeginDate, () => callback(success()));
      else callback(success());
    });
  }

  isMale(): boolean {
    return true;
  }

  getEditableObjectName(): string {
    return "exercice";
  }

  /** An SCM files the 2036 instead. */
  is2035Accountancy(): boolean {
    // Any type other than SCM counts as 2035. The type is read from the current fiscal year, not
    // from the one being edited.
    return currentFiscalYear().accountancyType !== eAccountancyType.SCM;
  }

  is2035CompanyAccountancy(): boolean {
    return [eAccountancyType.SCP, eAccountancyType.SDF].includes(currentFiscalYear().accountancyType);
  }

  uiGetFirst2035Explanation(): string {
    return "S'affiche sur la première page de la déclaration 2035";
  }

  uiGetSecond2035Explanation(): string {
    return "En cochant cette case, la plus-value à court terme n'apparait pas sur la 2035";
  }

  uiGetDefaultAccountsExplanation(): string {
    return "Les comptes par défaut permettront le déversement automatique de vos encaissements <br/>saisis manuellement dans le menu Impayés et de vos retours NOEMIE.";
  }

  /** Fiscal years follow each other without a gap, so only the two outer dates can move. */
  uIsBeginDateEditable(): boolean {
    // A closing date locks the beginning, even for the first year.
    return this.isFirstFiscalYear && this.model.ClosingDate == null;
  }

  uIsEndDateEditable(): boolean {
    return this.isLastFiscalYear && this.model.ClosingDate == null;
  }
}

/**
 * Flattens a professional's list of default accounts into a grid row with one field for each kind.
 */
function toItem(hp: FiscalYearRevenueCreationHp): FiscalYearRevenueCreationItem {
  const accountOf = (type: eHpDefaultAccountType) =>
    FiscalYearRevenueCreationHpDefaultAccount.getTypeOrDefault(
      hp.FiscalYearRevenueCreationHpDefaultAccounts,
      type,
      null,
    );
  // `Id` is that of the stored row and `HpId` that of the professional, so they must not be
  // swapped. The revenue account is the one filed under `PerceivedFees`.
  return Object.assign(new FiscalYearRevenueCreationItem(), {
    Id: hp.Id,
    HpFullName: hp.HpFullName,
    HpId: hp.RevenueCreationHpId,
    BankAccount: accountOf(eHpDefaultAccountType.Bank),
    CashAccount: accountOf(eHpDefaultAccountType.Cash),
    CheckAccount: accountOf(eHpDefaultAccountType.Check),
    RevenueAccount: accountOf(eHpDefaultAccountType.PerceivedFees),
  });
}

/** A grid without rows fails too. */
function checkDefaultAccounts(rows: readonly FiscalYearRevenueCreationItem[]): Finding {
  // Each row brings four accounts: two professionals make eight, and a single one left out refuses
  // the whole grid.
  const accounts = rows.flatMap((row) => [row.BankAccount, row.CashAccount, row.CheckAccount, row.RevenueAccount]);
  // An account object isn't enough, as its id must be filled too: null and 0 both count as not
  // selected.
  if (all(accounts, (account) => Boolean(account?.HpDefaultAccountId))) return null;
  const message = "Les <strong>comptes</strong> par défaut doivent obligatoirement être <strong>sélectionnés</strong>.";
  // Built directly rather than through `refuseIf`, with a message but no property.
  return new InputsValidationResult(new MessageBoxInfo(message, "Compte par défaut requis"));
}

/**
 * `proceed` runs on "Poursuivre" alone. The date shown is the beginning of the edited year, from
 * which payments will be taken in.
 */
function announceImport(beginDate: Date | null, proceed: () => void): void {
  showAndCallback(
    questionBox({
      title: "Importation des RSP",
      message: `Pour information, les RSP reçus et encaissements saisis depuis le <strong>${Dates.getDefaultDateText(beginDate)}</strong> seront intégrés sous forme de recettes dans cet exercice.`,
      buttons: [
        textButton("Poursuivre", DialogResult.Ok, "check"),
        textButton("Annuler", DialogResult.Cancel, "times"),
      ],
      answers: { [DialogResult.Ok]: proceed, [DialogResult.Cancel]: () => {} },
    }),
  );
}
