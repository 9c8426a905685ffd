/*
 * Holds the choices for invoicing one patient's appointments, checks them and turns them into the
 * query for the server. The constructor proposes values from the summary, which the user or a
 * preset may then change. validateInputs picks the secure type and looks for a first failure; only
 * a success keeps that type, so buildInvoicingPrescriptionSummaryInfo has to come after it. The
 * checks below the class are plain functions that return a finding, or null when there is nothing
 * to report.
 */
import { eInvoicingHpExecuteMode } from "../../../codes/invoices/eInvoicingHpExecuteMode.js";
import { PrescriptionQueryReason } from "../../../codes/prescriptions/PrescriptionQueryReason.js";
import { ComparerResult } from "../../../codes/runtime/ComparerResult.js";
import { isCndaMode } from "../../../codes/runtime/isCndaMode.js";
import type { eSecureTypeMode } from "../../../codes/secureTypes/eSecureTypeMode.js";
import type { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import { endOfDay } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { getDatePickerInformation } from "../../../foundation/dates/getDatePickerInformation.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import type { DateRange } from "../../../foundation/objects/DateRange.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { InvoicablePatientInfo } from "../../../invoicing/referenceData/summaries/InvoicablePatientInfo.js";
import type { InvoicablePrescriptionSummaryInfo } from "../../../invoicing/referenceData/summaries/InvoicablePrescriptionSummaryInfo.js";
import { ObservableObject } from "../../../platform/ObservableObject.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import { compareDateToDate } from "../../../records/prescriptions/prescription/compareDateToDate.js";
import type { Finding, ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { failure, firstFailure } from "../../../services/popups/inputsValidation.js";
import { InvoicingPrescriptionSummaryInfo } from "../../workflows/queries/InvoicingPrescriptionSummaryInfo.js";
import { chooseSecureType } from "./chooseSecureType.js";
import type { HpExecuteChoice } from "./InvoicingHpExecuteOptions.js";
import { InvoicingHpExecuteOptions } from "./InvoicingHpExecuteOptions.js";

/** Answers given beforehand, with which the step needs no screen. */
export interface InvoicingInitUiModel {
  /**
   * InvoicingEntryJumper narrows it to the patient's care before it becomes the limit;
   * getLimitAfterCorrection takes it as given.
   */
  readonly untilDate: Date | null;
  /** Writes the choices on securing. */
  fillTheModel(model: InvoicingEntryModel): void;
}

/**
 * Ties a finding to the field of the limit, so it must match the property's name in the model.
 */
const limitProperty = "invoicingLimitDate";

/** Up to which day, for which professionals and with which cards a patient's appointments are invoiced. */
export class InvoicingEntryModel extends ObservableObject {
  static readonly secureInvoicingWithoutVitaleReadTitle = "Données de la carte Vitale absentes";

  invoicingLimitDate: Date | null;
  noVitaleCard: boolean;
  noLoadInTla: boolean;
  /** Without the CPS, the securing is deferred. */
  noHpSmartcard = false;
  paperMode = false;
  secureTypeMode: eSecureTypeMode | null = null;
  invoicingHpExecuteOptions: HpExecuteChoice;
  /** Set by a successful validation. */
  invoicingSecureType?: SecureType;

  constructor(
    private readonly _patient: Patient | null,
    public invoicablePrescriptionSummaryInfo: InvoicablePrescriptionSummaryInfo,
    public initUiModel: InvoicingInitUiModel | null = null,
    options: HpExecuteChoice | null = null,
  ) {
    super();
    const summary = invoicablePrescriptionSummaryInfo;
    const lastDay = Dates.getDatePart(summary.getNotInvoicedCarePeriodDateRange().max);
    // The earlier of the last day still to be invoiced and now: on 10/03, care up to 05/03 gives
    // 05/03, care up to 20/03 gives 10/03. Without a last day it is now.
    this.invoicingLimitDate = lastDay && lastDay < dateNow() ? lastDay : dateNow();
    // A summary without patient information counts as a card that wasn't read.
    this.noVitaleCard = !summary.InvoicablePatientInfo?.isVitaleRead();
    // Starts like noVitaleCard but isn't bound to it afterwards.
    this.noLoadInTla = this.noVitaleCard;
    this.invoicingHpExecuteOptions =
      options ?? new InvoicingHpExecuteOptions(summary.InvoicableRdvPeriodInfo?.HpExecuteIds);
  }

  getNoInvoicableRdvMsgBoxInfo(): MessageBoxInfo {
    const patient = this._patient ? ` pour le patient ${escapeText(this._patient.getFullName())}` : "";
    // An empty text drops the whole end of the sentence, so that no bare « au » is left.
    const limit = Dates.getDefaultDateText(this.invoicingLimitDate);
    return new MessageBoxInfo(
      `Il n'existe pas de rendez-vous à facturer${patient}${limit && ` au ${limit}`}`,
      "Aucun rendez-vous à facturer",
      MessageBoxButtons.Ok,
      MessageBoxIcon.Information,
    );
  }

  validateInputs(callback: ValidateCallback): void {
    const { invoicablePrescriptionSummaryInfo: summary, invoicingLimitDate: limit } = this;
    const secureType = chooseSecureType(this);
    // The order counts: a missing limit has to be reported as missing before it is compared with
    // the care period, and the secure type matters only to the last check.
    const result = firstFailure(
      () => checkLimit(limit),
      () => checkProfessionals(this.invoicingHpExecuteOptions),
      () => checkCarePeriod(limit, summary.getCarePeriodDateRange()),
      () => checkVitaleData(secureType, summary.InvoicablePatientInfo),
    );
    // After a failure the type of an earlier success stays, so the query is only to be built after
    // a success.
    if (result.success) this.invoicingSecureType = secureType;
    callback(result);
  }

  /** After a successful validation. */
  buildInvoicingPrescriptionSummaryInfo(): InvoicingPrescriptionSummaryInfo {
    const { invoicablePrescriptionSummaryInfo: summary, invoicingHpExecuteOptions: options } = this;
    const query = new InvoicingPrescriptionSummaryInfo(PrescriptionQueryReason.Invoicing);
    query.PatientId = summary.PatientId;
    // The whole last day counts: 10/03 covers appointments up to its end.
    query.LimitDateTime = this.invoicingLimitDate && endOfDay(this.invoicingLimitDate);
    query.limitAfterCorrection = this.getLimitAfterCorrection();
    query.SecureType = this.invoicingSecureType;
    query.delayedDegradedSecureType = this.noHpSmartcard;
    query.PrescriptionIds = summary.getPrescriptionIds();
    // An entry without an Id adds nothing to the list.
    query.HpExecuteIds = options.selectedHpExecutes.flatMap(({ Id }) => Id ?? []);
    query.InvoicingHpExecuteMode = options.invoicingHpExecuteMode;
    return query;
  }

  /** A limit that covers all the care leaves none for later, so what a correction adds behind it is due as well. */
  private getLimitAfterCorrection(): Date | null {
    const { invoicingLimitDate: limit, invoicablePrescriptionSummaryInfo: summary, initUiModel: preset } = this;
    const lastDay = Dates.getDatePart(summary.getNotInvoicedCarePeriodDateRange().max);
    // With care up to 05/03, a limit of 03/03 leaves some for later and gives null; 05/03 itself
    // goes on.
    if (!limit || !lastDay || limit < lastDay) return null;
    const { InvoicingLimitDate: asked } = summary;
    // A date asked for in the future is brought back to now, which also stands in for a missing
    // one.
    const due = Dates.isNullOrEmpty(asked) || asked > dateNow() ? dateNow() : asked;
    // The later date wins: without a preset, a limit of 05/03 and 15/03 as the due date give the
    // end of 15/03. A preset counts with its own date, before it was narrowed: for 31/03 cut to
    // 20/03, the result is the end of 31/03.
    return endOfDay(Dates.max(limit, preset ? preset.untilDate : due) ?? limit);
  }
}

function checkLimit(limit: Date | null): Finding {
  if (Dates.isNullOrEmpty(limit)) {
    return failure(
      limitProperty,
      "Veuillez indiquer une date limite de facturation.",
      "Date limite de facturation requise",
    );
  }
  // Only CNDA mode compares the limit with the current day; elsewhere a given date passes here.
  if (!isCndaMode()) return null;
  return compareDateToDate(limit, limitProperty, "limite de facturation", dateNow(), "du jour", ComparerResult.Smaller);
}

function checkProfessionals({ invoicingHpExecuteMode: mode, selectedHpExecutes }: HpExecuteChoice): Finding {
  // Modes other than SelectedHp need no selection, so an empty list passes there.
  if (mode !== eInvoicingHpExecuteMode.SelectedHp || selectedHpExecutes.length > 0) return null;
  return failure(
    "invoicingHpExecuteOptions.selectedHpExecutes",
    "Sélectionnez au moins un professionel de santé pour lequel créer les factures.",
    "Facturation",
  );
}

function checkCarePeriod(limit: Date | null, period: DateRange): Finding {
  if (Dates.isBetween(limit, period.min, period.max)) return null;
  return failure(
    limitProperty,
    `La date limite de facturation doit se situer dans la période des rendez-vous restant à facturer c'est-à-dire ${describePeriod(period)}.\n\nVeuillez corriger.`,
    "Date limite de facturation invalide",
  );
}

function describePeriod(period: DateRange): string {
  const begin = Dates.getDefaultDateText(period.min);
  const end = Dates.getDefaultDateText(period.max);
  // An open side has no date to name, so the general wording takes over; a single day is given as
  // one date rather than as a span from it to itself.
  if (!begin || !end) return getDatePickerInformation(period.min, period.max);
  return begin === end ? `le ${begin}` : `entre le ${begin} et le ${end}`;
}

function checkVitaleData(type: SecureType, patient: InvoicablePatientInfo | null | undefined): Finding {
  // A secure type needs the card's data unless it is one that may do without them.
  const needsData =
    SecureTypeHelper.isSecureInvoicing(type) &&
    !SecureTypeHelper.isSecureInvoicingWithoutVitaleCardDatasAuthorized(type);
  // A missing patient counts as unread here too, so a type that needs the data fails.
  if (!needsData || patient?.isVitaleRead()) return null;
  return failure(
    limitProperty,
    `Il n'est pas possible <strong>d'établir les factures</strong> pour <strong>${escapeText(patient?.getPatientFullName())}</strong>` +
      ` dans le mode « ${SecureTypeHelper.toText(type)} » car les données de la <strong>carte Vitale sont absentes</strong>.` +
      "\nCes données ont peut-être été supprimées suite à un changement de caisse de sécurité sociale (AMO)." +
      "\n\nPour établir les factures dans ce mode, vous devez d'abord mettre à jour la <strong>fiche Patient en lisant sa carte Vitale ou en déchargeant ses données du TLA</strong>.",
    InvoicingEntryModel.secureInvoicingWithoutVitaleReadTitle,
  );
}
