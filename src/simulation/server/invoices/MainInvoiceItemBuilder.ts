/*
 * Makes the invoice lines for an act and for the IFI that comes with it. Both start from one
 * shared step, which checks the care, creates the line, and settles its increase and whether it
 * runs at home. The entered act then receives its ratio, figures and supplement flags, the IFI
 * fixed figures and no flags. The increase and the supplements depend on the date of care, through
 * the rule then in force, the holidays and the patient's periods.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { ePatientPeriodType } from "../../../codes/people/patients/ePatientPeriodType.js";
import { CareLocationTypeHelper } from "../../../codes/prescriptions/CareLocationTypeHelper.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { single } from "../../../foundation/lists/elements.js";
import type { Hash } from "../../../foundation/objects/Hash.js";
import type { Ngap } from "../../../records/acts/ngap/Ngap.js";
import type { NgapRule } from "../../../records/acts/ngap/NgapRule.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { NgapNamesNurseHelper } from "../../../rules/ngap/tables/NgapNamesNurseHelper.js";
import { SpecificRulesNurse } from "../../../rules/ngap/tables/SpecificRulesNurse.js";
import type { RdvsBuilderContext } from "../appointments/RdvsBuilderContext.js";
import { createInvoiceItem } from "./createInvoiceItem.js";
import { effectiveLocation, type GivenAct } from "./PrescribedAct.js";

/** The IFI that is due at an act's location: a reduced one where one trip serves several patients. */
export function ifiOf(act: GivenAct): { name: string; coefficient: number } {
  const { IFI, IFIMP, IfiCoefficient, IfiMultiPatientsCoefficient } = NgapNamesNurseHelper;
  return CareLocationTypeHelper.isIFIMultiPatients(effectiveLocation(act))
    ? { name: IFIMP, coefficient: IfiMultiPatientsCoefficient }
    : { name: IFI, coefficient: IfiCoefficient };
}

/** Builds the lines that carry an act. They have no number yet, and no price: the engine's rules give that. */
export class MainInvoiceItemBuilder {
  constructor(
    private readonly context: RdvsBuilderContext,
    private readonly ngaps: Hash<string, Ngap>,
  ) {}

  /** The act as it was entered. */
  buildMainInvoiceItem(act: GivenAct): InvoiceItem {
    const { care, treatment } = act;
    const line = this.createMainLine(act, CareLocationTypeHelper.isCareAtHomeExecuted(treatment, care));
    line.NgapId = care.NgapId;
    line.AllowanceCode = care.AllowanceCode;
    line.Ratio = ratioOf(act);
    line.AgreementRequired = care.AgreementRequired ?? false;
    line.TreatmentCareAgreement = care.TreatmentCareAgreement ?? null;
    line.TreatmentCareAgreementId = care.TreatmentCareAgreement?.Id ?? null;
    quoteAsEntered(line, act);
    // Must come last: it reads the `NgapId`, the `AllowanceCode` and `IsRunningAtHome` set before.
    this.setSupplementFlags(line, act);
    return line;
  }

  /** The travel that a package brings with it is an act of its own, on which no supplement is due. */
  buildIfiInvoiceItem(act: GivenAct): InvoiceItem {
    const { name, coefficient } = ifiOf(act);
    // The IFI counts as prescribed at home, so only the visit itself decides whether it runs
    // there.
    const line = this.createMainLine(act, true);
    // The name has to pick out one entry of the table, since `single` is asked for it.
    line.NgapId = single(this.ngaps.getValues(), ({ NgapName }) => NgapName === name).Id;
    line.AllowanceCode = AllowanceCode.IFI;
    line.Ratio = Ratio.Automatic;
    line.TreatmentCareAgreement = null;
    line.TreatmentCareAgreementId = null;
    quote(line, 1, 1, coefficient);
    return line;
  }

  private createMainLine(act: GivenAct, isPrescribedAtHome: boolean): InvoiceItem {
    // Checked before the line exists, so an inconsistent care stops the build here.
    act.care.throwIfInconsistentWithNgap(act.date, this.ngaps);
    const line = createInvoiceItem(act);
    line.IncreaseCode = this.getIncreaseCode(act);
    // Both the prescription and the visit must be at home.
    line.IsRunningAtHome = isPrescribedAtHome && CareLocationTypeHelper.isCareAtHomeExecuted(act.rdv);
    return line;
  }

  /** A night increase that the act forbids may still give way to that of a holiday. */
  private getIncreaseCode(act: GivenAct): FixedIncreaseCode {
    const { None, Night, PublicHoliday } = FixedIncreaseCode;
    const entered = act.care.IncreaseCode ?? None;
    // Comparing with `false` matters: without a rule the result is undefined, and the night
    // increase is dropped. Any other entered increase is kept unchecked.
    const isKept = entered === Night ? this.ruleOf(act)?.isNightIncreaseForbidden() === false : entered !== None;
    if (isKept) return entered;
    return this.isPublicHolidayIncreaseAllowed(act) ? PublicHoliday : None;
  }

  private isPublicHolidayIncreaseAllowed(act: GivenAct): boolean {
    // The treatment's settings are tested before the calendar, so the year has to be loaded only
    // where they let the increase through.
    return (
      !act.treatment.IncreaseOnPublicHolidayDisabled &&
      act.treatment.CareOnPublicHoliday &&
      this.context.isHoliday(act.date) &&
      this.ruleOf(act)?.isPublicHolidayIncreaseForbidden() === false
    );
  }

  private ruleOf({ care, date }: GivenAct): NgapRule | undefined {
    // Undefined for a care without an `NgapId` or with one that the table lacks.
    return care.NgapId ? this.ngaps.getOrNull(care.NgapId)?.getProperRule(date) : undefined;
  }

  private setSupplementFlags(line: InvoiceItem, { prescription, treatment }: GivenAct): void {
    const { covidSupplementAllowedAllowanceCodes, covidPositiveTestSupplementForbiddenNgaps } = SpecificRulesNurse;
    if (!line.IsRunningAtHome || !covidSupplementAllowedAllowanceCodes.includes(line.AllowanceCode)) return;
    // Set before the next check, so an act barred from the Covid supplement can still have this
    // one.
    line.IsEhpadSupplementAsked = Boolean(treatment.EhpadSupplement) && prescription.SecureType !== SecureType.HadSsiad;
    if (covidPositiveTestSupplementForbiddenNgaps.includes(line.getNgap(this.ngaps)?.NgapName ?? "")) return;
    // One matching period is enough; a patient without periods gives false.
    line.IsCovidPositiveTestSupplementApplicable = (prescription.Patient?.PatientPeriods ?? []).some(
      ({ PatientPeriodType, StartDate, EndDate }) =>
        PatientPeriodType === ePatientPeriodType.CovidPositiveTest && Dates.isBetween(line.RdvDate, StartDate, EndDate),
    );
  }
}

/** An IFI is never halved. */
function ratioOf({ care }: GivenAct): Ratio {
  // The automatic setting wins over a ratio that was also entered.
  if (care.AutomaticInvoicingRatio) return Ratio.Automatic;
  const isHalvedIfi = AllowanceCode.isIfiCode(care.AllowanceCode) && care.InvoicingRatio === Ratio.Half;
  // An IFI at 50 becomes 100. An entered 0 stays 0, because `??` replaces only null and undefined.
  return isHalvedIfi ? Ratio.Full : (care.InvoicingRatio ?? Ratio.Automatic);
}

function quoteAsEntered(line: InvoiceItem, { care, date }: GivenAct): void {
  const { Quantity, Coefficient } = care.getCareInfo(date);
  const counting = care.Counting ?? 1;
  // The excess is entered per act: 4 with a count of 2 makes 8.
  const excess = (care.ExcessAmount ?? 0) * counting;
  if (care.isHn()) {
    // Outside the nomenclature, what was entered as the excess is the whole fee.
    quote(line, 1, 1, 1);
    // The count is already in the price, so the line's own stays at 1: an excess of 10 entered 3
    // times gives 30, not 90.
    line.AllowancePrice = excess;
    line.QualifierCode = QualifierCode.NonRemboursableAMO;
    return;
  }
  // A care without a quantity or coefficient is quoted at 0, whereas a missing count means 1.
  quote(line, counting, Quantity ?? 0, Coefficient ?? 0);
  // A fee for travel that wasn't prescribed falls away where nobody travelled.
  if (!line.IsRunningAtHome && care.CostQualifier === QualifierCode.DeplacementNonPrescrit) return;
  // Reached only if the early return didn't apply, so a dropped travel fee leaves qualifier and
  // excess as the line was created.
  line.QualifierCode = care.CostQualifier ?? QualifierCode.None;
  line.ExceedingAmount = excess;
}

/**
 * The original and the invoiced figures start out equal.
 */
function quote(line: InvoiceItem, counting: number, quantity: number, coefficient: number): void {
  line.Counting = counting;
  line.OriginalQuantity = quantity;
  line.InvoiceQuantity = quantity;
  line.OriginalCoefficient = coefficient;
  line.InvoiceCoefficient = coefficient;
}
