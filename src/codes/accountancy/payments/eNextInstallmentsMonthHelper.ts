/*
 * Offers the twelve months as choices, numbered from 1, unlike the months of a JavaScript Date,
 * which start at 0.
 */
import * as Dates from "../../../foundation/dates/Dates.js";
import { toChoices } from "../../../foundation/enums/enumHelper.js";

const months = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12];

export const eNextInstallmentsMonthHelper = {
  monthDatasource: () => toChoices(months, (month) => Dates.getMonthNameByNumber(month)),
};
