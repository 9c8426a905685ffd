/*
 * Carries one planned act with the two states that govern its look, invoicing and done. The
 * display text isn't stored: it is worked out from the current fields on every call, by the same
 * formatting as the prescription's descriptions.
 */
import type { eRdvTreatmentCareState } from "../../../codes/planning/eRdvTreatmentCareState.js";
import type { eRtcDoneState } from "../../../codes/planning/eRtcDoneState.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { ModelObject } from "../../../foundation/model/ModelObject.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { formatForState } from "./actStates.js";

/** An act that is planned for an appointment. */
export class RdvTreatmentCareItem extends ModelObject {
  Id?: string;
  /** The act's treatment. */
  TrtId?: string;
  Description?: string | null;
  IsInvoiced?: boolean;
  State?: eRdvTreatmentCareState;
  DoneState?: eRtcDoneState | null;
  IsBdk?: boolean;

  override ctorMappings(received: unknown): CtorMappings {
    // Keeps the description a string whatever its text looks like.
    return { ...super.ctorMappings(received), Description: new CtorMappingInfoObject(String) };
  }

  /**
   * Returns markup with the description already escaped, so it must not be escaped again.
   */
  uiGetHtml(): string {
    return formatForState(this);
  }

  getTreatmentId(): string | undefined {
    return this.TrtId;
  }
}
