/*
 * Builds the optional complements of an invoice line from the line and its group 16X0, which must
 * already have its P01. Each function returns null when the line has nothing to declare.
 */
import { TreatmentCareAgreementResponse } from "../../../codes/acts/TreatmentCareAgreementResponse.js";
import { TopPreventionPlan } from "../../../codes/amo/TopPreventionPlan.js";
import type { Group16X0 } from "../../groups/items/Group16X0.js";
import { Group1840 } from "../../groups/items/Group1840.js";
import { Group2000 } from "../../groups/items/Group2000.js";
import { Group2010 } from "../../groups/items/Group2010.js";
import { Group2030 } from "../../groups/items/Group2030.js";
import type { InvoiceItem } from "../line/InvoiceItem.js";
import { dateField, filled } from "./assembling.js";

// Each repeats the number of the line's group.

/** The prior agreement. A refused one is declared in group 1321 instead. */
export function toGroup1840(line: InvoiceItem, { P01 }: Group16X0): Group1840 | null {
  // A required agreement that is missing altogether still gives a group, with P02 and P03 empty.
  const { ResponseCode, SendDate } = line.TreatmentCareAgreement ?? {};
  if (!line.AgreementRequired || ResponseCode === TreatmentCareAgreementResponse.Refused) return null;
  return filled(Group1840, { P01, P02: ResponseCode ?? "", P03: dateField(SendDate), P04: "" });
}

/**
 * An empty forcing code counts as none, here and for the AMC.
 */
export const toGroup2000 = ({ AmoForcingCode }: InvoiceItem, { P01 }: Group16X0): Group2000 | null =>
  AmoForcingCode ? filled(Group2000, { P01, P02: AmoForcingCode }) : null;

export const toGroup2010 = ({ AmcForcingCode }: InvoiceItem, { P01 }: Group16X0): Group2010 | null =>
  AmcForcingCode ? filled(Group2010, { P01, P02: AmcForcingCode }) : null;

/**
 * Only null or undefined means no prevention: an empty qualifier would still give a group, unlike
 * an empty forcing code.
 */
export const toGroup2030 = ({ PreventionQualifier }: InvoiceItem, { P01 }: Group16X0): Group2030 | null =>
  PreventionQualifier == null ? null : filled(Group2030, { P01, P02: TopPreventionPlan.Yes, P03: PreventionQualifier });
