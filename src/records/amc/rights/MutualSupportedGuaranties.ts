import { SpecialityCodeHelper } from "../../../codes/people/professionals/SpecialityCodeHelper.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { ObservableObject } from "../../../platform/ObservableObject.js";
import { globals } from "../../../shared.js";

/** In the order of their letters on cards and attestations. */
const guaranties = [
  "honoraire",
  "pharmacie",
  "transport",
  "protheseDentaire",
  "hospitalisation",
  "forfaitJournalier",
  "chambreParticuliere",
  "fraisAccompagnement",
] as const;

/** The kinds of expense that a mutual covers, which a card writes as eight letters "O" or "N". */
export class MutualSupportedGuaranties extends ObservableObject {
  /** The card or the attestation lists guaranties at all. */
  guarantiesPresence = false;
  honoraire = false;
  pharmacie = false;
  transport = false;
  protheseDentaire = false;
  hospitalisation = false;
  forfaitJournalier = false;
  chambreParticuliere = false;
  fraisAccompagnement = false;

  constructor(letters?: string | null) {
    super();
    this.setEffectiveGuaranties(letters);
  }

  /** Reads the letters; a Boolean ticks or clears everything. */
  setEffectiveGuaranties(value: string | boolean | null | undefined): void {
    setPropertyValue(this, "guarantiesPresence", Boolean(value));
    for (const [position, name] of guaranties.entries()) {
      setPropertyValue(this, name, typeof value === "boolean" ? value : value?.[position] === "O");
    }
  }

  getEffectiveGuaranties(): string {
    return this.guarantiesPresence ? guaranties.map((name) => (this[name] ? "O" : "N")).join("") : "";
  }

  clearEffectiveGuaranties(): void {
    this.setEffectiveGuaranties(false);
  }

  isAnyEffectiveGuaranties(): boolean {
    return guaranties.some((name) => this[name]);
  }

  /** A medical auxiliary only invoices fees. */
  isGuarantiesCompatible(): boolean {
    const { specialityCode } = globals.KelmConfig;
    if (SpecialityCodeHelper.isAuxiliaire(specialityCode)) return this.honoraire;
    throw new InvalidOperationException(`La spécialité ${specialityCode} n'est pas gérée.`);
  }
}
