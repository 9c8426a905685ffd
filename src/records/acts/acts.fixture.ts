/*
 * Builds the dates, allowance rows and nursing acts that tests start from. The row and rule
 * builders apply the caller's fields after their defaults, so a test names just the fields it is
 * about and can override a default too. The support and secondary builders go through the general
 * one, which marks a row as published.
 */
import { AllowanceType } from "../../codes/acts/AllowanceType.js";
import { NgapState } from "../../codes/acts/NgapState.js";
import { SpecialityCode } from "../../codes/people/professionals/SpecialityCode.js";
import type { Constructor } from "../../foundation/model/CtorMapping.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import * as Strings from "../../foundation/texts/Strings.js";
import { Allowance } from "./allowances/Allowance.js";
import type { AllowanceObject } from "./allowances/AllowanceObject.js";
import { Ngap } from "./ngap/Ngap.js";
import type { NgapRule } from "./ngap/NgapRule.js";

/** "31/12/2021", at midnight or at a full hour. */
export function day(text: string, hour = 0): Date {
  const date = Strings.toRealDate(text);
  // The hour is local time, which lets a test place an act late on a day: day("31/12/2021", 23) is
  // still the last day of that year.
  date.setHours(hour);
  return date;
}

/** A published row of an allowance table. */
export const row = <T extends AllowanceObject>(Class: Constructor<T>, code: string, fields: Partial<T> = {}): T =>
  Object.assign(new Class(), { AllowanceCode: code, IsCdcSv: true }, fields);

export const supportRow = (code: string, fields: Partial<Allowance> = {}): Allowance =>
  row(Allowance, code, { AllowanceType: AllowanceType.Support, ...fields });

export const secondaryRow = (code: string, fields: Partial<Allowance> = {}): Allowance =>
  row(Allowance, code, { AllowanceType: AllowanceType.Secondary, ...fields });

/** A nurse's act whose `Id` is its name. A rule is an activated AMI 1 unless it says otherwise. */
export const ngap = (name: string, ...rules: Partial<NgapRule>[]): Ngap =>
  buildWithProperties(
    {
      Id: name,
      NgapName: name,
      SpecialityCode: SpecialityCode.Infirmier,
      NgapRules: rules.map((rule) => ({
        ActivationState: NgapState.Activated,
        AllowanceCodeList: "AMI",
        Coefficient: 1,
        Quantity: 1,
        ...rule,
      })),
    },
    Ngap,
  );
