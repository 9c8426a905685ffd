/*
 * Holds a locality's postcode, name and kilometres, and derives from them the texts for lists and
 * the distances for the mileage allowance. One table links each kind of road to its field and
 * units, and the methods walk it instead of naming the fields. The fixed distance to deduct comes
 * from helpers that receive the locality itself. The tour is inherited, either as an object or as
 * a copied name.
 */
import { FixedKilometersNumberHelper } from "../../codes/acts/FixedKilometersNumberHelper.js";
import { KilometerType, KilometerTypeHelper } from "../../codes/acts/KilometerType.js";
import { InvalidEnumException } from "../../foundation/exceptions/InvalidEnumException.js";
import { toProperCase } from "../../foundation/texts/casing.js";
import * as Strings from "../../foundation/texts/Strings.js";
import { WithZone } from "./WithZone.js";

/**
 * The order here is the order in the descriptions. `as const` keeps the field names literal, so
 * that `this[count]` is typed as a number or null.
 */
const roads = [
  { type: KilometerType.Plain, count: "KilometersNumberPlain", unit: "Km", journeyUnit: "km plai." },
  { type: KilometerType.Montain, count: "KilometersNumberMontain", unit: "Km-m", journeyUnit: "km mont." },
  { type: KilometerType.Special, count: "KilometersNumberSpecial", unit: "Km-s", journeyUnit: "km spé." },
] as const;

/**
 * Zero gives an empty text, just as null does.
 */
const countText = (count: number | null): string => (count ? String(count) : "");

/** A place where patients live. Its kilometres are those of the journey there and back from the practice. */
export class Locality extends WithZone {
  ZipCode?: string | null;
  Name?: string | null;
  KilometersNumberPlain: number | null = null;
  KilometersNumberMontain: number | null = null;
  KilometersNumberSpecial: number | null = null;
  /** The kind of road from which the fixed distance is deducted; without one, each kind deducts its own. */
  KilometersMainType: KilometerType | null = null;

  static kilometersNumberPlainText = (locality: Locality): string => countText(locality.KilometersNumberPlain);
  static kilometersNumberMontainText = (locality: Locality): string => countText(locality.KilometersNumberMontain);
  static kilometersNumberSpecialText = (locality: Locality): string => countText(locality.KilometersNumberSpecial);

  static kilometersMainTypeText = ({ KilometersMainType }: Locality): string =>
    KilometersMainType == null ? "" : KilometerTypeHelper.toText(KilometersMainType);

  /**
   * The trim removes the space left over when the postcode or the name is absent.
   */
  override getFilterValue(): string {
    return `${this.ZipCode ?? ""} ${this.Name ?? ""}`.trim();
  }

  hasKilometers(): boolean {
    return roads.some(({ count }) => (this[count] ?? 0) > 0);
  }

  getKilometersNumberForType(type: KilometerType): number {
    const road = roads.find((candidate) => candidate.type === type);
    // A type without a road, such as None, is refused rather than counted as 0.
    if (!road) throw new InvalidEnumException("KelmEnums.KilometerType", type);
    return this[road.count] ?? 0;
  }

  /** The kilometres that the mileage allowance pays. */
  getInvoiceIkQuantity(type: KilometerType): number {
    const kilometers = this.getKilometersNumberForType(type);
    // With a fixed distance of 4, 12 km pay 8, and 3 km pay 0 rather than -1.
    return Math.max(0, kilometers - FixedKilometersNumberHelper.getFixedKilometersNumber(this, type));
  }

  /** Negative where the journey is shorter than the fixed distance. */
  getIKQuantity(type: KilometerType): number {
    return this.getKilometersNumberForType(type) - KilometerTypeHelper.getFixedKilometersNumber(this, type);
  }

  /** The kilometres and the tour tell apart localities of one name. */
  getDescription(): string | null {
    const zipCode = Strings.isNullOrWhiteSpace(this.ZipCode) ? null : this.ZipCode;
    // Without a name the kilometres and the tour are dropped as well: only the postcode remains,
    // or null if that is blank too.
    if (Strings.isNullOrWhiteSpace(this.Name)) return zipCode;
    const place = [zipCode, toProperCase(this.Name)].filter(Boolean).join(" - ");
    const details = [describeKilometers(this), describeTour(this)].filter(Boolean).join(" - ");
    return details ? `${place} (${details})` : place;
  }

  getKmAllerRetourDescription(): string {
    // Roads with a null or zero count are skipped, so a locality without kilometres gives an empty
    // text.
    return roads
      .filter(({ count }) => (this[count] ?? 0) > 0)
      .map(({ count, journeyUnit }) => `${this[count]}${journeyUnit}`)
      .join(" + ");
  }
}

const describeKilometers = (locality: Locality): string =>
  roads
    .filter(({ count }) => locality[count])
    .map(({ count, unit }) => `${locality[count]} ${unit}`)
    .join(" + ");

function describeTour({ ZoneName, Zone }: Locality): string {
  // `||` makes an empty copied name fall back to that of the loaded tour.
  const name = toProperCase(ZoneName || Zone?.Name);
  // "nord" becomes "Tournée Nord", while "TOURNÉE SUD" becomes "Tournée Sud" because it already
  // has the word. An empty name is returned as it is, and the caller filters it out.
  return !name || name.toLowerCase().includes("tourné") ? name : `Tournée ${name}`;
}
