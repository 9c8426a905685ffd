import type { ValueBag } from "../../../foundation/model/ValueBag.js";
import type { BaseClass } from "../../../platform/BaseClass.js";
import type { MedicalObject } from "../../core/MedicalObject.js";
import type { Ngap } from "./Ngap.js";
import { NgapRule } from "./NgapRule.js";

const prefix = "UI_";

const editedFields = [
  "Quantity",
  "Coefficient",
  "AllowanceCodeList",
  "SinglePrice",
  "AgreementRequired",
  "AddMauAllowance",
  "AddMciAllowance",
  "NightIncreaseForbidden",
  "PublicHolidayIncreaseForbidden",
  "TravelAllowanceForbidden",
] as const;

type EditedField = (typeof editedFields)[number];

type RuleAccessors = { [Field in EditedField as `${typeof prefix}${Field}`]: NonNullable<NgapRule[Field]> | null };

/** Shows the editor the values of an act's latest rule as the act's own: `UI_Quantity` is that rule's `Quantity`. */
export function WithRuleAccessors<Base extends BaseClass<MedicalObject>>(base: Base): Base & BaseClass<RuleAccessors> {
  abstract class Accessors extends base {
    /** The values travel in the rule. */
    override _isPropertySerializable(name: string, bag: ValueBag): boolean {
      return !name.startsWith(prefix) && super._isPropertySerializable(name, bag);
    }
  }
  for (const field of editedFields) Object.defineProperty(Accessors.prototype, prefix + field, accessorOf(field));
  return Accessors as Base & BaseClass<RuleAccessors>;
}

const accessorOf = (field: EditedField): PropertyDescriptor => ({
  configurable: true,
  get(this: Ngap) {
    return this.getOrdereNgapRules()[0]?.[field] ?? null;
  },
  set(this: Ngap, value: unknown) {
    // Copying an act writes every accessor, which must not give a rule to an act that has none.
    if (value == null && this.getOrdereNgapRules()[0]?.[field] == null) return;
    this.checkNgapRules(true);
    const [rule] = this.getOrdereNgapRules();
    if (rule) Reflect.set(rule, field, value ?? new NgapRule()[field] ?? null);
  },
});
