import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { AllowancePriceLocationHelper } from "../../../codes/acts/AllowancePriceLocation.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import type { InputProblem } from "../../core/InputProblem.js";
import { AllowanceSpecialityObject } from "../allowances/AllowanceSpecialityObject.js";
import { getPriceLocation } from "./priceLocation.js";

/** The unit price of a code for a speciality. */
export class AllowancePrice extends AllowanceSpecialityObject {
  /** The price holds until the next row's date. */
  ApplicationDate: Date | null = null;
  Price: number | null = 0;
  PriceDomTom: number | null = 0;

  /** An act outside the nomenclature has no tariff. */
  static get HN(): AllowancePrice {
    const price = new AllowancePrice();
    price.AllowanceCode = AllowanceCode.HN;
    return price;
  }

  getApplicationFormatedDate(): string {
    return Dates.getDefaultDateText(this.ApplicationDate);
  }

  /** The price in the practice's zone. Some acts cost more than their code; the price of an increase names no act. */
  getNgapLocationAllowancePriceAmount(ngapName?: string | null): number {
    return AllowancePriceLocationHelper.getNgapLocationAllowancePriceAmount(
      ngapName,
      getPriceLocation(),
      this.Price ?? 0,
      this.PriceDomTom ?? 0,
    );
  }

  protected override findInputProblem(): InputProblem | null {
    const problem = super.findInputProblem();
    if (problem) return problem;
    if (Dates.isNullOrEmpty(this.ApplicationDate)) {
      return ["ApplicationDate", "Veuillez indiquer la date d'application.", "Date d'application requise"];
    }
    if (this.Price || this.PriceDomTom) return null;
    return [
      "Price",
      "Veuillez saisir au moins un tarif pour la métropole ou un tarif pour les Dom-Tom.",
      "Tarif requis",
    ];
  }

  protected override normalizeInputs(): void {
    this.Price ??= 0;
    this.PriceDomTom ??= 0;
  }
}
