import { eAmoCodeComponentLength } from "../../../codes/amo/eAmoCodeComponentLength.js";
import { RegimeCode } from "../../../codes/amo/RegimeCode.js";
import { SelectVitalWorkAccident } from "../../../codes/cards/SelectVitalWorkAccident.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { Amo } from "../../../records/amo/Amo.js";
import * as AmoHelper from "../../../records/amo/AmoHelper.js";
import { TreatmentWorkAccident } from "../../../records/prescriptions/prescription/TreatmentWorkAccident.js";
import type { VitaleAt } from "../../../records/vitale/workAccidents/VitaleAt.js";
import type { ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { TreatmentWorkAccidentInputsValidator } from "../../validation/coverage/TreatmentWorkAccidentInputsValidator.js";
import { PrescriptionJPCModel } from "../models/PrescriptionJPCModel.js";

const { RegimeCodeLength, CaisseCodeLength, CentreCodeLength } = eAmoCodeComponentLength;

/** A work accident or occupational disease (AT/MP). Null stands for a question that isn't answered or doesn't apply. */
export class EditWorkAccidentInfosJPCModel extends PrescriptionJPCModel {
  static readonly properties = {
    amoCodeExists: "amoCodeExists",
    regimeCode: "regimeCode",
    caisseCode: "caisseCode",
    centreCode: "centreCode",
    atDateExists: "atDateExists",
    atNumberExists: "atNumberExists",
    AccidentDate: "AccidentDate",
    AccidentNumber: "AccidentNumber",
    AccidentCoveredByShipOwner: "AccidentCoveredByShipOwner",
    ADRiRightsSupportCode: "ADRiRightsSupportCode",
  } as const;

  /** The code of the organisation that manages the accident, as stored; empty where that is the patient's own. */
  AmoCode: string | null;
  amoCodeExists: boolean | null;
  regimeCode: string;
  caisseCode: string;
  centreCode: string;
  atDateExists: boolean;
  AccidentDate: Date | null;
  /** Only the general regime numbers its accidents. */
  atNumberExists: boolean | null;
  AccidentNumber: string | null;
  /** Only under the seafarers' regime (ENIM). */
  AccidentCoveredByShipOwner: boolean | null;
  ADRiRightsSupportCode: string | null;

  constructor(context: InvoiceStepContext) {
    super(context, context.currentTreatment);
    const stored = this.prescription.TreatmentWorkAccident;
    this.AccidentDate = stored?.AccidentDate ?? null;
    this.atDateExists = !Dates.isNullOrEmpty(this.AccidentDate);
    this.AccidentNumber = stored?.AccidentNumber ?? null;
    this.ADRiRightsSupportCode = stored?.ADRiRightsSupportCode ?? null;

    // Without a date, an empty code is no answer of the user's.
    this.AmoCode = stored?.AmoCode === "" && !this.atDateExists ? null : (stored?.AmoCode ?? null);
    this.amoCodeExists = this.AmoCode === null ? null : this.AmoCode !== "";
    // An incomplete code is shown too, so that the user completes it.
    const codes = AmoHelper.cutAmoCode(this.AmoCode ?? "");
    this.regimeCode = codes.RegimeCode;
    this.caisseCode = codes.CaisseCode;
    this.centreCode = codes.CentreCode;

    const regime = this.getRegimeCode();
    this.atNumberExists = regime === RegimeCode.General ? this.AccidentNumber !== "" : null;
    this.AccidentCoveredByShipOwner = regime === RegimeCode.Enim ? (stored?.AccidentCoveredByShipOwner ?? null) : null;
  }

  /** The regime that decides whether the number or the ship-owner is asked for. */
  getRegimeCode(): string {
    if (this.amoCodeExists == null) return RegimeCode.None;
    return (this.amoCodeExists ? this.regimeCode : this.prescription.getRegimeCode()) ?? RegimeCode.None;
  }

  getFormattedCentreCode(): string {
    return AmoHelper.formatCentreCode(this.centreCode, this.regimeCode);
  }

  /** Takes over what the card or the rights service offers. An organisation alone has no date. */
  applyVitaleAt(this: EditWorkAccidentInfosJPCModel, entry: VitaleAt): void {
    const amo = new Amo(entry.AmoCode);
    const isAccident = entry.Id === SelectVitalWorkAccident.At1 || entry.Id === SelectVitalWorkAccident.At2;
    const isGeneral = amo.RegimeCode === RegimeCode.General;
    this.set("amoCodeExists", true);
    this.set("regimeCode", amo.RegimeCode ?? "");
    this.set("caisseCode", amo.CaisseCode ?? "");
    this.set("centreCode", amo.CentreCode ?? "");
    this.set("atDateExists", isAccident);
    this.set("AccidentDate", isAccident ? entry.Date : null);
    this.set("atNumberExists", isGeneral ? Boolean(entry.Number) : null);
    this.set("AccidentNumber", isGeneral ? entry.Number : "");
    this.set("AccidentCoveredByShipOwner", amo.RegimeCode === RegimeCode.Enim ? false : null);
    this.set("ADRiRightsSupportCode", entry.ADRiRightsSupportCode);
  }

  override validateInputs(callback: ValidateCallback): void {
    const { prescription, amoCodeExists, atNumberExists } = this;
    const entered = {
      AccidentDate: this.AccidentDate,
      AmoCode: answered(amoCodeExists, this.joinAmoCode()),
      AccidentNumber: answered(atNumberExists, this.AccidentNumber ?? ""),
      AccidentCoveredByShipOwner: this.AccidentCoveredByShipOwner,
    };
    const validator = new TreatmentWorkAccidentInputsValidator(this.context, false);
    const result = validator.validate(entered, prescription, amoCodeExists, atNumberExists);
    if (result.success) {
      const regime = this.getRegimeCode();
      prescription.TreatmentWorkAccident = Object.assign(
        prescription.TreatmentWorkAccident ?? new TreatmentWorkAccident(),
        {
          ...entered,
          AccidentNumber: regime === RegimeCode.General ? entered.AccidentNumber : "",
          AccidentCoveredByShipOwner: regime === RegimeCode.Enim && entered.AccidentCoveredByShipOwner === true,
          ADRiRightsSupportCode: this.ADRiRightsSupportCode,
        },
      );
    }
    callback(result);
  }

  /** Blanks keep each part in its place, so that the validator can name the incomplete one. */
  private joinAmoCode(): string {
    const pad = (part: string | null, length: number) => (part ?? "").padEnd(length);
    return (
      pad(this.regimeCode, RegimeCodeLength) +
      pad(this.caisseCode, CaisseCodeLength) +
      pad(this.centreCode, CentreCodeLength)
    );
  }
}

/** The text that goes with a yes, an empty one for a no, and null without an answer. */
function answered(exists: boolean | null, text: string): string | null {
  if (exists == null) return null;
  return exists ? text : "";
}
