import * as Dates from "../../../foundation/dates/Dates.js";
import { Exception } from "../../../foundation/exceptions/Exception.js";
import { AllowancePriceInfos } from "./AllowancePriceInfos.js";

// The nurses' former tariffs, to look one up by its date. None is billed: invoices are priced with the server's
// `AllowancePrice` rows.
const pricesOf2009 = {
  AIS: 2.65,
  AMI: 3.15,
  DI: 10,
  HN: 0,
  IFA: 2.3,
  IK: 0.35,
  IKM: 0.5,
  IKS: 3.4,
  MAU: 0,
  MCI: 0,
  MFD: 8,
  MFN: 9.15,
  MM: 18.3,
};

const since = (date: Date, prices: Readonly<Record<string, number>>) =>
  Object.entries(prices).map(([code, price]) => new AllowancePriceInfos(code, date, null, price));

/** The latest come first, since none has an end. */
const defaultPrices = () => [
  ...since(new Date(2020, 0, 1), { AMX: 3.15 }),
  ...since(new Date(2012, 4, 27), { ...pricesOf2009, IFA: 2.5, MAU: 1.35, MCI: 5 }),
  ...since(new Date(2009, 3, 18), pricesOf2009),
];

export class AllowancePricesInfos {
  private readonly prices: readonly AllowancePriceInfos[];

  constructor(loadDefaults = false) {
    this.prices = loadDefaults ? defaultPrices() : [];
  }

  getAllowancePriceInfos(code: string, date: Date): AllowancePriceInfos {
    const found = this.prices.find(
      ({ allowanceCode, periodBegin, periodEnd }) =>
        allowanceCode === code && periodBegin <= date && (!periodEnd || date <= periodEnd),
    );
    if (found) return found;
    throw new Exception(
      `Aucun tarif applicable à la date du ${Dates.getDefaultDateText(date)} pour la prestation ${code}`,
    );
  }
}
