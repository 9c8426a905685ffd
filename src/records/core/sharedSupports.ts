import { isSameId } from "../../foundation/identifiers/isSameId.js";
import { toObservable } from "../../foundation/model/Observable.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { getInstanceOf } from "../../foundation/objects/Type.js";
import type { AmcSupportBase } from "../amc/support/AmcSupportBase.js";
import type { Prescription } from "../prescriptions/prescription/Prescription.js";
import { identifyAsNew } from "./identifyAsNew.js";
import type { MedicalObject } from "./MedicalObject.js";

// Prescriptions, invoices and the patient's file share their AMO and AMC supports. Each save renews the version of a
// support and of its formula, and the server refuses the next one that brings a former version.

/** Only a complementary has a formula. */
type Support = MedicalObject & Partial<AmcSupportBase>;

/** A prescription or an invoice. */
type Holder = Pick<Prescription, "Patient" | "AmoSupport" | "AmcSupport">;

const names = ["AmoSupport", "AmcSupport"] as const;

/** After a save of the patient's file, such as a read of the card. */
export function takeFileVersions(holder: Holder): void {
  for (const name of names) {
    const own = holder[name];
    const isNewer = ({ Id, TimeStampDatas }: Support) =>
      isSameId(Id, own?.Id) && TimeStampDatas !== own?.TimeStampDatas;
    const newest = supportsOfFile(holder).find(isNewer);
    if (newest) Object.assign(holder, { [name]: newest });
  }
}

/** After a save of the holder itself, or of another prescription that shares its supports. */
export function takeSavedVersions(holder: Holder, sent: Holder, saved: Holder | null | undefined): void {
  const held = [holder.AmoSupport, holder.AmcSupport, ...supportsOfFile(holder)].filter((support) => support != null);
  for (const name of names) {
    const [former, stored] = [sent[name], saved?.[name]];
    if (!former || !stored) continue;
    for (const support of held.filter((support) => isSameVersion(support, former))) takeVersion(support, stored);
  }
}

/** Makes a support a record of its own, which the server will create. Gives its `Id`, which the formula shares. */
export function makeOwn(support: Support): string | null {
  const id = identifyAsNew(support);
  const { AmcSupportFormula: formula } = support;
  if (formula) support.AmcSupportFormulaId = identifyAsNew(formula, id);
  // It would name the formula of the former record.
  else if (support.AmcSupportFormulaId) support.AmcSupportFormulaId = null;
  return id;
}

/**
 * A copy that is a record of its own, for an invoice to change. It needs an `Id`: a request writes it once, and the
 * invoices that are split off only name it.
 */
export function ownCopyOf<Shared extends Support>(support: Shared): Shared {
  const copy = buildWithProperties(support, getInstanceOf(support));
  makeOwn(copy);
  return toObservable(copy);
}

const supportsOfFile = ({ Patient: file }: Holder) =>
  [file?.AmoSupport, file?.AttestationAmcSupport, file?.VitaleAmcSupport].filter((support) => support != null);

/** An attestation that was typed over the file's record has another content. */
const isSameVersion = (support: Support, other: Support): boolean =>
  !support.isNew() &&
  support.Id === other.Id &&
  support.TimeStampDatas === other.TimeStampDatas &&
  support.constructor === other.constructor;

function takeVersion(support: Support, stored: Support): void {
  support.TimeStampDatas = stored.TimeStampDatas;
  const [formula, storedFormula] = [support.AmcSupportFormula, stored.AmcSupportFormula];
  if (!formula || formula.Id !== storedFormula?.Id) return;
  formula.TimeStampDatas = storedFormula.TimeStampDatas;
  // A formula that is chosen anew takes this one.
  if (support.amcSupportFormulaTimeStampDatas != null) support.amcSupportFormulaTimeStampDatas = formula.TimeStampDatas;
}
