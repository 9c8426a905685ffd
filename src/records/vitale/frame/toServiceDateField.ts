import { toFsvDate } from "../../groups/formats/fsvFields.js";

/** A missing date of an AMO service is left empty, but without a service (code 0) it is written as zeros. */
export const toServiceDateField = (date: Date | null, serviceCode: number): string =>
  toFsvDate(date, serviceCode !== 0);
