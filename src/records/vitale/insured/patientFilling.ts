import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { eVitaleDataSource, eVitaleDataSourceHelper } from "../../../codes/cards/eVitaleDataSource.js";
import type { AmoRateGettingContext } from "../../../invoicing/referenceData/AmoRateGettingContext.js";
import { engine } from "../../../shared.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import type { Patient } from "../../people/patients/Patient.js";
import { clearEndedAld } from "../beneficiary/clearEndedAld.js";
import { loadCoverageTexts } from "../beneficiary/loadCoverageTexts.js";
import { endingOnce } from "../patientFile/endingOnce.js";
import { chosenBeneficiary } from "./chosenBeneficiary.js";
import type { VitaleGeneric } from "./VitaleGeneric.js";

type Done = (success: boolean) => void;

/** Fills a patient with the chosen beneficiary's data and saves nothing. What was set before a failure stays. */
export function fillPatient(this: VitaleGeneric, patient: Patient, updateNames: boolean, callback: Done): void {
  const source = eVitaleDataSourceHelper.toVitaleDataSourceFromText(this.getVitaleDataSource());
  const message = `Mise à jour du Patient avec les données ${source}...`;
  engine.WaitPopupMessageStackManager.pushAndOpenWaitPopup(message, callback, (close) =>
    fill(this, patient, updateNames, close),
  );
}

function fill(vitale: VitaleGeneric, patient: Patient, updateNames: boolean, close: Done): void {
  endingOnce(close, (end, resume) => {
    const beneficiary = chosenBeneficiary(vitale);
    if (isCard(vitale)) patient.VitaleRead = true;
    patient.SocialSecurityNumber = vitale.getFullSocialSecurityNumber();
    const support = keepAmoSupport(vitale, patient);
    const fillWithBeneficiary = (context: AmoRateGettingContext | null) => {
      if (!context) return end(false);
      beneficiary.updateCoverageText(vitale._getCoverageDate(), support, context);
      clearEndedAld(beneficiary, vitale._getCoverageDate(), support, patient.getVitale()?.VitaleBeneficiary);
      beneficiary.fillPatientIncludingLocality(patient, updateNames, support, end);
    };
    const loadTexts = (success: boolean) => (success ? loadCoverageTexts(resume(fillWithBeneficiary)) : end(false));
    fillWithServerAmo(support, resume(loadTexts));
  });
}

const isCard = (vitale: VitaleGeneric) => vitale.getVitaleDataSource() === eVitaleDataSource.VitaleCard;

/** A patient who is still with the same fund keeps the support, and what the user entered on it. */
function keepAmoSupport(vitale: VitaleGeneric, patient: Patient): AmoSupport {
  if (patient.AmoSupport?.getAmoCode() === vitale.getAmoCode()) return patient.AmoSupport;
  const support = vitale.toAmoSupport();
  // An answer of the rights service only proves rights for a few days: the file notes an on-line consultation.
  support.AmoRightsDocumentType = isCard(vitale)
    ? AmoRightsDocumentType.VitaleCard
    : AmoRightsDocumentType.SocialInsuranceCard;
  patient.AmoSupport = support;
  return support;
}

/** Vitale data only hold a fund's codes, while the screens show its name. */
function fillWithServerAmo(support: AmoSupport, callback: Done): void {
  const { Amo } = support;
  if (!Amo || (Amo.Id && Amo.Name)) {
    callback(true);
    return;
  }
  const done = engine.WaitPopupMessageStackManager.pushAndUpdateWaitPopupMessage("Renseignement de l'AMO...", callback);
  engine.AmoSupportManager.getOrCreateAmoByAmoCode(support.getAmoCode(), (success, amo) => {
    if (success && amo) {
      support.Amo = amo;
      support.AmoId = amo.Id;
    }
    done(success);
  });
}
