/*
 * Holds what a scenario says about one visit: its hour, its acts and optional details. The
 * constructor accepts three forms of details and has to recognise them by the values themselves,
 * as the types no longer exist at run time. The fields of the forms that were not used stay
 * undefined.
 */
import type { FixedIncreaseCode } from "../../codes/acts/FixedIncreaseCode.js";
import type { QualifierCode } from "../../codes/acts/QualifierCode.js";
import type { Ratio } from "../../codes/acts/Ratio.js";
import type { eBdkType } from "../../codes/prescriptions/eBdkType.js";

type Rated = [increaseCode: FixedIncreaseCode, ratio?: Ratio, qualifierCode?: QualifierCode, excessAmount?: number];
type Qualified = [increaseCode: FixedIncreaseCode, qualifierCode: QualifierCode];
type Assessment = [invoiceDate?: Date, type?: eBdkType, isToInvoice?: boolean];
type Details = Rated | Qualified | Assessment;

/**
 * A qualifier code is text and a ratio is not, so the second value settles which form it is.
 */
const isQualified = (details: Details): details is Qualified => typeof details[1] === "string";
const isRated = (details: Details): details is Rated => typeof details[0] === "string";

/** The acts of one visit, from which `PrescriptionBuilder` makes care acts. What follows the names holds for each. */
export class TreatmentCareInfos {
  ngapNames: string[];
  increaseCode?: FixedIncreaseCode;
  invoicingRatio?: Ratio;
  qualifierCode?: QualifierCode;
  excessAmount?: number;
  // A physiotherapy assessment.
  bdkInvoiceDate?: Date;
  bdkType?: eBdkType;
  bdkToInvoice?: boolean;

  constructor(rdvHour: Date, ngapName: string);
  constructor(rdvHour: Date, ngapNames: string[], ...details: Details);
  constructor(
    public rdvHour: Date,
    names: string | string[],
    ...details: Details
  ) {
    this.ngapNames = typeof names === "string" ? [names] : names;
    if (typeof names === "string") return;
    // Must be tested before `isRated`, which also accepts this form and would store the qualifier
    // code as the ratio.
    if (isQualified(details)) [this.increaseCode, this.qualifierCode] = details;
    else if (isRated(details))
      [this.increaseCode, this.invoicingRatio, this.qualifierCode, this.excessAmount] = details;
    else [this.bdkInvoiceDate, this.bdkType, this.bdkToInvoice] = details;
  }

  /**
   * All three values must be given. `bdkToInvoice` may be false, since only null and undefined
   * count as missing.
   */
  static isBdk(visit: TreatmentCareInfos): boolean {
    return visit.bdkInvoiceDate != null && visit.bdkType != null && visit.bdkToInvoice != null;
  }
}
