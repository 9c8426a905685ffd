import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { eNgapType } from "../../../codes/acts/eNgapType.js";
import { NgapStateHelper } from "../../../codes/acts/NgapState.js";
import { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { Ngap } from "../../../records/acts/ngap/Ngap.js";
import { globals } from "../../../shared.js";
import { PrescriptionJPCModel } from "../models/PrescriptionJPCModel.js";
import { NgapListFilter } from "./NgapListFilter.js";

const toNgapType = chooseBy<ePrescriptionType, eNgapType>("KelmEnums.ePrescriptionType", {
  [ePrescriptionType.Standard]: eNgapType.Standard,
  [ePrescriptionType.RemoteInspection]: eNgapType.RemoteInspection,
  [ePrescriptionType.IPA]: eNgapType.IPA,
});

/** Base of the models in which acts are chosen: that of a treatment and that of one act. */
export class TreatmentCareJPCModel extends PrescriptionJPCModel {
  /** Without a date, also the acts that aren't in force. A failure is shown, and only `onFailure` hears of it. */
  getNgaps(applicationDate: Date | null | undefined, callback: (ngaps: Ngap[]) => void, onFailure?: () => void): void {
    const params = new NgapListFilter(this.prescription.SecureType, this.getNgapType());
    globals.KelmTools.Ajax.getItemResult({ url: "Ngap/ReadDatas", params, dataClass: [Ngap] }, (result) => {
      if (!result.isSuccess()) return result.showMessage(() => onFailure?.());
      const ngaps = result.Data ?? [];
      if (!applicationDate) return callback(ngaps);
      const inForce = ngaps.filter((ngap) => ngap.isInForce(applicationDate));
      const allowances = this.context.treatmentEditingContext?.allowances;
      callback(NgapStateHelper.getActiveNgap(inForce, applicationDate, allowances));
    });
  }

  /** A prescription outside the nomenclature only takes acts that are outside it too. */
  ngapFilter(items: Ngap[], applicationDate: Date): Ngap[] {
    if (!SecureTypeHelper.isHnSecureType(this.context.currentTreatment.SecureType)) return items;
    return items.filter((ngap) => ngap.getProperRule(applicationDate).AllowanceCodeList === AllowanceCode.HN);
  }

  getNgapType(): eNgapType {
    return toNgapType(this.prescription.Type);
  }
}
