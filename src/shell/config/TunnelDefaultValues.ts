import { SecureType } from "../../codes/secureTypes/SecureType.js";

/** What one run of the wizard starts with. */
export class TunnelDefaultValues {
  secureType = SecureType.None;
  readHpFromCard = false;
  hpToLoadId = "";
  autoUpdateIfOnePatient = false;

  // Prescription.
  prescriberId = "";
  prescriptionDate: Date | null = null;
  isolatedCare: boolean | null = null;
  privacyAccident: boolean | null = null;
  amoThirdPaying: boolean | null = null;
  amcThirdPaying: boolean | null = null;

  // Prior agreement (DEP).
  isDep: boolean | null = null;
  depResult = "";
  depDate = new Date(1901, 0, 1);

  // Act.
  allowanceAddingMode = 0;
  careBeginHpExecuteId = "";
  allowanceDate: Date | null = null;
  allowanceHour: string | null = null;
  allowanceQuantity = 0;
  allowanceCode = "";
  allowanceCoefficient = 0;
}
