/*
 * Offers the sources of the complementary cover and applies the user's choice to the model's `pi`.
 * A typed attestation takes one of two paths: for the prescription, updateModel builds the record
 * and puts it on `pi`; for the patient's file, saveAnswer sends it through saveOnPatient and
 * reports the outcome to its callback. When an answer is undone, the restore also brings the
 * prescription back in line with a file whose attestation has changed in the meantime.
 */
import { AmcSupportAction } from "../../../codes/amc/AmcSupportAction.js";
import { AmcSupportType } from "../../../codes/amc/AmcSupportType.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { saveOnPatient } from "../../../invoicing/amc/supports/patientFile.js";
import { ownCopyIfAnswered } from "../../../records/amc/support/ownCopyIfAnswered.js";
import { PatientAmcSupport } from "../../../records/amc/support/PatientAmcSupport.js";
import { PrescriptionAmcSupport } from "../../../records/amc/support/PrescriptionAmcSupport.js";
import type { SelectAmcSupportActionModel as Model } from "../../../wizard/steps/amc/SelectAmcSupportActionModel.js";
import { SelectPrescriptionAmcSupportActionModel } from "../../../wizard/steps/amc/SelectPrescriptionAmcSupportActionModel.js";
import { type ShowOptions, ShowPWCommand } from "./ShowPWCommand.js";

const { EditPrescriptionAmcSupport, SelectPatientFileAmc } = AmcSupportAction;

function describeAmcChoice(model: Model) {
  const isForPrescription = model instanceof SelectPrescriptionAmcSupportActionModel;
  // Each pair holds a choice and whether it is offered; the view receives those that are not. With
  // the first two visible and the third hidden, unavailableAmcs is [SelectAttestationAmo].
  const offers = [
    [AmcSupportAction.SelectVitaleADRiAmc, model.uiIsSelectVitaleADRiAmcVisible()],
    [AmcSupportAction.SelectVitaleCardAmc, model.uiIsSelectVitaleCardAmcVisible()],
    [AmcSupportAction.SelectAttestationAmo, model.uiIsSelectAttestationAmoVisible()],
  ] as const;
  return {
    amc: model.amcSupportAction,
    message: isForPrescription ? model.uiGetComplementaryBeneficiaryMessageInfos() : "",
    thirdPayingMode: model.pi.AmcPayingThird,
    prescriptionAmcSupport:
      model.amcSupportAction === EditPrescriptionAmcSupport ? model.getPrescriptionAmcSupport() : null,
    unavailableAmcs: offers.filter(([, isOffered]) => !isOffered).map(([choice]) => choice),
    patientAmcSupportExists: !Strings.isNullOrWhiteSpace(model.patient?.AttestationAmcSupportId),
  };
}

type View = ReturnType<typeof describeAmcChoice>;
/** `amcSupport` is the attestation that the user has typed, for the prescription or for the patient's file. */
type Data = Pick<View, "amc" | "thirdPayingMode"> & { readonly amcSupport?: object | null };

/** Asks where the complementary comes from, for a prescription or for an invoice that is corrected. */
export class ShowPWSelectAmcSupportActionCommand extends ShowPWCommand<Model, View, Data> {
  getUiType(): string {
    return "PW_SelectAmcSupportAction";
  }

  buildViewModel(model: Model): View {
    return describeAmcChoice(model);
  }

  updateModel(model: Model, data: Data): void {
    const { amc, amcSupport } = data;
    // Null passes as no choice. The number test is needed because `in` would also accept a
    // member's name given as text.
    if (amc != null && !(typeof amc === "number" && amc in AmcSupportAction)) {
      throw new InvalidEnumException("KelmEnums.AmcSupportAction", amc);
    }
    model.set("amcSupportAction", amc);
    model.pi.AmcPayingThird = data.thirdPayingMode;
    // Any other choice leaves the prescription's support and its identifier as they were.
    if (amc !== EditPrescriptionAmcSupport) return;
    // An answer without a record clears the support. The identifier is then taken from the result,
    // so that the two agree.
    model.pi.AmcSupport = amcSupport ? toObservable(buildWithProperties(amcSupport, PrescriptionAmcSupport)) : null;
    model.pi.AmcSupportId = model.pi.AmcSupport?.Id ?? null;
  }

  protected override prepareRestore(model: Model, shown: View): () => void {
    const restore = super.prepareRestore(model, shown);
    // Kept before the answer is written, to tell by identity afterwards whether the file has
    // received another attestation.
    const former = model.patient?.AttestationAmcSupport;
    return () => {
      // The general restore runs first, since followFile must compare the file with the
      // prescription's former support, not with the refused one.
      restore();
      if (model.patient?.AttestationAmcSupport !== former) followFile(model);
    };
  }

  /** Until it is saved, the choice would stand for the file's former attestation, or for none. */
  protected override saveAnswer(
    { jumper, model: { patient } }: ShowOptions<Model, Data>,
    { amc, amcSupport }: Data,
    callback: (isSaved: boolean) => void,
  ): void {
    // Saving needs the choice of the file, a typed record, a patient and a jumper. Otherwise there
    // is nothing to save here, and the answer counts as saved.
    if (amc === SelectPatientFileAmc && amcSupport && patient && jumper) {
      const attestation = toObservable(buildWithProperties(amcSupport, PatientAmcSupport));
      jumper._navigationManager.whileEditing(callback, [false], (done) =>
        saveOnPatient(AmcSupportType.Attestation, patient, attestation, (isSaved) => done(isSaved)),
      );
    } else callback(true);
  }
}

/** A refused attestation stays on the file. A prescription that shares the record would send its old version back. */
function followFile(model: Model): void {
  const [prescription, onFile] = [model.getPrescription(), model.patient?.AttestationAmcSupport];
  // Nothing to align unless the prescription's support bears the same identifier as the file's
  // attestation.
  if (!onFile?.Id || prescription?.AmcSupport?.Id !== onFile.Id) return;
  // The file's record takes over the prescription's AMO support before it is passed on to
  // ownCopyIfAnswered.
  onFile.setAmoSupport(prescription.AmoSupport ?? null);
  prescription.AmcSupport = ownCopyIfAnswered(onFile);
  prescription.AmcSupportId = prescription.AmcSupport?.Id ?? null;
}
