/*
 * Measures how the time of the AMO and AMC phases grows with the length of a prescription, by
 * comparing ten months of visits with one. `openPractice` sets up the global state that everything
 * else relies on, `phasesOver` prepares the contexts of one length, and `runPhases` is the part
 * that is timed. Since the yardstick is the same code on less data, the ratio shows growth and not
 * speed; the time of one month is printed beside it.
 */
import { AllowancePriceLocation } from "../../src/codes/acts/AllowancePriceLocation.js";
import { PhaseAmcApplyResult } from "../../src/codes/amcPhase/PhaseAmcApplyResult.js";
import { PhaseAmcMode } from "../../src/codes/amcPhase/PhaseAmcMode.js";
import { CdcSvRuleApplyResult } from "../../src/codes/amo/CdcSvRuleApplyResult.js";
import { CareLocationType } from "../../src/codes/prescriptions/CareLocationType.js";
import { InvoiceStepMode } from "../../src/codes/prescriptions/InvoiceStepMode.js";
import { SecureType } from "../../src/codes/secureTypes/SecureType.js";
import { emptyDate } from "../../src/foundation/dates/arithmetic.js";
import * as Guid from "../../src/foundation/identifiers/Guid.js";
import { first } from "../../src/foundation/lists/elements.js";
import { buildWithProperties } from "../../src/foundation/model/Prototype.js";
import { InvoicingInvoiceContext } from "../../src/invoicing/contexts/invoicingRun/InvoicingInvoiceContext.js";
import { AmoRateGettingContext } from "../../src/invoicing/referenceData/AmoRateGettingContext.js";
import * as ObjectLoader from "../../src/invoicing/referenceData/loading/ObjectLoader.js";
import { TreatmentEditingContext } from "../../src/invoicing/referenceData/TreatmentEditingContext.js";
import { Patient } from "../../src/records/people/patients/Patient.js";
import { HpExecute } from "../../src/records/people/professionals/HpExecute.js";
import type { Prescription } from "../../src/records/prescriptions/prescription/Prescription.js";
import { InvoicingParameter } from "../../src/records/settings/InvoicingParameter.js";
import { PrescriptionParameter } from "../../src/records/settings/PrescriptionParameter.js";
import { ForcingIndicatorManager } from "../../src/rules/amc/forcing/ForcingIndicatorManager.js";
import { PhaseAmcManager } from "../../src/rules/amc/phase/PhaseAmcManager.js";
import { mutualInFse } from "../../src/rules/complementaries.fixture.js";
import { install as installRules } from "../../src/rules/ngap/install.js";
import { globals } from "../../src/shared.js";
import { install as installBridge } from "../../src/shell/bridge/install.js";
import { install as installConfig } from "../../src/shell/config/tarvo/install.js";
import { install as installConnection } from "../../src/shell/connection/install.js";
import { install as installPopups } from "../../src/shell/popups/install.js";
import { MobileMockBridge } from "../../src/simulation/bridge/MobileMockBridge.js";
import { LocalityBuilder } from "../../src/simulation/practice/LocalityBuilder.js";
import { initNavigationObjectId } from "../../src/simulation/practice/NavigationObjects.js";
import { PatientBuilder } from "../../src/simulation/practice/PatientBuilder.js";
import { PrescriptionBuilder } from "../../src/simulation/practice/PrescriptionBuilder.js";
import { TreatmentCareInfos } from "../../src/simulation/practice/TreatmentCareInfos.js";
import { cardNurse, toServerHpExecute } from "../../src/simulation/referenceData/nurse/professionals.js";
import { InvoiceContextBuilder } from "../../src/simulation/server/InvoiceContextBuilder.js";
import { type Benchmark, fastestTimes } from "./Benchmark.js";

/**
 * Counts both the contexts that are prepared and the runs that are timed. The two must agree,
 * because each run uses up one context.
 */
const runs = 9;
const month = 30;

/**
 * Ten times the days would give a ratio of 10 if the time grew in step with them. The limit of 13
 * leaves some room, while quadratic growth, with a ratio near 100, would fail.
 */
export const invoicingPhases: Benchmark = {
  name: "the AMO and AMC phases over ten months of twice-daily visits, against one month",
  limit: 13,
  async measure() {
    // Has to come first: building the prescriptions and contexts below needs the installed
    // services and settings.
    openPractice();
    const [long, short] = [await phasesOver(10 * month), await phasesOver(month)];
    const [tenMonths, oneMonth] = await fastestTimes(long, short, runs);
    console.log(`     one month: ${oneMonth.toFixed(0)} ms (aim 50), ten months: ${tenMonths.toFixed(0)} ms`);
    return tenMonths / oneMonth;
  },
};

function openPractice(): void {
  // The bridge is in place before the installers run, and the configuration is read only after
  // them.
  globals.WebViewBridge = new MobileMockBridge(true);
  for (const install of [installBridge, installConnection, installConfig, installPopups, installRules]) install();
  const config = globals.KelmConfig;
  config.isBridgeWrapperLogActive = false;
  // Months count from 0, so this is 31 December 2021. The longest prescription has 300 days from 1
  // March and ends on 25 December, so all its visits lie in the past.
  config.dateNow = new Date(2021, 11, 31);
  config.prescriptionParams = PrescriptionParameter.getDefault();
  InvoicingParameter.current().AllowancePriceLocation = AllowancePriceLocation.Metropolitan;
  ObjectLoader.startSingletonLoading(AmoRateGettingContext);
  ObjectLoader.startSingletonLoading(TreatmentEditingContext);
}

/** The phases change their invoices, so each run takes its own, which are built before the clock starts. */
async function phasesOver(days: number): Promise<() => Promise<void>> {
  const prescription = await prescribe(days);
  const contexts: InvoicingInvoiceContext[] = [];
  // All contexts come from the same prescription, but each is built separately, as a run needs
  // invoices that no earlier run has priced.
  while (contexts.length < runs) {
    const received = await new InvoiceContextBuilder().buildContext([prescription]);
    const context = buildWithProperties(received, InvoicingInvoiceContext);
    context.setInvoiceStepMode(InvoiceStepMode.InvoicingNewPrescription);
    contexts.push(context);
  }
  // `splice` takes the context out of the list, so no run sees one twice. The function can be
  // called nine times and no more.
  return () => runPhases(first(contexts.splice(0, 1)));
}

/** A dressing and an injection in the morning and an injection in the evening, 10 km away, in both third payings. */
async function prescribe(days: number): Promise<Prescription> {
  const patient = buildWithProperties(new PatientBuilder().getDefaultSvDegradedPatient(), Patient);
  // The new locality replaces the patient's own, and `LocalityId` has to follow it so that the
  // object and its key agree.
  patient.Locality = new LocalityBuilder().buildLocalityWithIk(Guid.newGuid(), 10);
  patient.LocalityId = patient.Locality.Id;
  // Only the hour of this date matters; the day in 1901 is a mere carrier.
  const visit = (hours: number, ...acts: string[]) => new TreatmentCareInfos(new Date(1901, 0, 1, hours), acts);
  const prescription = await new PrescriptionBuilder().buildInvoicablePaperPrescription(
    patient,
    CareLocationType.Domicile,
    new Date(2021, 2, 1),
    days,
    [visit(8, "PLU", "IM"), visit(18, "IM")],
  );
  const nurse = buildWithProperties(toServerHpExecute(cardNurse), HpExecute);
  // Names the nurse both as object and by Id, and leaves the automatic additions switched on so
  // that the phases have them to work out.
  Object.assign(first(prescription.Treatments), {
    CareBeginHp: nurse,
    CareBeginHpId: nurse.Id,
    MauAddingDisabled: false,
    MciAddingDisabled: false,
    IncreaseOnPublicHolidayDisabled: false,
  });
  // The prescription was built as a paper one. These values turn it into an SV_Degraded one with
  // third paying on both sides and a complementary cover, without which the AMC phase would have
  // no share to compute.
  Object.assign(prescription, {
    SecureType: SecureType.SV_Degraded,
    PrivacyAccidentDate: emptyDate(),
    AmoPayingThird: true,
    AmcPayingThird: true,
    AmcSupport: mutualInFse(),
  });
  // Runs last, once the prescription has all its parts.
  initNavigationObjectId([prescription]);
  return prescription;
}

async function runPhases(context: InvoicingInvoiceContext): Promise<void> {
  // The engine reports through callbacks, so each step is wrapped in a promise and the next one
  // starts only when it is done. The AMO phase comes first, and the later steps work on the
  // invoices taken from the context after it.
  const amo = await new Promise((done) => context.applyCdcSvRules((_step, result) => done(result)));
  const invoices = context.getInvoicableItemsInvoices();
  // The invoices are numbered from 1 before the remaining steps receive them.
  for (const [i, invoice] of invoices.entries()) invoice.InvoiceNumber = i + 1;
  await new Promise((done) => new ForcingIndicatorManager(context).checkForcingIndicators(invoices, done));
  const manager = new PhaseAmcManager(context, PhaseAmcMode.Invoicing);
  const amc = await new Promise((done) => manager.applyPhaseAmc(invoices, true, false, done));
  // A phase that gives up early would look fast. So both results must be a success and each
  // invoice must have an AMC amount above zero, or the benchmark stops with an error.
  const isDone = amo === CdcSvRuleApplyResult.Success && amc === PhaseAmcApplyResult.Success;
  if (!isDone || invoices.some(({ TotalAmc }) => TotalAmc <= 0)) throw new Error("The phases left an invoice unpriced");
}
