import { eBdkType } from "../../../codes/prescriptions/eBdkType.js";
import { MedicalObject } from "../../core/MedicalObject.js";
import type { BdkSynth } from "./BdkSynth.js";

/** A physiotherapy diagnostic assessment (bilan diagnostic kinésithérapique), attached to a care act. */
export class BDK extends MedicalObject {
  static readonly properties = { InvoicingDate: "InvoicingDate", Type: "Type" } as const;

  Type: eBdkType | null = eBdkType.Initial;
  /** The date of the assessment. */
  InvoicingDate: Date | null = null;
  /** A received one stays plain data until its editor replaces it. */
  BdkSynth: Partial<BdkSynth> | null = null;
}
