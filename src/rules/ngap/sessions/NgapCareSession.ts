import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import type { eNgapEngineMode } from "../../../codes/acts/eNgapEngineMode.js";
import { eSuccess } from "../../../codes/runtime/eSuccess.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { replace } from "../../../foundation/lists/editing.js";
import { sum } from "../../../foundation/lists/ordering.js";
import { all, toDictionary } from "../../../foundation/lists/querying.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import type { Hash } from "../../../foundation/objects/Hash.js";
import { round } from "../../../foundation/texts/amounts.js";
import type { Allowance } from "../../../records/acts/allowances/Allowance.js";
import type { AllowanceDiverse } from "../../../records/acts/allowances/AllowanceDiverse.js";
import type { AllowanceQualifier } from "../../../records/acts/allowances/AllowanceQualifier.js";
import type { AllowancePrice } from "../../../records/acts/prices/AllowancePrice.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import type { ApplyCovidSupplementContext } from "../covid/ApplyCovidSupplementContext.js";
import { CovidPositiveTestSupplementManager } from "../covid/CovidPositiveTestSupplementManager.js";
import { EhpadSupplementManager } from "../covid/EhpadSupplementManager.js";
import * as amxConversion from "../ranking/amxConversion.js";
import * as coefficients from "../ranking/coefficients.js";
import * as actRemoval from "../removals/actRemoval.js";
import * as forbiddenItems from "../removals/forbiddenItems.js";
import * as increases from "../removals/increases.js";
import * as travelAllowances from "../removals/travelAllowances.js";
import * as allowanceChecks from "./allowanceChecks.js";
import * as consistency from "./consistency.js";
import type { NgapCareSessionItem, NomenclatureAct } from "./NgapCareSessionItem.js";
import { orderCareSessionItems } from "./orderCareSessionItems.js";
import * as overInvoicingChecks from "./overInvoicingChecks.js";

/**
 * The acts that one professional gave one patient at one time, whichever invoices hold them. Those of stored invoices
 * take part in every decision, but their lines are never changed or removed.
 */
export class NgapCareSession extends WithOperations(
  class {},
  actRemoval,
  forbiddenItems,
  increases,
  travelAllowances,
  amxConversion,
  coefficients,
  consistency,
  allowanceChecks,
  overInvoicingChecks,
) {
  static readonly orderCareSessionItems = orderCareSessionItems;

  readonly id = Guid.newGuid();
  /** Before the first ranking a line may have no ratio, and so no basis. */
  isRankDefined = false;
  /** Those that earlier invoicings left out, because another visit's pays for the day. */
  omittedPackages: readonly NomenclatureAct[] = [];
  readonly patientId: string | null;
  readonly allowanceByCodes: Hash<string, Allowance>;
  readonly allowanceDiverseByCodes: Hash<string, AllowanceDiverse>;

  /** The list of acts stays the caller's own, and is changed in place. */
  constructor(
    readonly ngapEngineMode: eNgapEngineMode,
    readonly patient: Patient,
    public careSessionDateTime: Date,
    readonly hpExecuteId: string | null,
    readonly careSessionItems: NgapCareSessionItem[],
    readonly allowancePrices: readonly AllowancePrice[],
    allowances: readonly Allowance[],
    allowanceDiverses: readonly AllowanceDiverse[],
    readonly allowanceQualifiers: readonly AllowanceQualifier[],
  ) {
    super();
    this.patientId = patient.Id;
    this.allowanceByCodes = toDictionary(allowances, (row) => row.AllowanceCode);
    this.allowanceDiverseByCodes = toDictionary(allowanceDiverses, (row) => row.AllowanceCode);
  }

  /** Null for a code that the server doesn't know yet, or that doesn't apply on the session's day. */
  findApplicableAllowance(code: string): Allowance | null {
    const allowance = this.allowanceByCodes.getOrNull(code);
    return allowance?.isAllowanceApplicable(this.careSessionDateTime) ? allowance : null;
  }

  getSupportActs(): NgapCareSessionItem[] {
    return this.careSessionItems.filter(({ allowance }) => allowance.isSupport());
  }

  getInvoiceItemsTotalAmountSum(): number {
    const fees = sum(this.careSessionItems, ({ invoiceItem }) => invoiceItem.TotalAmount);
    return round(fees, 2);
  }

  isAnyAlreadyInvoicedItems(): boolean {
    return this.careSessionItems.some((act) => act.isAlreadyInvoiced());
  }

  isAnyNotAlreadyInvoicedItems(): boolean {
    return this.careSessionItems.some((act) => !act.isAlreadyInvoiced());
  }

  /** True without any act. */
  isOnlyHadSsiadCares(): boolean {
    return this.careSessionItems.every((act) => act.isHad());
  }

  /** False without any support act. */
  isOnlyDsiCares(): boolean {
    return all(this.getSupportActs(), ({ invoiceItem }) => invoiceItem.AllowanceCode === AllowanceCode.DI);
  }

  /** "<i>AMI 4</i> + AMI 2/2 + IFA": what is invoiced already stands in italics. */
  getCareSessionCotationDescription(): string {
    const describe = (act: NgapCareSessionItem) => {
      const quotation = act.invoiceItem.toCotationDescription();
      return act.isAlreadyInvoiced() ? `<i>${quotation}</i>` : quotation;
    };
    return this.careSessionItems.map(describe).join(" + ");
  }

  orderCareSessionItems(): void {
    replace(this.careSessionItems, orderCareSessionItems(this.careSessionItems, [this]));
  }

  /** One session may earn both supplements. It may add a line: the caller renumbers and prices. */
  applyCovidSupplement(context: ApplyCovidSupplementContext, callback: (result: eSuccess) => void): void {
    new EhpadSupplementManager(context, this).applySupplement();
    new CovidPositiveTestSupplementManager(context, this).applySupplement();
    callback(eSuccess.Success);
  }
}
