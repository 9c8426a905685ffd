import type { eMedicalType } from "../../codes/runtime/eMedicalType.js";
import * as Guid from "../../foundation/identifiers/Guid.js";
import type { Constructor } from "../../foundation/model/CtorMapping.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";

const digits = (value: number, width: number) => String(value).padStart(width, "0");

/** The same at every run, so that a scenario can name a record. */
export const fixedId = (type: eMedicalType, number: number): string =>
  `${digits(type, 8)}-0000-4000-8000-${digits(number, 12)}`;

/** Midnight as the server writes it: a local time, whatever the "Z" says. */
export const dayText = (year: number, month = 1, day = 1): string =>
  `${year}-${digits(month, 2)}-${digits(day, 2)}T00:00:00.000Z`;

/** What the server adds to each record that it has stored. */
export const storedFields = (type: eMedicalType, number: number) => ({
  Id: fixedId(type, number),
  TimeStampDatas: "AAAAAAAAB9E=",
  TimeStamp: "2014-08-29T15:27:36.707Z",
  UserStamp: Guid.empty(),
  MedicalType: type,
  ContainsHealthData: false,
});

export const storedRows = <Row extends object>(type: eMedicalType, rows: readonly Row[]) =>
  rows.map((row, index) => ({ ...storedFields(type, index + 1), ...row }));

/** The rows of a table that comes with the SESAM-Vitale rules; any other row would force the acts that rest on it. */
export const publishedRows = <Row extends object>(type: eMedicalType, rows: readonly Row[]) =>
  storedRows(type, rows).map((row) => ({ ...row, IsCdcSv: true }));

/** The server numbers the objects of an answer to a read request. */
export const withReferences = <Row extends object>(firstReference: number, rows: readonly Row[]) =>
  rows.map((row, index) => ({ $id: String(firstReference + index), ...row }));

export const buildRows = <T extends object>(rows: readonly object[], Class: Constructor<T>): T[] =>
  rows.map((row) => buildWithProperties(row, Class));
