import { AllowanceCode } from "../../codes/acts/AllowanceCode.js";
import { KilometerType, KilometerTypeHelper } from "../../codes/acts/KilometerType.js";
import { QualifierCode } from "../../codes/acts/QualifierCode.js";
import { Ratio } from "../../codes/acts/Ratio.js";
import { NullReferenceException } from "../../foundation/exceptions/NullReferenceException.js";
import { InvoiceItem } from "../../records/invoices/line/InvoiceItem.js";
import type { Rdv } from "../../records/planning/Rdv.js";
import type { RdvTreatmentCare } from "../../records/planning/RdvTreatmentCare.js";
import type { TreatmentCare } from "../../records/prescriptions/cares/TreatmentCare.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";

// For pages: in a real run the server adds these lines, and the simulation has its own in `secondaryLines.ts`.

/** The act that a travel allowance goes with, from its prescription down to its own line. */
type SupportAct = [
  prescription: Prescription,
  care: TreatmentCare,
  rdv: Rdv,
  link: RdvTreatmentCare,
  supportLine: InvoiceItem,
];

/** The line of the flat travel allowance. */
export const build_IFx_InvoiceItem = (...act: SupportAct): InvoiceItem => buildLine(AllowanceCode.IFA, 1, ...act);

/** The line of the first kind of kilometres that the patient's locality has to invoice, or null. */
export function build_IKx_InvoiceItem(...act: SupportAct): InvoiceItem | null {
  const [{ Patient: patient }] = act;
  if (!patient) throw new NullReferenceException("Aucun patient affecté au traitement.");
  const { Locality: locality } = patient;
  if (!locality) {
    throw new NullReferenceException(
      "Aucune localité affectée au Patient pour déterminer les indemnités kilométriques.",
    );
  }
  const { Plain, Montain, Special } = KilometerType;
  const kind = [Plain, Montain, Special].find((type) => locality.getInvoiceIkQuantity(type) > 0);
  if (kind === undefined) return null;
  return buildLine(KilometerTypeHelper.getKilometerAllowanceCode(kind), locality.getInvoiceIkQuantity(kind), ...act);
}

function buildLine(code: string, quantity: number, ...[prescription, care, rdv, link, supportLine]: SupportAct) {
  const line = new InvoiceItem();
  line.RdvDate = rdv.RdvDateTime ?? line.RdvDate;
  line.HpExecuteId = rdv.HpExecuteId;
  line.HpExecute = rdv.HpExecute;
  line.RdvTreatmentCareId = link.Id;
  line.RdvTreatmentCare = link;
  line.AgreementRequired = care.AgreementRequired === true;
  line.aldRelated = care.AldRelated;
  line.PreventionQualifier = prescription.PreventionFlag ? prescription.PreventionQualifier : null;
  line.AllowanceCode = code;
  line.Counting = 1;
  line.OriginalQuantity = quantity;
  line.OriginalCoefficient = 1;
  line.Ratio = Ratio.Full;
  line.MainLineNumber = supportLine.LineNumber;
  // The way to an act that the AMO doesn't reimburse isn't reimbursed either.
  if (supportLine.QualifierCode === QualifierCode.NonRemboursableAMO) line.QualifierCode = supportLine.QualifierCode;
  return line;
}
