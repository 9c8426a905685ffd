import { ParameterType } from "../../codes/runtime/ParameterType.js";
import * as Dates from "../../foundation/dates/Dates.js";
import { addProperties } from "../../foundation/model/Prototype.js";
import { globals } from "../../shared.js";
import type { InputProblem } from "../core/InputProblem.js";
import { type EditionCallback, ParameterBase } from "./ParameterBase.js";
import { ParameterWithDefault } from "./ParameterWithDefault.js";
import { toReceivedTime } from "./receivedTime.js";

/** The values proposed during the tests of the SESAM-Vitale approval centre. */
export class CndaParameter extends ParameterWithDefault {
  static readonly saveUrl = "Parameter/SaveCndaParameter";

  /** Once saved, the engine takes it as today. */
  SystemDate?: Date | null;
  VitaleReadReferenceDate?: Date | null;
  PrescriptionDate?: Date | null;
  /** The act that a new prescription starts with. */
  FirstCareNgapId?: string | null;
  FirstCareHour?: Date | null;

  /** The record of the configuration, created where there is none yet. */
  static current(): CndaParameter {
    globals.KelmConfig.cndaParams ??= new CndaParameter();
    return globals.KelmConfig.cndaParams;
  }

  static getDefault(): CndaParameter {
    return new CndaParameter();
  }

  static override show(): void {
    const settings = CndaParameter.current();
    ParameterBase._showParamsPopup("Parameter/CndaParameter", CndaParameter.saveUrl, settings, (isSaved) => {
      if (isSaved) applySystemDate(settings);
    });
  }

  /** A failure is shown before the callback hears of it. */
  static save(settings: CndaParameter, callback: EditionCallback): void {
    ParameterBase._saveParams(CndaParameter.saveUrl, settings, (result) => {
      if (!result.isSuccess()) return result.showError(() => callback(false));
      addProperties(result.Item, settings);
      applySystemDate(settings);
      callback(true);
    });
  }

  getParameterType(): ParameterType {
    return ParameterType.CndaParameter;
  }

  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    if (this.FirstCareHour != null) this.FirstCareHour = toReceivedTime(this.FirstCareHour);
  }

  save(callback: EditionCallback): void {
    CndaParameter.save(this, callback);
  }

  protected override _findInputProblem(): InputProblem | null {
    if (Dates.isNullOrEmpty(this.SystemDate)) return null;
    if (Dates.compare(this.PrescriptionDate, this.SystemDate) > 0) {
      const message = "La date de prescription ne peut pas être postérieure à la date système.";
      return ["PrescriptionDate", message, "Date de prescription postérieure"];
    }
    if (Dates.compare(this.VitaleReadReferenceDate, this.SystemDate) <= 0) return null;
    const message = "La date de référence pour lire la carte Vitale ne peut pas être postérieure à la date système.";
    return ["VitaleReadReferenceDate", message, "Date de référence postérieure"];
  }
}

/** Without a date, the engine follows the device's clock again. */
function applySystemDate({ SystemDate }: CndaParameter): void {
  globals.KelmConfig.dateNow = Dates.isNullOrEmpty(SystemDate) ? null : SystemDate;
}
