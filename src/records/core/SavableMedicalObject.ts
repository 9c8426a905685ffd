import * as Guid from "../../foundation/identifiers/Guid.js";
import { getInstanceOf } from "../../foundation/objects/Type.js";
import type { SaveResult } from "../../foundation/requests/SaveResult.js";
import { globals } from "../../shared.js";
import { MedicalObject } from "./MedicalObject.js";

/** A record that saves itself. */
export class SavableMedicalObject extends MedicalObject {
  /** The user has corrected the record since its last save. */
  medicalObjectUpdatedForSavingToServer = false;

  /** `force` saves over what someone else changed meanwhile. The caller shows a failure. */
  saveMedicalObjectToServer(force: boolean, callback: (result: SaveResult<SavableMedicalObject>) => void): void {
    const dataClass = getInstanceOf<SavableMedicalObject>(this);
    const request = { url: `${dataClass.name}/SaveItem`, params: { _toSave: this }, dataClass, force };
    globals.KelmTools.Ajax.saveItem(request, (result) => {
      if (result.isSuccess()) {
        if (result.Item?.TimeStampDatas) this.takeIdentity(result.Item);
        else result.refuse();
      }
      callback(result);
    });
  }

  private takeIdentity(saved: MedicalObject): void {
    this.medicalObjectUpdatedForSavingToServer = false;
    this.TimeStampDatas = saved.TimeStampDatas;
    // Without it, the next save would create the record a second time.
    if (Guid.isNullOrEmpty(this.Id)) this.Id = saved.Id;
  }
}
