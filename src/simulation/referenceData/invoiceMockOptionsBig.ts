/*
 * Simulates the three sets of reference data that invoicing loads: normed tables, AMO rates and
 * the treatment editing context. Each set has a function that composes its data from the nurse
 * tables, and a mocker made by `mockerOf`. The mocker serves it in two ways: as the answer to a
 * request, or as a built object that scenarios read directly. A speciality other than nurses
 * throws in both.
 */
import type { SpecialityCode } from "../../codes/people/professionals/SpecialityCode.js";
import type { Constructor } from "../../foundation/model/CtorMapping.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { AmcNormedTablesManager } from "../../invoicing/amc/normedTables/AmcNormedTablesManager.js";
import { AmoRateGettingContext } from "../../invoicing/referenceData/AmoRateGettingContext.js";
import { TreatmentEditingContext } from "../../invoicing/referenceData/TreatmentEditingContext.js";
import { globals } from "../../shared.js";
import { getAllowanceDiverses, getAllowanceTables, nurseAllowances } from "./nurse/allowances.js";
import { getNormedTables } from "./nurse/conventions.js";
import { getCoverageTables } from "./nurse/coverages.js";
import { getProfessionalTables } from "./nurse/professionals.js";
import { getPublicHolidays, yearsBetween } from "./publicHolidays.js";
import { getSpecilityServerDatas, StoredDataMocker } from "./StoredDataMocker.js";

export const getAmcNormedTablesManagerServerData_IF = getNormedTables;

export const getAmoRateGettingContextServerData_IF = () => ({
  allowanceDiverses: getAllowanceDiverses(nurseAllowances),
  ...getCoverageTables(),
});

/**
 * `openPractice` spreads its own allowance tables over this result to add a test's allowances, so
 * the keys of `getAllowanceTables` must stay at this top level.
 */
export const getTreatmentEditingContextServerData_IF = () => ({
  ...getAllowanceTables(nurseAllowances),
  ...getCoverageTables(),
  ...getProfessionalTables(),
  // An invoicing needs the two years after the care, and the simulated server gives no year after 2020 on request.
  publicHolidayDates: yearsBetween(2012, 2040)
    .flatMap(getPublicHolidays)
    .map((holiday) => holiday.Date),
  specialitySaturdayIncreases: [],
  amoCodificationManager: { svAmoCodifications: [] },
});

type Params = { _specialityCode?: SpecialityCode };

/**
 * The two paths differ in lifetime: `getNurseDatas` is called again for every request, while the
 * object of type `Class` is built once for each speciality and then kept. By default the
 * speciality is read from the request, and one that sends none is refused.
 */
const mockerOf = <T extends object>(
  url: string,
  Class: Constructor<T>,
  getNurseDatas: () => object,
  specialityOf = (params: Params) => params._specialityCode,
) =>
  new StoredDataMocker<T, Params>(
    url,
    (params) => getSpecilityServerDatas(specialityOf(params), getNurseDatas),
    (specialityCode) => buildWithProperties(getSpecilityServerDatas(specialityCode, getNurseDatas), Class),
  );

/**
 * The speciality comes from the configuration instead of the request's parameters. It is read when
 * the request is answered, so a configuration set after this module has loaded still counts.
 */
const normedTables = mockerOf(
  "Invoice/GetAmcNormedTablesManager",
  AmcNormedTablesManager,
  getAmcNormedTablesManagerServerData_IF,
  () => globals.KelmConfig.specialityCode,
);
const amoRates = mockerOf(
  "Invoice/GetAmoRateGettingContext",
  AmoRateGettingContext,
  getAmoRateGettingContextServerData_IF,
);
const treatmentEditing = mockerOf(
  "Invoice/GetTreatmentEditingContext",
  TreatmentEditingContext,
  getTreatmentEditingContextServerData_IF,
);

export const getAmcNormedTablesManagerMockOptions = () => normedTables.getPerformPostMockOptions();
export const getAmoRateGettingContextMockOptions = () => amoRates.getPerformPostMockOptions();
/**
 * The options can be used in part: `openPractice` keeps this filter and puts its own response in
 * place of the stored one.
 */
export const getTreatmentEditingContextMockOptions = () => treatmentEditing.getPerformPostMockOptions();

/**
 * Without an argument the mocker takes the configured speciality at the time of the call, so
 * changing the configuration changes which kept object comes back.
 */
export const getAmcNormedTablesManager = (): AmcNormedTablesManager => normedTables.getMockObject();
export const getAmoRateGettingContext = (): AmoRateGettingContext => amoRates.getMockObject();
export const getTreatmentEditingContext = (): TreatmentEditingContext => treatmentEditing.getMockObject();

/**
 * For a speciality other than the configured one. It shares the kept objects with
 * `getTreatmentEditingContext`, so both give the same instance when the codes agree. A speciality
 * without data throws before anything is kept.
 */
export const getSpecialityTreatmentEditingContext = (specialityCode: SpecialityCode): TreatmentEditingContext =>
  treatmentEditing.getMockObject(specialityCode);
