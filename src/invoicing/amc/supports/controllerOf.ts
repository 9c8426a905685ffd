import { AmcSupportType } from "../../../codes/amc/AmcSupportType.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";

/** The server's controller that shows and saves a kind of support. */
export const controllerOf = chooseBy<AmcSupportType, string>("svEnums.AmcSupportType", {
  [AmcSupportType.Attestation]: "AmcSupport",
  [AmcSupportType.VitaleAmc]: "VitaleAmc",
  [AmcSupportType.VitaleMutual]: "VitaleMutual",
  [AmcSupportType.VitaleBeneficiaryAmoService]: "VitaleBeneficiaryAmoService",
});
