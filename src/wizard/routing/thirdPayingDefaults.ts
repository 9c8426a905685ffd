import { AmcManagementType } from "../../codes/amc/AmcManagementType.js";
import { AmcSupportAction } from "../../codes/amc/AmcSupportAction.js";
import { Mutnum } from "../../codes/amc/Mutnum.js";
import { AmoSupportedCareType } from "../../codes/amo/AmoSupportedCareType.js";
import { SecureTypeHelper } from "../../codes/secureTypes/SecureTypeHelper.js";
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import { globals } from "../../shared.js";

/** Where the patient's situation doesn't impose the AMO's third paying, the user's settings have a say on both. */
interface Proposal {
  readonly isImposed: boolean;
  /** Null where the situation says nothing of it. */
  readonly amc: boolean | null;
}

const imposed = (amc: boolean): Proposal => ({ isImposed: true, amc });
const optional = (amc: boolean | null): Proposal => ({ isImposed: false, amc });

const isAmcChosen = ({ amcSupportAction }: Prescription): boolean =>
  amcSupportAction !== AmcSupportAction.None && amcSupportAction !== AmcSupportAction.IgnoreAmcSupport;

const exempted = (prescription: Prescription) => imposed(isAmcChosen(prescription));
const stateAided = (prescription: Prescription) => (prescription.isAmcRightsOpened() ? imposed(true) : optional(false));

const propose = chooseBy<AmoSupportedCareType, Proposal, [Prescription]>("svEnums.AmoSupportedCareType", {
  [AmoSupportedCareType.None]: optional(null),
  [AmoSupportedCareType.WorkAccident]: exempted,
  [AmoSupportedCareType.Maternity]: exempted,
  [AmoSupportedCareType.Particular]: exempted,
  [AmoSupportedCareType.Prevention]: exempted,
  [AmoSupportedCareType.AllAld]: exempted,
  [AmoSupportedCareType.AnyAld]: exempted,
  // Only on paper can free care go with the complementary's third paying.
  [AmoSupportedCareType.FreeCare]: (prescription) =>
    imposed(SecureTypeHelper.isPaperSecureType(prescription.SecureType) && isAmcChosen(prescription)),
  [AmoSupportedCareType.CmuC]: stateAided,
  [AmoSupportedCareType.AmeB]: stateAided,
  [AmoSupportedCareType.AmeC]: stateAided,
  [AmoSupportedCareType.Other]: proposeForOrdinaryCare,
});

function proposeForOrdinaryCare(prescription: Prescription): Proposal {
  if (!prescription.isAmcRightsOpened()) {
    return prescription.isPotentiallyAmoThirdPaying() ? imposed(false) : optional(false);
  }
  // Rule R29.6.
  if (prescription.isAcsTpi()) return imposed(true);
  const support = isAmcChosen(prescription) ? prescription.getAmcSupport() : null;
  // Rule R29.3.b: who leaves the CMU-C keeps the AMO's third paying, and needs a real complementary for the rest.
  if (prescription.isCmuOutgoing())
    return imposed(support != null && !Mutnum.isCmuOutgoing(support.getOriginalMutnum()));
  const management = support?.getComputedManagementType();
  const { AttestationRequired, AttestationRequiredElseNoAmc } = AmcManagementType;
  return optional(management !== AttestationRequired && management !== AttestationRequiredElseNoAmc);
}

function decide(prescription: Prescription): [amo: boolean, amc: boolean] {
  if (prescription.amoThirdPayingForcingRefused) return [false, false];
  const { isImposed, amc } = propose(prescription.amoSupportedCareType ?? AmoSupportedCareType.None, prescription);
  // The complementary's own answer to a request for cover has the last word.
  const isContradicted = amc !== null && prescription.getAmcSupport()?.isPecThirdPayingModeCompatible(amc) === false;
  const isAmcPaying = isContradicted ? !amc : amc === true;
  if (isImposed) return [true, isAmcPaying];
  const settings = globals.KelmConfig.prescriptionParams;
  const isAmcProposed = isAmcPaying && settings?.AmcPayingThird === true;
  return [isAmcProposed || settings?.AmoPayingThird === true, isAmcProposed];
}

export function initThirdPayingModeToDefault(prescription: Prescription): void {
  const [amo, amc] = decide(prescription);
  // A health centre always practises the AMO's third paying.
  prescription.AmoPayingThird = amo || globals.KelmConfig.isOnlyCentreSanteHps();
  prescription.AmcPayingThird = amc;
}
