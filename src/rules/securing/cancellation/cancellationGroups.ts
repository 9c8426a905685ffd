/*
 * Reads the stored input groups of the initial DRE and adapts them for its cancellation: the
 * accounting way, the date and, when the securing type changes, the proof of rights. The result is
 * a freshly deserialised object, so changing it leaves the stored text as it was.
 */
import { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import { InvoiceAccountingWay } from "../../../codes/invoices/InvoiceAccountingWay.js";
import { isDegradedInvoicing } from "../../../codes/secureTypes/secureTypeRequirements.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import { FseDre } from "../../../records/flows/FseDre.js";
import { getFsvFieldValueString, toFsvDate } from "../../../records/groups/formats/fsvFields.js";
import { Group1420 } from "../../../records/groups/header/Group1420.js";
import type { STSAssistanceContent } from "../../../records/groups/sts/STSAssistanceContent.js";
import type { DreCancelationContext } from "./DreCancelationContext.js";

/** The groups of the initial DRE, turned into those of its cancellation of today. */
export function cancellationGroups(context: DreCancelationContext): STSAssistanceContent {
  const groups = context.GroupInputData ? FseDre.deserializeFsvGroups(context.GroupInputData) : null;
  // An empty P05 is refused like a missing one, since the next step builds on its first
  // characters.
  if (!groups?.G1321?.P05) {
    throw new InvalidOperationException(
      "Le « Groupe 1321 » ou la propriété « Zone 2 » son introuvable dans les données d'entrées.",
    );
  }
  // Keeps the first three characters and replaces the rest: "1234" becomes "123" followed by the
  // cancellation code.
  groups.G1321.P05 = groups.G1321.P05.slice(0, 3) + InvoiceAccountingWay.AmcCancellation;
  if (groups.G1110) groups.G1110.P03 = toFsvDate(dateNow());

  const type = context.cancelationDreSecureType;
  // With an unchanged type, G1420 stays exactly as the initial DRE had it, present or not.
  if (type === context.SecureType) return groups;
  // Where the Vitale card doesn't sign, the proof of the rights is named.
  if (isDegradedInvoicing(type)) groups.G1420 ??= vitaleCardAsProof();
  else groups.removeGroup(1420);
  return groups;
}

const vitaleCardAsProof = (): Group1420 =>
  Object.assign(new Group1420(), { P01: getFsvFieldValueString(RightsSupportType.VitaleCard, 1), P02: "", P03: "" });
