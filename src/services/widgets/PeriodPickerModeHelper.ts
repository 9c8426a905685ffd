import { PeriodPickerMode } from "../../codes/dialogs/PeriodPickerMode.js";
import * as Dates from "../../foundation/dates/Dates.js";
import { isDefined } from "../../foundation/enums/Enum.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { InputsValidationResult } from "../popups/InputsValidationResult.js";

type OptionalDate = Date | null | undefined;
type Mode = PeriodPickerMode | null | undefined;

export interface PeriodPickerOptions {
  startDate: OptionalDate;
  endDate: OptionalDate;
  mode: PeriodPickerMode;
  /** Of the list of modes, in pixels. */
  width: number;
}

const { None, Always, From, FromTo, To } = PeriodPickerMode;

export function getMode(startDate: OptionalDate, endDate: OptionalDate, alwaysIfNoDate = false): PeriodPickerMode {
  if (startDate) return endDate ? FromTo : From;
  if (endDate) return To;
  return alwaysIfNoDate ? Always : None;
}

export const getOptions = (
  startDate: OptionalDate,
  endDate: OptionalDate,
  alwaysIfNoDate = false,
  width = 300,
): PeriodPickerOptions => ({ startDate, endDate, mode: getMode(startDate, endDate, alwaysIfNoDate), width });

export const isPeriodValid = (mode: Mode, startDate: OptionalDate, endDate: OptionalDate): boolean =>
  mode !== FromTo || (startDate?.getTime() ?? 0) <= (endDate?.getTime() ?? 0);

/** The description names the period in the messages: "de la couverture ALD". */
export function isPeriodSelected(
  mode: Mode,
  startDate: OptionalDate,
  endDate: OptionalDate,
  description?: string | null,
): InputsValidationResult {
  const name = description ? ` ${description} ` : "";
  const refuse = (message: string) => new InputsValidationResult("", message, "Période non valide");

  if (mode == null || mode === None) return refuse(`Le type de période ${name}n'a pas été choisi`);
  if (!isDefined(PeriodPickerMode, mode)) {
    throw new InvalidOperationException(`La valeur ${mode} n'est pas gérée par le période picker`);
  }
  if ((mode === From || mode === FromTo) && Dates.isNullOrEmpty(startDate)) {
    return refuse(`La date de début de période ${name}n'a pas été choisi`);
  }
  if ((mode === To || mode === FromTo) && Dates.isNullOrEmpty(endDate)) {
    return refuse(`La date de fin de période ${name}n'a pas été choisi`);
  }
  return isPeriodValid(mode, startDate, endDate)
    ? new InputsValidationResult(true)
    : refuse(`La date de fin de période ${name}est antérieur à la date de début de période`);
}
