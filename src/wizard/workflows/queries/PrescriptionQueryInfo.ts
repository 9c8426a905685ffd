/*
 * Base of the queries for prescription summaries: subclasses supply the reason, and it is added
 * when the query is serialised.
 */
import type { PrescriptionQueryReason } from "../../../codes/prescriptions/PrescriptionQueryReason.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { ModelObject } from "../../../foundation/model/ModelObject.js";

/** Says which prescriptions, or whose, the server is to summarise, and why. */
export abstract class PrescriptionQueryInfo extends ModelObject {
  static readonly QUERY_REASON = "QueryReason";

  PatientId?: string | null;
  PrescriptionIds?: string[] | null;
  /** The invoicing limit date. */
  LimitDateTime?: Date | null;
  IncludeInvoicedRdvs?: boolean;

  abstract getQueryReason(): PrescriptionQueryReason;

  override jsonReplacer(): Record<string, unknown> {
    // Comes after the inherited fields, so the reason from getQueryReason wins over a field with
    // the same name.
    return { ...super.jsonReplacer(), [PrescriptionQueryInfo.QUERY_REASON]: this.getQueryReason() };
  }

  isActionOnPatient(): boolean {
    // A patient id takes precedence, even if PrescriptionIds is filled too.
    return !Guid.isNullOrEmpty(this.PatientId);
  }
}
