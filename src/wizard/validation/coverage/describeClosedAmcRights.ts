import {
  AmcRightsReferenceDateType,
  AmcRightsReferenceDateTypeHelper,
} from "../../../codes/amc/AmcRightsReferenceDateType.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";

/** The start of a sentence, which names the reference date and, with a prescription, what that date is. */
export function describeClosedAmcRights(refDate: Date, prescription: Prescription | null | undefined): string {
  const { None } = AmcRightsReferenceDateType;
  const type = prescription?.getAmcRightsReferenceDateType(refDate) ?? None;
  const when = type === None ? "au" : `à la date ${AmcRightsReferenceDateTypeHelper.toText(type)} du`;
  return `Les droits de la complémentaire ne sont <strong>pas ouverts ${when} ${Dates.getDefaultDateText(refDate)}</strong>`;
}
