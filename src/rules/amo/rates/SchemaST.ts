/*
 * Finds what the AMO pays for each act and writes it on the line. The invoice step comes first: it
 * looks up the coverage of the reference date and any rate fixed by the risk, and keeps both for
 * the line step, which can't run without them. What the lines receive then decides how the invoice
 * is split by coverage. A doubt interrupts the work as an exception that carries its own question;
 * the answer is noted, on the schema or on the billing context, and the invoice or the line is
 * tried again with it.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { AmoRate } from "../../../codes/amo/AmoRate.js";
import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { isAmoRateAtCareDateAllowed } from "../../../codes/amo/isAmoRateAtCareDateAllowed.js";
import { RegimeCode } from "../../../codes/amo/RegimeCode.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { isDegradedInvoicing, isFseWithVitale } from "../../../codes/secureTypes/secureTypeRequirements.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { NullReferenceException } from "../../../foundation/exceptions/NullReferenceException.js";
import type { IDialogResultTextButton } from "../../../foundation/messages/ButtonInfo.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { required } from "../../../foundation/objects/required.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { CdcSvRuleException } from "../../../records/ruleFailures/CdcSvRuleException.js";
import { CdcSvRulePrescriptionException } from "../../../records/ruleFailures/CdcSvRulePrescriptionException.js";
import { globals } from "../../../shared.js";
import { giveUpButton, goOnButton } from "../loop/answerButtons.js";
import { type InvoiceItemGroup, SchemaCdcSvApplyRulesAbs } from "../loop/SchemaCdcSvApplyRulesAbs.js";
import { AmoRateInfos } from "./AmoRateInfos.js";
import { chooseActRate } from "./chooseActRate.js";
import { applyCoverageGroup, type CoverageKey, groupByCoverage } from "./coverageGroups.js";
import { describeLowerADRiRate } from "./describeLowerADRiRate.js";
import { fillFromInvoice, fillFromLine, useCurrentSupport, useOriginalSupport } from "./fillItemInfos.js";
import { getAmoRateInfosForCoverage } from "./getAmoRateInfosForCoverage.js";
import { InvoiceItemInfos } from "./InvoiceItemInfos.js";
import { toCoverageDigits } from "./tableCodes.js";

const { RetryThisInvoice, RetryThisInvoiceItem, Cancelled } = CdcSvRuleApplyResult;

const isPaidInFull = isOneOf(RiskType.WorkAccident, RiskType.FreeCare, RiskType.Maternity);

/** These situations of the clergy's regime (CAVIMAC) allow no FSE. */
const isBarredFromFse = (situationCode: number) => situationCode >= 9020 && situationCode <= 9024;

/** Schema ST: the AMO rate, the exemption and the coverage of each act. An invoice has one coverage, so it may split. */
export class SchemaST extends SchemaCdcSvApplyRulesAbs<CoverageKey> {
  static readonly getAmoRateInfosForCoverage = getAmoRateInfosForCoverage;
  static readonly isAmoRateAtCareDateAllowed = isAmoRateAtCareDateAllowed;

  /** Of the current invoice, refreshed from each line. */
  private infos: InvoiceItemInfos | null = null;
  /**
   * Null where the rate must be found from the coverage. It is set anew for each invoice, so that
   * the full rate of one can't pass to the next.
   */
  private riskRate: AmoRateInfos | null = null;
  // The answers about the ALD stand on the billing context; these two end with the schema.
  private ignoreADRiDatasAlreadyAccepted = false;
  /**
   * Set by a No to the question about a lower ADRi rate; from then on the two supports are no
   * longer compared.
   */
  private ignoreADRiDatasAlreadyRefused = false;

  /** Sub-schema ST1. */
  _applyRulesOnInvoice(): void {
    const invoice = this._currentInvoice;
    this.infos = this.getInfosAtReferenceDate(invoice);
    this.riskRate = this.regle_T03(invoice, this.infos);
    // Checked before any line is rated. For example, a maternity invoice under coverage 9020 stops
    // here.
    if (this.riskRate && isFseWithVitale(invoice.realSecureType)) assertFseAllowed(invoice, this.infos);
  }

  _applyRulesOnInvoiceItem(): void {
    const [infos, invoice, line] = [this.infos, this._currentInvoice, this._currentInvoiceItem];
    if (!infos) throw new NullReferenceException();
    // A line outside the nomenclature can't become reimbursable again: setAmoRateInfos passes on
    // either this qualifier or the very same one.
    if (line.AllowanceCode === AllowanceCode.HN) line.QualifierCode = QualifierCode.NonRemboursableAMO;

    const rate = this.findRate(infos, useCurrentSupport);
    // Nothing beats the full rate, and the replaced support could only raise needless questions about the ALD.
    if (rate.amoRate < AmoRate.Full && this.mayPreferOriginalSupport(invoice)) {
      // Fills the shared infos again, now from the replaced support, and the text of the question
      // is built from them in that state.
      const original = this.findRate(infos, useOriginalSupport);
      // Equal rates pass without a question: 60 against 60 goes on with ADRi, 60 against 100 asks.
      // The line hasn't been written yet when this throws.
      if (rate.amoRate < original.amoRate) throw this.buildLowerADRiRateQuestion(infos, rate, original);
    }
    this.setAmoRateInfos(line, rate);
  }

  _getCurrentInvoiceItemsGroupedBy(): InvoiceItemGroup<CoverageKey>[] {
    // Takes nothing but the invoice, so the lines must have been rated before.
    return groupByCoverage(this._currentInvoice);
  }

  _updateClonedInvoiceFromGroupBy(invoice: Invoice, group: InvoiceItemGroup<CoverageKey>): void {
    applyCoverageGroup(invoice, group);
  }

  getNewInvoiceItemInfos(invoice: Invoice): InvoiceItemInfos {
    // The acceptance is passed as it stands now. Infos built before an answer don't learn of it,
    // which is one reason to start the invoice again after a Yes.
    const infos = InvoiceItemInfos.forInvoice(
      this._billingContext,
      invoice,
      this.ignoreADRiDatasAlreadyAccepted,
      (...question) => this.askForAldForcing(...question),
    );
    fillFromInvoice(infos, invoice);
    return infos;
  }

  /** Rule T01: the invoice's infos with the coverage of the day on which its rights are judged. */
  getInfosAtReferenceDate(invoice: Invoice): InvoiceItemInfos {
    const infos = this.getNewInvoiceItemInfos(invoice);
    // Must come before initCoverageInfos, which gets no date of its own; until then refDate is
    // empty.
    infos.refDate = invoice.getAmoRightsReferenceDate();
    infos.initCoverageInfos();
    return infos;
  }

  /** The rate of the invoice's risk, where that doesn't depend on the coverage. */
  regle_T03(invoice: Invoice, infos: InvoiceItemInfos): AmoRateInfos | null {
    if (!isPaidInFull(invoice.RiskType)) return null;
    // Full rate without an exemption, so an act after a work accident shows 100 with exemption 0.
    return AmoRateInfos.outsideAld(infos, AmoRate.Full, ExemptionCode.NoExemption);
  }

  /** For the control schema, whose loop catches the failure. */
  regle_R18(invoice: Invoice): void {
    // An invoice without an AMO has no regime to compare and passes as well.
    if (invoice.getAmo()?.RegimeCode !== RegimeCode.Cavimac || !isFseWithVitale(invoice.realSecureType)) return;
    // Uses infos of its own and leaves those of the current invoice alone, so the rule can be
    // called on a schema that hasn't run.
    assertFseAllowed(invoice, this.getInfosAtReferenceDate(invoice));
  }

  setAmoRateInfos(line: InvoiceItem, rate: AmoRateInfos): void {
    line.RightsReferenceDate = rate.refDate;
    line.AmoRate = rate.amoRate;
    line.ExemptionCode = rate.exemptionCode;
    line.coverageCode = rate.coverageCode;
    line.localPlan = rate.localPlan;
    line.setQualifierCode(rate.isReimbursed() ? line.QualifierCode : QualifierCode.NonRemboursableAMO);
    // Forcing is noted only on the act that owes its exemption to the ALD. An ordinary act of the
    // same day, at 60 % with exemption 0, carries no mark itself.
    line.coverageCodeAldForcing = rate.exemptionCode === ExemptionCode.Ald && rate.coverageAldForcing;
    line.coverageCodeMaternityForcing = rate.coverageMaternityForcing;
  }

  /**
   * Rates the current line by one of the two supports. The order counts: the line's values, then
   * the support with its coverage, then the accepted forcing on that coverage, and the choice
   * last. Without a coverage the forcing is skipped.
   */
  private findRate(infos: InvoiceItemInfos, useSupport: typeof useCurrentSupport): AmoRateInfos {
    const [invoice, line] = [this._currentInvoice, this._currentInvoiceItem];
    fillFromLine(infos, line, this._billingContext);
    useSupport(infos, invoice);
    infos.currentCoverageInfos?.setAldForcing(infos.isAldForcingAlreadyAccepted);
    return chooseActRate(infos, invoice, line, this.riskRate);
  }

  /** In the degraded mode the professional may trust the patient's papers rather than ADRi. */
  private mayPreferOriginalSupport(invoice: Invoice): boolean {
    if (this.ignoreADRiDatasAlreadyRefused || !isDegradedInvoicing(invoice.SecureType)) return false;
    const original = invoice.getOriginalAmoSupport();
    // A comparison makes sense only if ADRi rights are in use and the support they replaced exists
    // and doesn't come from ADRi itself.
    return invoice.isAmoSupportFromADRiUsable() && original !== null && !invoice.isAmoSupportFromADRiUsable(original);
  }

  private buildLowerADRiRateQuestion(infos: InvoiceItemInfos, adri: AmoRateInfos, original: AmoRateInfos) {
    const texts = describeLowerADRiRate(infos, adri.amoRate, original.amoRate);
    const question = new CdcSvRuleException(this._currentInvoice, null, ...texts);
    // Nothing is asked yet: the question comes up when the thrown failure is handled.
    question.actionfn = (failure) => this.askForIgnoreADRiDatas(failure);
    return question;
  }

  private askForIgnoreADRiDatas(failure: CdcSvRuleException): void {
    const { adriServiceNameWithPreposition, adriServiceNameWithArticle } = globals.KelmConfig;
    const buttons = [
      goOnButton(`Ignorer les droits ${adriServiceNameWithPreposition}`, DialogResult.Yes),
      goOnButton(`Poursuivre avec ${adriServiceNameWithArticle}`, DialogResult.No),
      giveUpButton("Annuler", DialogResult.Cancel),
    ];
    // An earlier Yes, or the same choice on the invoice, is applied without asking again.
    if (this.ignoreADRiDatasAlreadyAccepted || this._currentInvoice.ignoreADRiDatas) this.overrideRights(failure);
    else this.askToOverrideRights(failure, buttons, () => (this.ignoreADRiDatasAlreadyRefused = true));
  }

  private askForAldForcing(failure: CdcSvRuleException, buttons: IDialogResultTextButton[], isAccepted: boolean): void {
    // This refusal goes on the billing context, so it outlives the schema, unlike the one about
    // ADRi.
    if (isAccepted) this.overrideRights(failure);
    else this.askToOverrideRights(failure, buttons, () => (this._billingContext.aldForcingAlreadyRefused = true));
  }

  private askToOverrideRights(
    failure: CdcSvRuleException,
    buttons: IDialogResultTextButton[],
    noteRefusal: () => void,
  ) {
    this._askQuestion(failure, buttons, (answer) => {
      if (answer === DialogResult.Yes) {
        // Must come before overrideRights, which drops the ADRi rights and would make this test
        // false. An acceptance once given stays.
        this.ignoreADRiDatasAlreadyAccepted ||= this._currentInvoice.isAmoSupportFromADRiUsable();
        this.overrideRights(failure);
        return;
      }
      // Any answer but Yes and No ends as cancelled and leaves no trace for later invoices.
      if (answer === DialogResult.No) noteRefusal();
      // After a No the coverage stays as it was, so trying the line again is enough.
      this._ManageCdcSvRuleApplyResult(answer === DialogResult.No ? RetryThisInvoiceItem : Cancelled, failure);
    });
  }

  /** One thing at a time: ADRi rights are dropped first, and forcing the ALD then takes a question of its own. */
  private overrideRights(failure: CdcSvRuleException): void {
    const [invoice, context] = [this._currentInvoice, this._billingContext];
    if (invoice.isAmoSupportFromADRiUsable()) invoice.ignoreAmoSupportFromADRi(context.amoCodificationManager);
    else context.aldForcingAlreadyAccepted = true;
    // The whole invoice starts again, because its infos were built from the rights just changed.
    // An ALD under ADRi rights may thus take two rounds: one to drop them, one to force the ALD.
    this._ManageCdcSvRuleApplyResult(RetryThisInvoice, failure);
  }
}

/** Rule R18. */
function assertFseAllowed(invoice: Invoice, infos: InvoiceItemInfos): void {
  const coverage = required(infos, "currentCoverageInfos");
  if (!isBarredFromFse(coverage.getSituationCode())) return;
  // The code is shown with five digits, so 9020 reads 09020.
  const [code, day] = [toCoverageDigits(coverage.getCoverageCode()), Dates.getDefaultShortDateText(infos.refDate)];
  const message = `Le code couverture <strong>${code}</strong> du bénéficiaire à la date du ${day} lu sur la carte Vitale ne permet pas d'établir une FSE.`;
  // The text speaks of the card, which holds because both callers first check that the invoice is
  // an FSE with a carte Vitale.
  throw new CdcSvRulePrescriptionException(invoice, null, "R18", message);
}
