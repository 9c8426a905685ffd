/*
 * Builds the lines that accompany a main line: flat travel, kilometres and increases. All start
 * from the same secondary line, which points to its main line by number and shares its agreement;
 * travel and increases then set their own ratio and qualifier. Kilometres may also hang on an IFI
 * line, which is then passed as the main one.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { KilometerType } from "../../../codes/acts/KilometerType.js";
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import { BuildInvoiceException } from "./BuildInvoiceException.js";
import { createInvoiceItem } from "./createInvoiceItem.js";
import { ifiOf } from "./MainInvoiceItemBuilder.js";
import type { GivenAct } from "./PrescribedAct.js";

/**
 * Increases take over both of these qualifiers from the care, while travel lines take over only
 * the second, from the main line.
 */
const isPassedOnToIncreases = isOneOf<string>(QualifierCode.ActeGratuit, QualifierCode.NonRemboursableAMO);

/** Each passage and each control visit is a trip. */
const tripCount = ({ care }: GivenAct): number => (care.Counting ?? 1) * (1 + (care.ExtraVisitCount ?? 0));

/** The main line must have its number already. */
function createSecondaryLine(act: GivenAct, main: InvoiceItem, code: string, quantity: number): InvoiceItem {
  // The main line's number is copied here as a value, so numbering the main line later would leave
  // this one pointing nowhere.
  const line = createInvoiceItem(act);
  line.MainLineNumber = main.LineNumber;
  line.AllowanceCode = code;
  line.Counting = 1;
  line.OriginalQuantity = quantity;
  line.OriginalCoefficient = 1;
  line.TreatmentCareAgreement = main.TreatmentCareAgreement;
  line.TreatmentCareAgreementId = main.TreatmentCareAgreementId;
  return line;
}

function createTravelLine(act: GivenAct, main: InvoiceItem, code: string, quantity: number): InvoiceItem {
  const line = createSecondaryLine(act, main, code, quantity);
  line.IsRunningAtHome = true;
  line.Ratio = Ratio.Full;
  if (main.QualifierCode === QualifierCode.NonRemboursableAMO) line.QualifierCode = main.QualifierCode;
  return line;
}

/** One flat allowance line for all the trips of an act; none where the act is that very IFI. */
export function buildIfInvoiceItem(act: GivenAct, main: InvoiceItem): InvoiceItem | null {
  // All trips go into the quantity: a Counting of 2 with 1 extra visit gives 2 * (1 + 1) = 4.
  const line = createTravelLine(act, main, act.care.IfdCode, tripCount(act));
  if (!AllowanceCode.isIfiCode(line.AllowanceCode)) return line;
  line.OriginalCoefficient = ifiOf(act).coefficient;
  // An act that is itself an IFI would bill its travel twice. The line is dropped only if quantity
  // and coefficient agree too; otherwise it stands beside the main line.
  const isMainLineAgain =
    AllowanceCode.isIfiCode(main.AllowanceCode) &&
    line.OriginalQuantity === main.OriginalQuantity &&
    line.OriginalCoefficient === main.OriginalCoefficient;
  return isMainLineAgain ? null : line;
}

/** One line for each trip and each kind of road, with the kilometres beyond the fixed distance. */
export function build_IK_InvoiceItems(act: GivenAct, main: InvoiceItem, patient: Patient): InvoiceItem[] {
  const { LocalityId, Locality } = patient;
  // Plain home care without a locality is filtered out by the caller. Locations that name the
  // kilometres do get here without one, and fail with an error that names the patient.
  if (!LocalityId) throw BuildInvoiceException.localityNotAssigned(patient);
  if (!Locality) throw BuildInvoiceException.localityKilometerTypeNotSelected(patient);
  return [KilometerType.Plain, KilometerType.Montain, KilometerType.Special].flatMap((road) => {
    const kilometers = Locality.getIKQuantity(road);
    const code = AllowanceCode.getKilometerAllowanceCode(road);
    // Here the quantity holds the kilometres, so trips become separate lines: 4 trips with 6 plain
    // and 2 mountain kilometres give 8 lines. A road without kilometres gives none.
    const length = kilometers > 0 ? tripCount(act) : 0;
    return Array.from({ length }, () => createTravelLine(act, main, code, kilometers));
  });
}

export function buildIncreaseInvoiceItem(act: GivenAct, main: InvoiceItem, code: string): InvoiceItem {
  const line = createSecondaryLine(act, main, code, 1);
  line.IsRunningAtHome = main.IsRunningAtHome;
  line.InvoiceQuantity = 1;
  line.InvoiceCoefficient = 1;
  line.Ratio = Ratio.Automatic;
  if (isPassedOnToIncreases(act.care.CostQualifier)) line.QualifierCode = act.care.CostQualifier;
  return line;
}
