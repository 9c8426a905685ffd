/*
 * Turns prescriptions into the data that an invoicing starts from. The appointments are laid out
 * first, the invoices are built from them, and the serialisations are then added to those
 * invoices. `buildContext` does this work, and the two result methods wrap it, one whole and the
 * other cut down to rows. The billing context has to come first: its allowances and increase
 * manager feed the layout, its professionals complete the treatments, and its tables become the
 * line tables. The treatments passed in are changed on the way.
 */
import { CareIntervalType } from "../../codes/prescriptions/CareIntervalType.js";
import * as Dates from "../../foundation/dates/Dates.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { orderBy } from "../../foundation/lists/ordering.js";
import { distinct, toDictionary } from "../../foundation/lists/querying.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { BillingContext } from "../../invoicing/contexts/BillingContext.js";
import { InvoiceContextResult } from "../../invoicing/contexts/invoicingRun/InvoiceContextResult.js";
import { InvoicesGettingResult } from "../../invoicing/referenceData/InvoicesGettingResult.js";
import { TreatmentEditingContext } from "../../invoicing/referenceData/TreatmentEditingContext.js";
import type { Ngap } from "../../records/acts/ngap/Ngap.js";
import type { Amo } from "../../records/amo/Amo.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import type { Rdv } from "../../records/planning/Rdv.js";
import { notDeleted } from "../../records/prescriptions/deletion.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../records/prescriptions/treatments/Treatment.js";
import { NgapNamesNurseHelper } from "../../rules/ngap/tables/NgapNamesNurseHelper.js";
import { getAmcFormulas, getPmsses } from "../referenceData/amcFormulas.js";
import { getNgaps } from "../referenceData/ngapMockOptionsBig.js";
import { yearsBetween } from "../referenceData/publicHolidays.js";
import * as WorkAccidentSvTables from "../referenceData/WorkAccidentSvTables.js";
import { RdvsBuilder } from "./appointments/RdvsBuilder.js";
import { RdvsBuilderContext } from "./appointments/RdvsBuilderContext.js";
import { collectAmoes } from "./collectAmoes.js";
import * as records from "./collectRecords.js";
import { InvoiceTrackingContextResult } from "./InvoiceTrackingContextResult.js";
import { addInvoicesSerialisations } from "./invoices/addInvoicesSerialisations.js";
import { InvoicesBuilder } from "./invoices/InvoicesBuilder.js";
import { treatmentsOf } from "./invoices/PrescribedAct.js";
import type { LineTables } from "./invoices/VisitLinesBuilder.js";

type Prescriptions = readonly Prescription[];

/** Taken as the longest life of a prescription. */
const prescriptionYears = 2;

/**
 * Plays the server's part of an invoicing, for the prescriptions of one patient. Its results must reach the engine
 * as they are: JSON would drop the tables, whose names are lower-case, and write a shared record only once.
 */
export class InvoiceContextBuilder {
  async buildInvoiceContextResult(prescriptions: Prescriptions): Promise<InvoiceContextResult> {
    const result = new InvoiceContextResult();
    result.Context = await this.buildContext(prescriptions);
    return result;
  }

  /**
   * Runs the same full build as an invoicing and then keeps three parts of it. The professionals
   * and patients stay records, while each invoice becomes a plain row.
   */
  async buildInvoiceTrackingContextResult(prescriptions: Prescriptions): Promise<InvoiceTrackingContextResult> {
    const { invoices, hps, patients } = await this.buildContext(prescriptions);
    const result = new InvoiceTrackingContextResult();
    result.Context = { invoices: invoices.map(toDealingRow), hps, patients };
    return result;
  }

  /** What an `InvoiceContext` is rebuilt from. */
  async buildContext(prescriptions: Prescriptions) {
    // The AMO records come from the prescriptions themselves, and `buildBilligContext` hands these
    // same objects to the codification manager.
    const billingContext = await this.buildBilligContext(collectAmoes(prescriptions));
    const { allowances, increaseManager } = billingContext;
    // On a phone, a treatment that keeps the proposed professional only holds the identifier.
    for (const treatment of treatmentsOf(prescriptions)) {
      // Only a missing professional is filled in, so one that is already there stays. Where no
      // identifier matches, the field stays undefined. This has to happen before `buildRdvs`,
      // which copies `CareBeginHp` into each new appointment.
      treatment.CareBeginHp ??= billingContext.hpExecutes.find(({ Id }) => Id === treatment.CareBeginHpId);
    }
    // One context serves both the appointments and the invoices, so the holidays that `buildRdvs`
    // loads into it are there when `InvoicesBuilder` receives it.
    const context = new RdvsBuilderContext(allowances, increaseManager);
    const rdvs = await this.buildRdvs(prescriptions, context);
    // The travel acts come from the reference list and the others from the prescriptions. An act
    // may be in both, hence the pass through `distinctRecords`.
    const ngaps = records.distinctRecords([
      ...getNgaps().filter(isAddedTravel),
      ...records.collectNgaps(prescriptions),
    ]);
    const hpExecutes = records.collectHpExecutes(prescriptions);
    const tables = lineTablesOf(billingContext, ngaps);
    const invoices = new InvoicesBuilder(context, tables).buildInvoices(rdvs, prescriptions, hpExecutes);
    // Needs the finished invoices, and changes them in place: the returned object holds the same
    // `invoices` array.
    addInvoicesSerialisations(invoices, prescriptions, tables.allowances);
    return {
      invoices,
      billingContext,
      hps: records.collectHps(prescriptions),
      hpExecutes,
      prescribers: records.collectPrescribers(prescriptions),
      patients: records.collectPatients(prescriptions),
      amoSupports: records.collectAmoSupports(prescriptions),
      amcSupports: records.collectAmcSupports(prescriptions),
      workAccidents: records.collectTreatmentWorkAccidents(prescriptions),
      treatmentCareAgreements: records.collectTreatmentCareAgreements(prescriptions),
      ngaps,
      invoicesGettingResult: Object.assign(new InvoicesGettingResult(), { Success: true }),
    };
  }

  getTreatmentEditingContext(): Promise<TreatmentEditingContext> {
    return loaded((callback) => TreatmentEditingContext.waitOnSingletonLoading(callback));
  }

  /** A copy of the singleton, which stays as it is whatever the invoicing loads or notes. */
  async buildBilligContext(amoes: Amo[]): Promise<BillingContext> {
    const editingContext = await this.getTreatmentEditingContext();
    // The assignments below replace properties of the copy, so the tables and the AMO records of
    // this invoicing don't reach the singleton.
    const context = buildWithProperties(editingContext, BillingContext);
    context.amoRegimeCoveringAtRisk = WorkAccidentSvTables.getAmoRegimeCoveringAtRisks();
    context.amoAllowingAtFseSending = WorkAccidentSvTables.getAmoAllowingAtFseSendings();
    context.amoRegimeAcceptingAtFse = WorkAccidentSvTables.getAmoRegimeAcceptingAtFses();
    context.amoRefusingAvpFse = WorkAccidentSvTables.getAmoRefusingAvpFses();
    context.amcFormulas = getAmcFormulas();
    context.pmsses = getPmsses();
    context.amoes = amoes;
    for (const amo of amoes) editingContext.amoCodificationManager.completeAmo(amo);
    // Only the end of the loading matters here, as the manager that comes back is not kept.
    // Without the wait, the context could be used before its tables are there. A failed loading
    // rejects the build.
    await loaded((callback) => context.getAmcNormedTablesManager(callback));
    return context;
  }

  async buildRdvs(prescriptions: Prescriptions, context: RdvsBuilderContext): Promise<Rdv[]> {
    // Has to be over before the layout starts, because `RdvsBuilder` asks about holidays
    // synchronously, in the middle of a series.
    await this.loadPublicHolidays(prescriptions, context);
    const builder = new RdvsBuilder(context);
    // The list goes from one prescription to the next. An act of the second prescription at a time
    // that the first already uses for the same patient therefore joins that appointment.
    return prescriptions.reduce<Rdv[]>((rdvs, prescription) => builder.createRdvs(prescription, rdvs), []);
  }

  async loadPublicHolidays(prescriptions: Prescriptions, context: RdvsBuilderContext): Promise<void> {
    // The range runs from the earliest known year to the latest plus `prescriptionYears`, since a
    // series counted in acts has no end date to read. With a begin in 2021 and an end in 2022,
    // `yearsBetween` receives 2021 and 2024.
    const years = treatmentsOf(prescriptions).flatMap(knownYears);
    // `Math.min` of nothing is Infinity, so treatments without a single date must not reach the
    // next line.
    if (!years.length) return;
    await context.loadPublicHolidays(yearsBetween(Math.min(...years), Math.max(...years) + prescriptionYears));
  }
}

/**
 * Makes a promise of a loader that reports through a callback. A success without an object counts
 * as a failure, so the caller never receives null.
 */
const loaded = <T>(load: (callback: (success: boolean, object: T | null) => void) => void): Promise<T> =>
  new Promise((resolve, reject) =>
    load((success, object) => {
      if (success && object) resolve(object);
      else reject(new InvalidOperationException("Erreur lors du chargement de TreatmentEditingContext."));
    }),
  );

/**
 * Gives the years of the begin date, the end date and the calendar dates, with repeats. Other
 * interval types are left out because they lay down a rhythm and not a date.
 */
function knownYears({ CareBeginDate, CareEndDate, TreatmentIntervals }: Treatment): number[] {
  const dated = notDeleted(TreatmentIntervals).filter((each) => each.IntervalType === CareIntervalType.CalendarDates);
  const dates = [CareBeginDate, CareEndDate, ...dated.map((interval) => interval.PassingDate)];
  // An empty array makes `flatMap` drop the missing date. A begin in March 2021, no end and a
  // passing date in January 2022 give 2021 and 2022.
  return dates.flatMap((date) => (Dates.isNullOrEmpty(date) ? [] : date.getFullYear()));
}

/** Invoicing adds these acts although no prescription names them. */
const isAddedTravel = ({ NgapName }: Ngap): boolean =>
  NgapName === NgapNamesNurseHelper.IFI || NgapName === NgapNamesNurseHelper.IFIMP;

/**
 * The order of the two steps carries the rule below: rows with a false `IsCdcSv` sort first, and
 * `distinct` keeps the first row of each code. If a code has one row of each kind, the row with
 * false stays.
 */
function lineTablesOf(context: BillingContext, ngaps: readonly Ngap[]): LineTables {
  // An association that the practice has changed wins over the published one.
  const associations = distinct(
    orderBy(context.allowanceAssociations, (row) => row.IsCdcSv),
    (row) => row.AllowanceCode,
  );
  // Beneficiaries are kept only for codes that still have an association, so the two tables agree
  // with each other.
  const increases = new Set(associations.map((row) => row.AllowanceCode));
  return {
    ngaps: toDictionary(ngaps, ({ Id }) => Id ?? ""),
    allowances: toDictionary(context.allowances, (row) => row.AllowanceCode),
    associations,
    beneficiaries: context.allowanceBeneficiaries.filter((row) => increases.has(row.AllowanceCode)),
  };
}

/**
 * `as const` keeps the names as literal types, so the compiler checks that each one is a field of
 * `Invoice`. A field added here appears in the tracking rows without further change.
 */
const dealingFields = [
  "Id",
  "PatientId",
  "HpId",
  "InvoiceDate",
  "InvoiceNumber",
  "PeriodBegin",
  "PeriodEnd",
  "RiskType",
  "ExemptionCode",
  "LocalPlan",
  "FlowType",
  "SecureType",
  "AmoPayingThird",
  "AmcPayingThird",
  "TotalAmount",
  "InvoiceDealingState",
] as const;

/**
 * Flattens the AMO into the row. An invoice without a support or without an AMO still gets the
 * four keys, with undefined as their value.
 */
function toDealingRow(invoice: Invoice): object {
  const amo = invoice.AmoSupport?.Amo;
  return {
    ...Object.fromEntries(dealingFields.map((name) => [name, invoice[name]])),
    AmoName: amo?.Name,
    AmoRegimeCode: amo?.RegimeCode,
    AmoCaisseCode: amo?.CaisseCode,
    AmoCentreCode: amo?.CentreCode,
  };
}
