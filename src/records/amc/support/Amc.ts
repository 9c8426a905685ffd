/*
 * Carries the codes and locality of a complementary insurer, while filtering and autocompletion
 * both work on its name alone, passed on as it is even when null or undefined.
 */
import { MedicalObject } from "../../core/MedicalObject.js";
import { WithLocality } from "../../places/WithLocality.js";

/** A complementary insurer, as the server lists it for a support. */
export class Amc extends WithLocality(MedicalObject) {
  Name?: string | null;
  MutNum?: string | null;
  AmcCode?: string | null;
  SecondaryEndPoint?: string | null;
  ConventionType?: string | null;

  override getFilterValue(): string | null | undefined {
    return this.Name;
  }

  getAutoCompleteTemplate(): string | null | undefined {
    return this.Name;
  }

  getAutoCompleteTemplateWhenSelected(): string | null | undefined {
    return this.Name;
  }
}
