import * as Guid from "../../foundation/identifiers/Guid.js";
import { orderBy } from "../../foundation/lists/ordering.js";
import { Amo } from "../../records/amo/Amo.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";

/**
 * Every organisation that an invoice of these prescriptions may name, each once: the engine finds them by their
 * code. Supports whose organisations have one code come to share the first.
 */
export function collectAmoes(prescriptions: readonly Prescription[]): Amo[] {
  const amoes = new Map<string, Amo>();
  const enter = (code: string, candidate: Amo): Amo => {
    const amo = amoes.get(code) ?? candidate;
    amo.Id ||= Guid.newGuid();
    amoes.set(code, amo);
    return amo;
  };
  for (const support of prescriptions.flatMap(({ AmoSupport, Patient }) => [AmoSupport, Patient?.AmoSupport])) {
    const code = support?.Amo?.getAmoCode();
    if (!support?.Amo || !code) continue;
    support.Amo = enter(code, support.Amo);
    support.AmoId = support.Amo.Id;
  }
  for (const code of orderBy(prescriptions.flatMap(otherAmoCodes))) {
    if (!amoes.has(code)) enter(code, new Amo(code));
  }
  return [...amoes.values()];
}

/** Those of the work accident and of the card. */
function otherAmoCodes(prescription: Prescription): string[] {
  const card = prescription.getPatientVitale();
  const accidents = [prescription.TreatmentWorkAccident, ...(card?.getVitaleAts() ?? [])];
  return [card?.getAmoCode(), ...accidents.map((accident) => accident?.AmoCode)].flatMap((code) => code || []);
}
