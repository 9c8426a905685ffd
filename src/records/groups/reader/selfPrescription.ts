import { CategoryCodeHelper } from "../../../codes/people/professionals/CategoryCodeHelper.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { min } from "../../../foundation/lists/ordering.js";
import { globals } from "../../../shared.js";
import type { Group121x } from "../header/Group121x.js";
import { Group1211 } from "../header/Group1211.js";
import { Group1213 } from "../header/Group1213_1214.js";
import type { Group16X0 } from "../items/Group16X0.js";
import type { Group72 } from "./Group72.js";

/** Where the complement of an FSE holds its prescriber's invoicing number. */
const prescriberInComplement = [27, 36] as const;

/** A reader writes no prescriber group for acts that the professional prescribed to themselves, on their first day. */
export function toSelfPrescriberGroup(fse: Group72, lines: readonly Group16X0[]): Group121x {
  const invoicingNumber = fse.P02?.slice(...prescriberInComplement);
  if (invoicingNumber?.length !== 9 || invoicingNumber !== fse.P04) {
    throw new InvalidOperationException(
      "Il n'existe aucune occurence du groupe 121X et les informations du CRL ne correspondent pas au facturant.",
    );
  }
  const number = { P01: invoicingNumber.slice(0, 8), P02: invoicingNumber.charAt(8) };
  const date = min(lines, ({ P02 }) => P02);
  return CategoryCodeHelper.isHealthCenter(invoicingNumber)
    ? Object.assign(new Group1213(), number, { P03: String(globals.KelmConfig.specialityCode), P04: date })
    : Object.assign(new Group1211(), number, { P03: date });
}
