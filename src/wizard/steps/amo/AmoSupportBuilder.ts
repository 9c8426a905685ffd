import * as Guid from "../../../foundation/identifiers/Guid.js";
import { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { clonePatientAmoSupport } from "../../routing/amoSupportCloning.js";
import { isFromADRi, sharesPatientSupport } from "./supportSources.js";

/** A success always comes with a support. */
export type AmoSupportCallback = (success: boolean, support: AmoSupport | null) => void;

/** Decides which AMO support a prescription carries: what was edited, the rights service's, or the patient's own. */
export abstract class AmoSupportBuilder {
  constructor(readonly prescription: Prescription) {}

  abstract isSomethingEdited(): boolean;

  abstract buildAmoSupportIfSomethingEdited(callback: AmoSupportCallback): void;

  abstract isVitaleADRiDatasIgnored(): boolean;

  /** Empties the edits whose tick is off. */
  abstract clearDatas(): void;

  /** The caller puts the support on the prescription. */
  buildAmoSupport(callback: AmoSupportCallback): void {
    const { prescription } = this;
    const choose = (support: AmoSupport | null) =>
      callback(true, keepFreeCare(support ?? usualSupport(prescription), prescription));

    if (this.isSomethingEdited()) this.buildAmoSupportIfSomethingEdited(callback);
    else if (this.isVitaleADRiDatasIgnored()) choose(null);
    else if (prescription.Patient?.isADRiQueryResult() && prescription.isElectronicSecureType()) {
      prescription.buildAmoSupportFromVitaleADRi((isBuilt, built) => (isBuilt ? choose(built) : callback(false, null)));
    } else choose(isFromADRi(prescription.AmoSupport) ? prescription.AmoSupport : null);
  }
}

const usualSupport = ({ Patient: patient }: Prescription): AmoSupport =>
  patient?.AmoSupport ?? Object.assign(new AmoSupport(), { Id: Guid.newGuid() });

/** An agreement for free care (SMG) holds for one prescription: on the patient's support, the next would inherit it. */
function keepFreeCare(chosen: AmoSupport, prescription: Prescription): AmoSupport {
  const previous = prescription.AmoSupport;
  if (!previous?.SmgSupport) return chosen;
  const needsCopy = chosen === prescription.Patient?.AmoSupport && !sharesPatientSupport(prescription);
  const support = needsCopy ? clonePatientAmoSupport(prescription) : chosen;
  support.applySmgInfos(previous);
  return support;
}
