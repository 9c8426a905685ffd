/*
 * Answers what kind of professional an Hp is and which speciality they practise. The kind rests on
 * the single field ExecutePracticeMode, so the four basic kinds exclude one another; the combined
 * tests are built on them. One test looks at the card's situation instead, and may therefore
 * disagree with the kind.
 */
import { PracticeMode } from "../../../codes/people/professionals/PracticeMode.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import {
  eExecutePracticeMode,
  eExecutePracticeModeHelper,
} from "../../../codes/people/substitutes/eExecutePracticeMode.js";
import type { Hp } from "./Hp.js";

export function isTitular(this: Hp): boolean {
  return this.ExecutePracticeMode === eExecutePracticeMode.Titulaire;
}

/** A substitute who doesn't sign with a card of their own. */
export function isSubstitute(this: Hp): boolean {
  return this.ExecutePracticeMode === eExecutePracticeMode.Substitute;
}

export function isSubstituteWithCPS(this: Hp): boolean {
  return this.ExecutePracticeMode === eExecutePracticeMode.SubstituteWithCPS;
}

export function isFictional(this: Hp): boolean {
  return this.ExecutePracticeMode === eExecutePracticeMode.Fictional;
}

/**
 * The initial mode None passes this test as well, so it doesn't prove that a kind was chosen.
 */
export function isNotFictional(this: Hp): boolean {
  return !this.isFictional();
}

/**
 * A substitute with their own card is left out; the next function is the one that joins both sorts
 * of substitute.
 */
export function isTitularOrSubstitute(this: Hp): boolean {
  return this.isTitular() || this.isSubstitute();
}

export function isSubstituteOrSubstituteWithCPS(this: Hp): boolean {
  return this.isSubstitute() || this.isSubstituteWithCPS();
}

/**
 * Without a card or a chosen situation the chain gives undefined, and the answer is false.
 */
export function isSubstituteSmartcardContext(this: Hp): boolean {
  return this.HpSmartcard?.HpSmartcardContext?.PracticeMode === PracticeMode.Substitute;
}

/** A card that was read has settled the kind. */
export function isExecutePracticeModeDisabled(this: Hp): boolean {
  // SmartcardRead may be null, which counts as not read.
  return Boolean(this.SmartcardRead);
}

export function getExecutePracticeModeText(this: Hp): string {
  // The text depends on the invoicing number as well as on the mode.
  return eExecutePracticeModeHelper.toText(this.ExecutePracticeMode, this.InvoicingNumber);
}

export function isInf(this: Hp): boolean {
  return this.SpecialityCode === SpecialityCode.Infirmier;
}

export function isKine(this: Hp): boolean {
  return this.SpecialityCode === SpecialityCode.MasseurKine;
}

export function isOrthophoniste(this: Hp): boolean {
  return this.SpecialityCode === SpecialityCode.Orthophoniste;
}

export function isOrthoptiste(this: Hp): boolean {
  return this.SpecialityCode === SpecialityCode.Orthoptiste;
}

/**
 * Two speciality codes count as a pharmacist, so comparing with Pharmacien alone would miss the
 * second.
 */
export function isPharmacien(this: Hp): boolean {
  return (
    this.SpecialityCode === SpecialityCode.Pharmacien || this.SpecialityCode === SpecialityCode.PharmacienMutualiste
  );
}
