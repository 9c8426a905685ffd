import { AmoPhaseMode } from "../../../codes/amo/AmoPhaseMode.js";
import { AmoPhaseStep } from "../../../codes/amo/AmoPhaseStep.js";
import { replace } from "../../../foundation/lists/editing.js";
import { getPriceLocation } from "../../../records/acts/prices/priceLocation.js";
import { InvoicingParameter } from "../../../records/settings/InvoicingParameter.js";
import { NgapIncompatibilityWithOtherNgapRuleChecker } from "../../ngap/checks/NgapIncompatibilityWithOtherNgapRuleChecker.js";
import { NgapIncompatibilityWithPrescriberRuleChecker } from "../../ngap/checks/NgapIncompatibilityWithPrescriberRuleChecker.js";
import type { NgapRules } from "../../ngap/NgapRules.js";
import { SchemaSP1 } from "../amounts/SchemaSP1.js";
import { SchemaSC1 } from "../controls/SchemaSC1.js";
import { SchemaSMG } from "../freeCare/SchemaSMG.js";
import { SchemaST } from "../rates/SchemaST.js";
import { SchemaSB_SF } from "../tariffs/SchemaSB_SF.js";
import {
  requireFreeCareAmount,
  requireSecureType,
  validateAmoRecipientCode,
  validateInvoicesDatas,
} from "./dataChecks.js";
import { reorderInvoices, setFinalSecureType } from "./finalisation.js";
import { checkOverInvoicings, checkTlsUse, offerToMergeSessions } from "./restartingSteps.js";
import { checkADRiRequiredCalls, checkVitaleRequiredReads } from "./rightsSteps.js";
import type { SchemaPhaseAmo } from "./SchemaPhaseAmo.js";
import { atOnce, type CheckCallback, inSequence, reportTo, type Step } from "./Step.js";
import { applySchema, splitBy } from "./splittingSteps.js";

const ngap =
  (check: (rules: NgapRules, callback: CheckCallback) => void): Step =>
  (phase, done) =>
    check(phase.getNgapRules(), reportTo(done));

/** The rules that decide which act keeps an increase must find it apart, so only the last pass folds it into a price. */
const tariffs = (isLastPass: boolean) =>
  applySchema((phase) => new SchemaSB_SF(phase.ngapRulesContext, phase._billingContext, !isLastPass));

/** The NGAP rules weigh acts by their basis and AMO part, which basic AME takes away: so only the last pass heeds it. */
const amounts = (isLastPass: boolean) =>
  applySchema((phase) => new SchemaSP1(phase.ngapRulesContext, phase._billingContext, isLastPass));

const nothing = atOnce(() => {});

const unless =
  (isSkipped: (phase: SchemaPhaseAmo) => boolean, step: Step): Step =>
  (phase, done) =>
    (isSkipped(phase) ? nothing : step)(phase, done);

/** For a step that would misjudge a passage of which it only sees a part, or whose acts are ranked already. */
const atFirstRun = (step: Step) => unless(({ isRerun }) => isRerun, step);

const rates = inSequence(
  applySchema((phase) => new SchemaST(phase._billingContext)),
  atOnce((phase) => phase.getNgapRules().getEnteredLines().noteRates()),
);

export const steps: Readonly<Record<AmoPhaseStep, Step>> = {
  [AmoPhaseStep.Start]: nothing,
  [AmoPhaseStep.CheckAllowanceLocationPriceSettingDone]: (_phase, done) =>
    InvoicingParameter.checkAllowanceLocationPriceSettingDone(reportTo(done)),
  [AmoPhaseStep.ValidateInvoicesDatas]: inSequence(
    // A formula is tried while the prescription may still lack them.
    unless(
      ({ mode }) => mode !== AmoPhaseMode.Invoicing,
      atOnce((phase) => {
        phase.getToTreatInvoices().forEach(requireSecureType);
        phase.getToTreatInvoices().forEach(requireFreeCareAmount);
      }),
    ),
    (phase, done) => validateInvoicesDatas(phase.getToTreatInvoices(), reportTo(done)),
  ),
  [AmoPhaseStep.ValidateNgapConsistency]: ngap((rules, callback) => rules.validateAllNgapConsistency(callback)),
  [AmoPhaseStep.ReadVitaleCard]: checkVitaleRequiredReads,
  [AmoPhaseStep.RequestADRi]: inSequence(
    checkADRiRequiredCalls,
    splitBy((invoice) => invoice.getValidatedADRiOpenedAmoRightsInvoices()),
  ),
  [AmoPhaseStep.ApplyRuleForSchemaSC1]: atOnce((phase) => phase.getNgapRules().applyRulesForSchemaSC1()),
  [AmoPhaseStep.SchemaSC1]: applySchema((phase) => new SchemaSC1(phase._billingContext)),
  [AmoPhaseStep.SchemaSB_SF_FirstPass]: inSequence(
    // Building the sessions gives each line its allowance. No earlier step has done so when a formula is selected.
    atOnce((phase) => phase.getNgapRules().getCareSessions()),
    tariffs(false),
  ),
  [AmoPhaseStep.SchemaST]: unless(({ areRatesKnown }) => areRatesKnown, rates),
  [AmoPhaseStep.SchemaSP1_FirstPass]: amounts(false),
  [AmoPhaseStep.NgapCalculateInvoiceCoefficient]: ngap((rules, callback) =>
    rules.calculateAllInvoiceCoefficients(callback),
  ),
  [AmoPhaseStep.NgapApplyCovidSupplement]: atFirstRun(
    ngap((rules, callback) => rules.applyCovidSupplement(getPriceLocation(), callback)),
  ),
  [AmoPhaseStep.NgapCheckIFILimit]: ngap((rules, callback) => rules.ngapCheckIFILimit(callback)),
  [AmoPhaseStep.NgapManageDailyBSx]: atOnce((phase) => {
    const rules = phase.getNgapRules();
    // A regrouping over midnight that the user may yet refuse is no reason to stop.
    if (phase.mode === AmoPhaseMode.Invoicing) rules.checkDailyDifferentBsxActs();
    rules.checkDailyBsxActsRatios(phase.invoiceActsData);
    rules.removeBsxNgapIfDailyInvoiced();
  }),
  // It counts a passage's trips by the acts whose kilometres it finds, and the first run removes some of these.
  [AmoPhaseStep.NgapRemoveDuplicateInvoiceItems]: atFirstRun(
    ngap((rules, callback) => rules.removeAllDuplicateOrIncompatibleInvoiceItems(callback)),
  ),
  // Close sessions are compared by their fees, which the ranking has changed.
  [AmoPhaseStep.ValidateDurationBetweenCareSession]: atFirstRun(
    inSequence(tariffs(false), amounts(false), offerToMergeSessions),
  ),
  // The user may yet refuse the regrouping that a simulation tries.
  [AmoPhaseStep.CheckTllAndTldUse]: unless(
    ({ mode }) => mode !== AmoPhaseMode.Invoicing,
    ngap((rules, callback) => rules.controlUseOfTldAndTll(callback)),
  ),
  // A simulation can't start the invoicing again after the answer, so only the real phase asks.
  [AmoPhaseStep.CheckTlsUse]: unless(({ isRerun, mode }) => isRerun || mode !== AmoPhaseMode.Invoicing, checkTlsUse),
  [AmoPhaseStep.CheckIncompatibilityWithPrescriber]: ngap((rules, callback) =>
    new NgapIncompatibilityWithPrescriberRuleChecker(rules.getCareSessions()).checkIncompatibility(callback),
  ),
  [AmoPhaseStep.CheckIncompatibilityWithAllOtherNgap]: ngap((rules, callback) =>
    new NgapIncompatibilityWithOtherNgapRuleChecker(rules.getCareSessions()).checkIncompatibility(callback),
  ),
  [AmoPhaseStep.CheckIpaUse]: ngap((rules, callback) => rules.controlUseOfIpa(callback)),
  [AmoPhaseStep.CheckDerogationAssociation]: ngap((rules, callback) => rules.checkAssociation(callback)),
  [AmoPhaseStep.CheckIfiMultiPatients]: ngap((rules, callback) => rules.checkIfiMultiPatients(callback)),
  [AmoPhaseStep.ValidateOverInvoicings]: checkOverInvoicings,
  // The questions of the step before have given every warning.
  [AmoPhaseStep.ShowInvoicingResultAlert]: nothing,
  // An invoice without acts stays, so that the server archives the care that it stood for.
  [AmoPhaseStep.NgapRemoveAlreadyInvoicedInvoices]: atOnce(({ _invoices }) =>
    replace(
      _invoices,
      _invoices.filter((invoice) => !invoice.isAlreadyInvoiced()),
    ),
  ),
  [AmoPhaseStep.NgapIncreaseBSXChecks]: atOnce((phase) => phase.getNgapRules().checkNgapIncreasesBSX()),
  [AmoPhaseStep.SchemaSB_SF_SecondPass]: tariffs(true),
  [AmoPhaseStep.SchemaSP1_SecondPass]: amounts(true),
  [AmoPhaseStep.ValidateInvoiceAmcRights]: inSequence(
    // The size limits and the need of a recipient code depend on it.
    atOnce((phase) => phase.getToTreatInvoices().forEach(setFinalSecureType)),
    splitBy((invoice) => invoice.getValidatedAmcRightsInvoices()),
  ),
  [AmoPhaseStep.SplitInvoicesByApplicationRulesDates]: splitBy((invoice) =>
    invoice.splitInvoiceByApplicationRulesDates(),
  ),
  [AmoPhaseStep.ValidateInvoiceSizes]: splitBy((invoice) => invoice.getValidatedSizeInvoices()),
  [AmoPhaseStep.SchemaSMG]: applySchema((phase) => new SchemaSMG(phase._billingContext)),
  [AmoPhaseStep.ValidateAmoRecipientCode]: (phase, done) =>
    validateAmoRecipientCode(phase.getToTreatInvoices(), reportTo(done)),
  // Not earlier: while stored invoices are in the list, their numbers would be given to others.
  [AmoPhaseStep.Finish]: atOnce((phase) => {
    if (phase.mode === AmoPhaseMode.Invoicing) reorderInvoices(phase._invoices);
  }),
};
