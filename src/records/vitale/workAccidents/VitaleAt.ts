import type { SelectVitalWorkAccident } from "../../../codes/cards/SelectVitalWorkAccident.js";
import { Exception } from "../../../foundation/exceptions/Exception.js";
import { isSameValue } from "../../../foundation/objects/comparer.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { ObservableObject } from "../../../platform/ObservableObject.js";

/** What the user entered of a work accident. */
export interface EnteredWorkAccident {
  readonly AmoCode?: string | null;
  readonly AccidentDate?: Date | null;
  readonly AccidentNumber?: string | null;
}

/** A choice that Vitale data offer for a work accident: a declared accident, or an organisation that may manage one. */
export class VitaleAt extends ObservableObject {
  /** Only a declared accident has one. */
  Date: Date | null = null;
  /** Only a declared accident of the general regime has one. */
  Number: string | null = null;

  constructor(
    public Id: SelectVitalWorkAccident,
    public Label: string,
    public AmoCode: string,
    public ADRiRightsSupportCode: string | null = null,
  ) {
    super();
    if (typeof Id !== "number" || Strings.isNullOrWhiteSpace(Label)) throw new Exception("Paramètre(s) incorrecte(s)");
  }

  /** Without a date or a number of its own, the entry accepts any. */
  isSameVitaleAt(entered: EnteredWorkAccident): boolean {
    return (
      this.AmoCode === entered.AmoCode &&
      (this.Date == null || isSameValue(this.Date, entered.AccidentDate)) &&
      (this.Number == null || this.Number === entered.AccidentNumber)
    );
  }
}
