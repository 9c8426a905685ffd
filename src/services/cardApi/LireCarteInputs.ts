import { toFsvDateString } from "../../foundation/dates/formatDate.js";
import { dateNow } from "../../foundation/objects/Values.js";
import type { SSVInputs } from "./inputs.js";

export interface LireCarteInputs extends SSVInputs {
  /** A test card that is read by its number, without a reader. */
  virtualCardNumber?: string | null;
  /** The date for which the rights are read, where the user has chosen one. */
  consultationDate?: Date | null;
}

export const getDefaultVitaleReadDate = (): Date => dateNow();

export const getConsultationDate = (inputs: LireCarteInputs): Date =>
  inputs.consultationDate ?? getDefaultVitaleReadDate();

export const getDateConsultationFormatted = (inputs: LireCarteInputs): string =>
  toFsvDateString(getConsultationDate(inputs));
