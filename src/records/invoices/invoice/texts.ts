/*
 * Turns the fields of an invoice into French texts for display, and into one string by which
 * invoices can be sorted. Codes get their wording from helpers, and a missing value gives either
 * an empty string or a phrase that says so. `executorsOf` serves both the executor's name and the
 * sort key, so the two agree on whether the care was shared.
 */
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { ExemptionCodeHelper } from "../../../codes/amo/ExemptionCode.js";
import { RiskTypeHelper } from "../../../codes/amo/RiskType.js";
import { InvoicingFlowType } from "../../../codes/invoices/InvoicingFlowType.js";
import { ThirdPayingModeHelper } from "../../../codes/invoices/ThirdPayingMode.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { toFsvDateTimeString } from "../../../foundation/dates/formatDate.js";
import { distinct } from "../../../foundation/lists/querying.js";
import { required } from "../../../foundation/objects/required.js";
import { engine, globals } from "../../../shared.js";
import { DreAddressInfos } from "../../amc/DreAddressInfos.js";
import * as AmoHelper from "../../amo/AmoHelper.js";
import type { Hp } from "../../people/professionals/Hp.js";
import type { Invoice } from "./Invoice.js";

export function getInvoicingAmoInfosText(this: Invoice): string {
  // This flow stays silent about the AMO, whereas in another flow a missing AMO is reported.
  if (this.FlowType === InvoicingFlowType.Dr_HorsNomenclature) return "";
  const amo = this.getAmo();
  return amo ? AmoHelper.getInvoicingAmoInfosText(amo) : "AMO non renseignée";
}

/** Who gave the care, unless it is the holder. */
export function getRplName(this: Invoice): string {
  const executors = executorsOf(this);
  // Several executors are counted, not named: three give "3 PS", or "3 Salariés" when
  // `isOnlyCentreSanteHps` answers true.
  if (executors.length > 1)
    return `${executors.length} ${globals.KelmConfig.isOnlyCentreSanteHps() ? "Salariés" : "PS"}`;
  const [executor] = executors;
  // Empty for the holder, and also for an invoice without lines or an executor without
  // `PhysicalHp`.
  return executor?.PhysicalHpId === this.HpId ? "" : (executor?.PhysicalHp?.Initials ?? "");
}

export function getHealthCarePeriod(this: Invoice): string {
  return `${Dates.getDefaultShortDateText(this.PeriodBegin)} - ${Dates.getDefaultShortDateText(this.PeriodEnd)}`;
}

export function getNatureCodeWithExemptionCode(this: Invoice): string {
  return `${RiskTypeHelper.toNatureCode(this.RiskType, this.LocalPlan)} - ${this.ExemptionCode}`;
}

export function getNatureCodeText(this: Invoice): string {
  // Both functions are detached from the helper here, so they must not come to depend on `this`.
  const { toNatureCode, toText } = RiskTypeHelper;
  return `${toNatureCode(this.RiskType, this.LocalPlan)} - ${toText(this.RiskType, this.LocalPlan)}`;
}

export function getExemptionCodeText(this: Invoice): string {
  return `${this.ExemptionCode} - ${ExemptionCodeHelper.toText(this.ExemptionCode)}`;
}

export function getShortTPText(this: Invoice): string {
  return ThirdPayingModeHelper.toText(this.AmoPayingThird, this.AmcPayingThird);
}

export function getFullTPText(this: Invoice): string {
  // Third paying on the complementary alone is a case of its own; "HTP" needs both flags to be
  // false.
  if (!this.AmoPayingThird) return this.AmcPayingThird ? "Sur la part complémentaire (AMC)" : "Hors tiers payant (HTP)";
  return this.AmcPayingThird
    ? "Sur la part obligatoire et sur la part complémentaire (AMO + AMC)"
    : "Sur la part obligatoire (AMO)";
}

export function getPrescriptionDateText(this: Invoice): string {
  // `||` and not `??`, so that an empty date text is replaced too.
  return Dates.getDefaultDateText(this.PrescriptionDate) || "Date de prescription non indiquée";
}

export function getPrescriberFullName(this: Invoice): string {
  return this.Prescriber?.getFullName() ?? "";
}

export function getPrescriberInvoicingNumber(this: Invoice): string {
  return this.Prescriber?.getFormattedInvoicingNumber() ?? "";
}

export function getPrescriberSpecialityInfos(this: Invoice): string {
  return this.Prescriber?.specialityCodeWithText() ?? "";
}

/** The address to which a DRE goes. */
export function getAdditionalInfos(this: Invoice): string {
  // The address is worked out from the convention and the merged support together, so either one
  // missing gives an empty text.
  if (this.AmcFlowType !== AmcFlowType.InDre || !this.amcConvention) return "";
  const support = this.getMergedAmcSupport();
  return support ? new DreAddressInfos(support, this.amcConvention).getDreAddress() : "";
}

export function getMessageBoxToolTipInfosTextHtml(this: Invoice, insertInvoiceNumberAndDate = false): string {
  return engine.InvoiceHelper.getMessageBoxToolTipInfosTextHtml(this, insertInvoiceNumberAndDate);
}

/** A sort key that keeps the invoices of one professional card together, then those of one patient's card. */
export function getOrderByString(this: Invoice, includeInvoiceNumber: boolean, includePeriodBegin: boolean): string {
  // The identifier follows the initials to keep apart two people who share them.
  const hpKey = (hp: Hp) => `-${hp.getInitials()}-${hp.Id}`;
  // The pieces run from the most to the least significant, since the first difference decides when
  // texts are compared. The leading "0" puts invoices signed by the holder before those of a
  // substitute. The number is padded to nine digits because "57" would otherwise sort after "123",
  // while 000000057 comes before 000000123.
  return [
    this.isSubstituteHpWithCPS() ? "1" : "0",
    hpKey(this.getElectronicInvoiceSignatoryHp()),
    hpKey(required(this, "Hp")),
    executorKey(this),
    this.Patient ? `-${this.Patient.getFullName()}-${this.Patient.Id}` : (this.PatientId ?? ""),
    includeInvoiceNumber ? `-${String(this.InvoiceNumber).padStart(9, "0")}` : "",
    includePeriodBegin && this.PeriodBegin ? `-${toFsvDateTimeString(this.PeriodBegin)}` : "",
  ].join("");
}

/**
 * Executors are told apart by identifier, so one person on ten lines counts once.
 */
const executorsOf = (invoice: Invoice) =>
  distinct(invoice.InvoiceItems, (line) => line.HpExecuteId).map((line) => line.HpExecute);

/** The holder's own care sorts first, and shared care last. */
function executorKey(invoice: Invoice): string {
  const executors = executorsOf(invoice);
  // An invoice without lines has no executor and ends here too, beside the shared care.
  if (executors.length !== 1) return "ZZZZZ";
  const [executor] = executors;
  // In character order "-" precedes the letters, which puts the holder ahead of initials. An
  // executor without `PhysicalHp` gets the same key as the holder.
  return executor?.PhysicalHp && !executor.isTitular() ? executor.PhysicalHp.getInitials() : "- ";
}
