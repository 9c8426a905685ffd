import { ObservableObject } from "../../../platform/ObservableObject.js";

/** The choices of the wizard's radio buttons, which a page binds as texts. */
export class RadioButtonBinding extends ObservableObject {
  editAmcSupport: string | null = null;
  allowanceAddingMode: string | null = null;
  amcSupportAction: string | null = null;
  amcConventionSelectionAction: string | null = null;
  beneficiaryAmoServiceCode: string | null = null;
  amoCmuAttestation: string | null = null;
}
