import type { Constructor, CtorMappings } from "../../foundation/model/CtorMapping.js";
import { memberwiseClone } from "../../foundation/objects/copying.js";
import { memberNames } from "../../foundation/objects/members.js";
import { round } from "../../foundation/texts/amounts.js";
import type { AmcFormula } from "../amc/formulas/AmcFormula.js";
import { CtorMappingInfoObject } from "../core/CtorMappingInfo.js";
import { MedicalObject } from "../core/MedicalObject.js";
import type { STSDiagnosis } from "../groups/sts/STSDiagnosis.js";

/** What an invoice and its lines share: the part of each payer, in euros, and the state of the complementary pricing. */
export abstract class InvoiceObject extends MedicalObject {
  /** The fees, any excess included. */
  abstract TotalAmount: number;
  abstract TotalAmo: number;
  abstract TotalAmc: number;

  AmcFormulaSts = false;
  AmcFormulaCode = "";
  AmcFormulaText = "";
  AmcFormulaExpression = "";
  AmcFormulaParams = "";
  /** Forcing indicator 1 of an invoice, 3 of a line. */
  AmoForcingCode: string | null = "";
  /** Forcing indicator 2 of an invoice, 4 of a line. */
  AmcForcingCode: string | null = "";
  /** What no insurer takes. */
  TotalPatient = 0;
  /** What the patient hands over: also the parts that aren't in third paying. */
  TotalPatientToPay = 0;
  TotalAmcForcing = false;

  amcFormula?: AmcFormula | null;
  /** What the pricing services (STS) objected, until the user deals with it. */
  stsDiag?: STSDiagnosis | null;
  /** The same, kept until the next STS call, whose reason depends on it. */
  savedStsDiag?: STSDiagnosis | null;

  abstract getStsDiagnosis(): STSDiagnosis | null;

  override ctorMappings(received: object): CtorMappings {
    return { ...super.ctorMappings(received), AmcFormulaText: new CtorMappingInfoObject(String) };
  }

  isAmoParticipationFull(): boolean {
    return round(this.TotalAmo, 2) === round(this.TotalAmount, 2);
  }

  isNoAmoParticipation(): boolean {
    return this.TotalAmo === 0;
  }

  isAlreadyInvoiced(): boolean {
    return !this.isNew();
  }

  /** A copy with the same `Id` and the same children, in lists of its own. */
  clone(): this {
    // The fields behind the accessors are copied as they are: a setter would write to a child that both share.
    const accessors = memberNames(this).filter((name) => !Object.hasOwn(this, name));
    const copy = memberwiseClone(this, this.constructor as Constructor<this>, accessors);
    for (const [name, value] of Object.entries(this)) {
      if (Array.isArray(value) && Reflect.get(copy, name) === value) Reflect.set(copy, name, [...value]);
    }
    return copy;
  }
}
