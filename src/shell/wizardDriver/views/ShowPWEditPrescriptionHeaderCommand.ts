/*
 * Sends the header of a prescription to the host and writes the answer straight into that
 * prescription. `describeHeader` builds the view, and its return type also gives the fields
 * expected back, so a field added there has to be written in `updateModel` too. The prescriber is
 * the exception: a description and an identifier go out, while a whole record may come back.
 */
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { Prescriber } from "../../../records/people/prescribers/Prescriber.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { EditTrtPrescriptionHeaderModel as Model } from "../../../wizard/steps/header/EditTrtPrescriptionHeaderModel.js";
import { convertDateFromNative } from "./convertDateFromNative.js";
import { getPrescriberDescription } from "./descriptions.js";
import { type Answered, ShowPWCommand } from "./ShowPWCommand.js";

const describeHeader = (prescription: Prescription) => ({
  type: prescription.Type,
  allowHadSsiadPrescriptionPlurality: prescription.IsParallelPrescriptionHadAuthorized,
  commonAmoAmcPreventionQualifier: prescription.PreventionQualifier,
  preventionFlag: prescription.PreventionFlag,
  isolatedCare: prescription.IsolatedCare,
  prescriberDescription: getPrescriberDescription(prescription.Prescriber),
  prescriberId: prescription.Prescriber?.Id,
  prescriptionDate: prescription.PrescriptionDate,
  toRenew: prescription.TreatmentToRenew,
  treatmentRenewed: prescription.TreatmentRenewed,
});

type View = ReturnType<typeof describeHeader>;
/** The host answers with the whole record of the prescriber whom the user chose. */
type Data = Answered<View> & { readonly prescriber?: object | null };

export class ShowPWEditPrescriptionHeaderCommand extends ShowPWCommand<Model, View, Data> {
  getUiType(): string {
    return "PW_EditPrescriptionHeader";
  }

  buildViewModel({ prescription }: Model): View {
    return describeHeader(prescription);
  }

  /** Silently: the validation draws the consequences of what has changed. */
  updateModel({ prescription }: Model, data: Data): void {
    prescription.Type = data.type;
    prescription.IsParallelPrescriptionHadAuthorized = data.allowHadSsiadPrescriptionPlurality;
    prescription.PreventionQualifier = data.commonAmoAmcPreventionQualifier;
    prescription.PreventionFlag = data.preventionFlag;
    prescription.IsolatedCare = data.isolatedCare;
    // Comes before the identifier, which is read from the prescriber set here and not from the
    // answer. The two therefore can't disagree: without a prescriber the identifier is null,
    // whatever the host sent.
    prescription.Prescriber = readPrescriber(prescription, data);
    prescription.PrescriberId = prescription.Prescriber?.Id ?? null;
    prescription.PrescriptionDate = convertDateFromNative(data.prescriptionDate);
    prescription.TreatmentToRenew = data.toRenew;
    prescription.TreatmentRenewed = data.treatmentRenewed;
  }
}

/** For an unchanged prescriber the host needn't send the record. An empty record would pass for a prescriber. */
function readPrescriber({ Prescriber: current }: Prescription, { prescriber, prescriberId }: Data): Prescriber | null {
  // Undefined and null differ: with "P1" as the current one, no record and "P1" keep the same
  // object, while a null record clears it. No record and "P2" give null as well, since an
  // identifier alone isn't enough to build a prescriber.
  if (prescriber === undefined && current && current.Id === prescriberId) return current;
  return prescriber ? buildWithProperties(prescriber, Prescriber) : null;
}
