import { AmcFormulaParamCode, AmcFormulaParamCodeHelper } from "../../../codes/amcPhase/AmcFormulaParamCode.js";
import { AmcFormulaParamSeparator } from "../../../codes/amcPhase/AmcFormulaParamSeparator.js";
import { AmcFormulaParamValueType } from "../../../codes/amcPhase/AmcFormulaParamValueType.js";
import { StsTopsValues } from "../../../codes/amcPhase/StsTopsValues.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import { MedicalObject } from "../../core/MedicalObject.js";
import type { AmcFormula } from "./AmcFormula.js";

const { Value, Type, StsTops, DefaultValue } = AmcFormulaParamSeparator;
const { MustDisplay, CanDisplayEdit } = StsTopsValues;

const isTop = isOneOf<string>(...Object.values(StsTopsValues));
const isShown = isOneOf<string>(MustDisplay, CanDisplayEdit);

const inputFieldOf = chooseBy<AmcFormulaParamValueType, { format: string; step: number }>(
  "svEnums.AmcFormulaParamValueType",
  {
    [AmcFormulaParamValueType.Amount]: { format: "c", step: 0.01 },
    // A bare "%" would multiply the value by 100.
    [AmcFormulaParamValueType.Percent]: { format: "###,##0 \\%", step: 1 },
  },
);

/** A percentage or an amount that the insurer's contract fixes in a formula. */
export class AmcFormulaParam extends MedicalObject {
  AmcFormulaId?: string | null;
  Code = AmcFormulaParamCode.None;
  Name?: string | null;
  ValueType: AmcFormulaParamValueType = AmcFormulaParamValueType.None;
  /** What the formula table or the STS proposes. */
  DefaultValue = 0;
  AmcFormula?: AmcFormula | null;
  /** The value in force, in euros or in percentage points. */
  val?: number | null;
  /** Whether the STS lets the value be shown (first letter) and changed (second letter). */
  stsTops = "";

  constructor(propertiesString?: string) {
    super();
    if (propertiesString !== undefined) this.readPropertiesString(propertiesString);
  }

  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    this.val = this.DefaultValue;
  }

  /** The form in which a support stores the parameter, values in hundredths: "3=10000/P:OF?10000". */
  getPropertiesString(): string {
    const [value, defaultValue] = [this.val ?? 0, this.DefaultValue].map((number) => Math.round(number * 100));
    return [this.Code, Value, value, Type, this.ValueType, StsTops, this.stsTops, DefaultValue, defaultValue].join("");
  }

  getFormat(): string {
    return inputFieldOf(this.ValueType).format;
  }

  getStep(): number {
    return inputFieldOf(this.ValueType).step;
  }

  getDescription(): string {
    return AmcFormulaParamCodeHelper.toLabel(this.Code);
  }

  topVisible(): boolean {
    return isShown(this.checkedTops().at(0));
  }

  topEdit(): boolean {
    return this.checkedTops().at(-1) === CanDisplayEdit;
  }

  /** The single letter of older supports stands for both tops; no letter restricts nothing. */
  private checkedTops(): string {
    if (this.stsTops.length <= 2) return this.stsTops || CanDisplayEdit;
    throw new InvalidOperationException(`La valeur ${this.stsTops} du top STS n'est pas supportée`);
  }

  private readPropertiesString(text: string): void {
    const [code, afterCode] = splitInTwo(text, Value);
    const [value, afterValue] = splitInTwo(afterCode, Type);
    const [valueType, rest] = splitInTwo(afterValue, StsTops);
    this.Code = toInteger(code);
    this.val = fromHundredths(value);
    this.ValueType = valueType as AmcFormulaParamValueType;
    if (rest.split(DefaultValue).length === 2) {
      const [tops, defaultValue] = splitInTwo(rest, DefaultValue);
      this.stsTops = tops;
      this.DefaultValue = fromHundredths(defaultValue);
    } else if (isTop(rest)) {
      // Older supports hold one top and no default value.
      this.stsTops = rest;
    }
  }
}

const malformed = () =>
  new InvalidOperationException("Le contenu de la chaine pour initialiser AmcFormulaParam est incorrect.");

function splitInTwo(text: string, separator: string): [string, string] {
  const [first, second, ...others] = text.split(separator);
  if (first === undefined || second === undefined || others.length > 0) throw malformed();
  return [first, second];
}

function fromHundredths(text: string): number {
  const hundredths = Number.parseInt(text, 10);
  if (Number.isNaN(hundredths)) throw malformed();
  return hundredths / 100;
}
