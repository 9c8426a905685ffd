import { KilometerType } from "../../codes/acts/KilometerType.js";
import { Locality } from "../../records/places/Locality.js";

export class LocalityBuilder {
  /** The kilometres are those of the journey there and back, on the plain. */
  buildLocalityWithIk(id: string, kilometers: number): Locality {
    const locality = new Locality();
    locality.Id = id;
    locality.Name = "LES TILLEULS (10 Ik)";
    locality.KilometersMainType = KilometerType.Plain;
    locality.KilometersNumberPlain = kilometers;
    return locality;
  }
}
