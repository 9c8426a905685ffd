/*
 * Checks the acts that restrict each other: daily packages, topical analgesia with heavy
 * dressings, and the acts of an IPA prescription. Two of the checks answer at once with null or a
 * failure. The other two may return a question instead, and its buttons decide later: going on
 * sets a flag on the prescription or treatment and restarts the validation, while cancelling hands
 * a silent failure to the callback. The restarted run meets the same check again, and the flag is
 * what lets it through.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { RatioHelper } from "../../../codes/acts/RatioHelper.js";
import { isCndaMode } from "../../../codes/runtime/isCndaMode.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { max } from "../../../foundation/lists/ordering.js";
import { distinct } from "../../../foundation/lists/querying.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { textButton } from "../../../foundation/messages/textButton.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { associationMessageTitle, controlUseOfIpaMessage } from "../../../rules/ngap/checks/controlTexts.js";
import { BasicInformationForDerogation } from "../../../rules/ngap/ranking/BasicInformationForDerogation.js";
import { NgapDerogation } from "../../../rules/ngap/ranking/NgapDerogation.js";
import {
  ask,
  type Finding,
  failure,
  silentFailure,
  type ValidateCallback,
} from "../../../services/popups/inputsValidation.js";
import type { InputsValidator } from "../InputsValidator.js";
import { getPassages, passageText } from "./passages.js";

const { Ok, Yes, Cancel } = DialogResult;

/**
 * Deleted acts are left out, so a package that was removed neither conflicts with another nor
 * counts as invoiced.
 */
const getPackages = (treatment: Treatment): TreatmentCare[] =>
  treatment.getNotDeletedTreatmentCares().filter((care) => AllowanceCode.isBsxCode(care.AllowanceCode));

/** A patient's dependence has one level, so one of the three daily packages. */
export function validateBSxRule(treatment: Treatment, prescription: Prescription): Finding {
  // The treatment may be the edited copy of one that the prescription still holds.
  const isFormerVersion = ({ Id }: Treatment) => !Guid.isNullOrEmpty(Id) && Id === treatment.Id;
  // Without this filter, changing an act from BSA to BSB would fail, because the stored version
  // would still contribute its BSA. A treatment with an empty Id excludes nothing.
  const others = prescription.getNotDeletedTreatments().filter((other) => !isFormerVersion(other));
  // Codes are counted, not acts: three BSA acts give 1 and pass, a BSA and a BSC give 2 and fail,
  // and no package gives 0.
  if (distinct([...others, treatment].flatMap(getPackages), (care) => care.AllowanceCode).length <= 1) return null;
  return failure(
    "TreatmentCares",
    "On ne peut saisir <strong>qu'un type d'acte BSx</strong> par patient et par jour.<br/><br/>Votre prescription ne peut contenir que des actes BSA ou que des actes BSB ou que des actes BSC.",
    "Saisie incohérente concernant les actes BSA, BSB ou BSC",
  );
}

/** A package is entered at each passage and invoiced once a day: with none left automatic, nothing is invoiced. */
export function validateBSxRatioRule(
  validator: InputsValidator,
  treatment: Treatment,
  prescription: Prescription,
  callback: ValidateCallback,
): Finding {
  // The flag is set by the Yes answer below. Without this exit the restarted validation would ask
  // the same question again.
  if (prescription.BsxRatioForcing || isCndaMode()) return null;
  const packages = getPackages(treatment);
  // The ratio compared is the one the helper derives from both stored fields, not InvoicingRatio
  // alone.
  const isAutomatic = (care: TreatmentCare) =>
    RatioHelper.toEditableRatio(care.InvoicingRatio, care.AutomaticInvoicingRatio) === Ratio.Automatic;
  // One automatic package is enough. The test for an empty list is needed because some() is false
  // on it, which would lead to a question about no act.
  if (packages.length === 0 || packages.some(isAutomatic)) return null;
  // The message names a single code. Once validateBSxRule has passed, the packages share one, so
  // max merely picks it.
  const code = max(packages, (care) => care.AllowanceCode);
  return ask({
    title: "Règles de facture incohérentes",
    message:
      `Attention, tous les actes <strong>${code}</strong> de cette prescription ont la règle de facture "<strong>Ne pas facturer</strong>".<br><br>` +
      `Pour facturer ce patient, il faudra qu'au <strong>moins un acte</strong> ${code} par jour soit en règle de facture "<strong>Automatique</strong>".`,
    buttons: [textButton("Modifier la saisie", Cancel, "close"), textButton("Enregistrer quand même", Yes, "floppy-o")],
    answers: {
      // The flag must be set before the restart, which reads it. The callback isn't called here,
      // since the restarted validation takes over.
      [Yes]: () => {
        prescription.BsxRatioForcing = true;
        validator._restartValidate(prescription);
      },
      [Cancel]: () => callback(silentFailure()),
    },
  });
}

/** A topical analgesia only cumulates at full rate with its own heavy dressing. */
export function validatePansementsLourdsAnalgesieAssociation(
  validator: InputsValidator,
  treatment: Treatment,
  prescription: Prescription,
  callback: ValidateCallback,
): Finding {
  // The check of the acts reports a missing hour, and the passages are known after that.
  const arePassagesKnown =
    treatment.isRdvCareDurationType() || treatment.getNotDeletedTreatmentCares().every(passageText);
  // passageText is empty for a missing hour, so one such act makes every() false and postpones the
  // question. Treatments by sessions don't need hours, because getPassages puts their acts into
  // one group.
  if (treatment.aTXAndPLXasked || !arePassagesKnown) return null;
  // Only the first passage with a message is asked about. The answer Ok sets the flag for the
  // whole treatment, so it covers the other passages too.
  const message = getPassages(treatment).map(describeBadPair).find(Boolean);
  if (!message) return null;
  return ask({
    title: associationMessageTitle,
    message,
    buttons: [textButton("Poursuivre", Ok, "check"), textButton("Corriger", Cancel, "close")],
    icon: MessageBoxIcon.Question,
    answers: {
      [Ok]: () => {
        treatment.aTXAndPLXasked = true;
        validator._restartValidate(prescription);
      },
      [Cancel]: () => callback(silentFailure()),
    },
  });
}

/**
 * Acts without an ngap can't be described to the derogation rules and are dropped. The others are
 * judged together, so two acts matter to each other only within the same passage.
 */
const describeBadPair = (cares: readonly TreatmentCare[]): string | null =>
  new NgapDerogation().needInformForBadUseOfActe(
    cares.flatMap(({ ngap, AllowanceCode: code }) => (ngap ? [new BasicInformationForDerogation(ngap, code)] : [])),
  );

export function validateIpaRules(treatment: Treatment, prescription: Prescription): Finding {
  // The limit is one such act per passage: two at 08h00 fail, while one at 08h00 and one at 18h00
  // pass. Outside sessions, getPassages omits acts without an hour, so they aren't counted.
  const countIpaActs = (cares: TreatmentCare[]) =>
    cares.filter((care) => AllowanceCode.isPaiCode(care.AllowanceCode)).length;
  if (!prescription.isIPA() || getPassages(treatment).every((cares) => countIpaActs(cares) <= 1)) return null;
  return failure("TreatmentCares", controlUseOfIpaMessage, "Saisie des actes incohérente");
}
