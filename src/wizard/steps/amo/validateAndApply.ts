/*
 * Validates the AMO data screen through callbacks, since a question to the user can stand between
 * the press and the result. A possible loss of the complementary is settled first, then the checks
 * run, and the writing of the supports stands last in the chain. The support is built twice by the
 * same builder: once only to be compared with the complementary, and again to be stored. The
 * choice made in the question travels as dropsAmc to the writing step, which either removes the
 * complementary or ties it to the new support.
 */
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { textButton } from "../../../foundation/messages/textButton.js";
import { isSameValue } from "../../../foundation/objects/comparer.js";
import * as AmcSupportManager from "../../../invoicing/amc/AmcSupportManager.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import type { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import type { ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { questionBox, runSteps, silentFailure, success } from "../../../services/popups/inputsValidation.js";
import { globals } from "../../../shared.js";
import { AmcSupportInputsValidator } from "../../validation/coverage/AmcSupportInputsValidator.js";
import type { AmoSupportCallback } from "./AmoSupportBuilder.js";
import type { SelectAmoDatasToEditJPCModel } from "./SelectAmoDatasToEditJPCModel.js";
import { SelectAmoDatasToEditJPCModelAmoBuilder } from "./SelectAmoDatasToEditJPCModelAmoBuilder.js";
import { isFromADRi, isOfFormerFund, isSameEntry } from "./supportSources.js";

type Model = SelectAmoDatasToEditJPCModel;

const { Ok, Cancel } = DialogResult;

/** Checks the AMO data screen, and only then gives the prescription its supports. */
export function validateAndApply(model: Model, callback: ValidateCallback): void {
  // Read before anything is written: the support applied below can change the answer, and the
  // comparison at the end needs the state from before.
  const hadAld = model.prescription.isAldCoverage();
  confirmAmcLoss(model, (goesOn, dropsAmc) => {
    // The user has cancelled or the support could not be built, so the failure is reported without
    // a further message.
    if (!goesOn) return callback(silentFailure());
    // A web page validates the coverage form itself.
    const checksCoverage = model.uiEditAmoCoverageDatas && !globals.KelmConfig.isInHtml;
    // The steps that only check come before the one that writes, so keep applyToPrescription at
    // the end.
    runSteps(
      [
        (report) => (checksCoverage ? model.coverageModel.checkInputs(report) : report(success())),
        (report) => report(model.validateMaternityOtherDate()),
        (report) => report(model.validateBeneficiaryAmoServiceCode()),
        (report) => applyToPrescription(model, dropsAmc, (isApplied) => report(new InputsValidationResult(isApplied))),
      ],
      (result) => {
        // An ALD that the rights now show is no longer forced.
        if (result.success && !hadAld && model.prescription.isAldCoverage()) model.prescription.resetAldForcing();
        callback(result);
      },
    );
  });
}

/**
 * A new builder for each call, so that each build starts from the model as it is then.
 */
const buildSupport = (model: Model, callback: AmoSupportCallback) =>
  new SelectAmoDatasToEditJPCModelAmoBuilder(model).buildAmoSupport(callback);

const isCompatible = ({ context }: Model, amc: AmcSupportBase | null | undefined, amo: AmoSupport | null | undefined) =>
  new AmcSupportInputsValidator(context, false).isADRiAmcSupportCompatible(amc, amo);

/** A complementary from the rights service can't always stay when the service's mandatory rights are ignored. */
function confirmAmcLoss(model: Model, callback: (goesOn: boolean, dropsAmc: boolean) => void): void {
  // While the rights are in use there is nothing to lose: go on, and drop nothing.
  if (!model.isVitaleADRiDatasIgnored()) {
    callback(true, false);
    return;
  }
  // This support serves the comparison only and is not put on the prescription.
  buildSupport(model, (isBuilt, support) => {
    // A failed build hands its false on as goesOn and so ends the validation; a compatible
    // complementary goes on and is kept.
    if (!isBuilt || isCompatible(model, model.prescription.AmcSupport, support)) return callback(isBuilt, false);
    const ofService = globals.KelmConfig.adriServiceNameWithPreposition;
    // Accepting gives (true, true), so the complementary is removed later, in applyToPrescription;
    // cancelling gives (false, false) and leaves it in place.
    showAndCallback(
      questionBox({
        title: `Mutuelle ${ofService} incompatible`,
        message:
          `En ignorant les droits ${ofService}, la mutuelle actuellement sélectionnée provenant de ce même service sera également ignorée.` +
          "\n\nEn cas de besoin, vous pouvez indiquer une autre mutuelle dans l'onglet « AMC » de la prescription.",
        buttons: [textButton(`Ignorer la mutuelle ${ofService}`, Ok, "delete"), textButton("Annuler", Cancel, "close")],
        answers: { [Ok]: () => callback(true, true), [Cancel]: () => callback(false, false) },
      }),
    );
  });
}

function applyToPrescription(model: Model, dropsAmc: boolean, callback: (success: boolean) => void): void {
  const { prescription } = model;
  buildSupport(model, (isBuilt, built) => {
    // A build that succeeds without giving a support counts as a failure too, as the lines below
    // read its Id.
    if (!isBuilt || !built) return callback(false);
    const support = preferStored(model, built);
    if (model.uiEditAmoCoverageDatas) model.coverageModel.applyCardUse();
    // The record and its id change together, otherwise the prescription would point to two
    // different supports.
    prescription.AmoSupport = support;
    prescription.AmoSupportId = support.Id;
    prescription.IgnoreADRiDatas = model.uiIgnoreVitaleADRiDatas;
    // Called after the assignment above because it reads the support back from the prescription.
    updateADRiAmcSupport(model, (isUpdated) => {
      if (!isUpdated) return callback(false);
      // A complementary that stays must refer to the support just stored, which may be the former
      // record or the built one.
      if (dropsAmc) prescription.removeAmcSupport();
      else prescription.AmcSupport?.setAmoSupport(support);
      callback(true);
    });
  });
}

/**
 * An entry that says nothing new leaves a stored prescription its record, be it shared or its own. A new one shares
 * that of the patient's file, so that its care follows the patient's rights; only free care is granted for itself.
 */
function preferStored({ prescription, storedSupport }: Model, built: AmoSupport): AmoSupport {
  // The patient's file is a candidate only when the prescription has no support of its own and the
  // entry grants no free care. Free care therefore never lands on the shared record by this path.
  const stored = storedSupport ?? (built.SmgSupport ? null : prescription.Patient?.AmoSupport);
  // Rights from the service on either side make the built support win, without comparing the
  // entries.
  if (!stored || isFromADRi(stored) || isFromADRi(built)) return built;
  // The stored record belongs to a former fund and the entry does not, so the entry replaces it.
  if (isOfFormerFund(prescription, stored) && !isOfFormerFund(prescription, built)) return built;
  // A missing amount equals zero: undefined against 0 is the same free care, 50 against 0 is not.
  const isSameFreeCare = stored.SmgSupport === built.SmgSupport && (stored.SmgAmount ?? 0) === (built.SmgAmount ?? 0);
  // A phone enters the birth alone, but a page can change this end too.
  const isSameMaternity = isSameValue(stored.MaternityRiskEndDate, built.MaternityRiskEndDate);
  return isSameFreeCare && isSameMaternity && isSameEntry(prescription, stored, built) ? stored : built;
}

/** The complementary that the next step offers as the rights service's. */
function updateADRiAmcSupport(model: Model, callback: (success: boolean) => void): void {
  const { prescription } = model;
  const { AmoSupport: amo, Patient: patient } = prescription;
  // Without service rights on both the support and the patient, no new complementary is built. The
  // one already offered is only removed if it doesn't fit the support now stored.
  if (!isFromADRi(amo) || !patient?.isADRiQueryResult()) {
    if (!isCompatible(model, prescription.ADRiAmcSupport, amo)) prescription.removeADRiAmcSupport();
    callback(true);
    return;
  }
  AmcSupportManager.buildAmcSupportFromVitaleADRi(patient, true, (isBuilt, amc) => {
    // A successful build may find no complementary; the record and its id are then emptied
    // together. A failed one leaves both as they were and reports the failure.
    if (isBuilt) Object.assign(prescription, { ADRiAmcSupport: amc, ADRiAmcSupportId: amc?.Id ?? null });
    callback(isBuilt);
  });
}
