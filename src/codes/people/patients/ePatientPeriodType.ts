export enum ePatientPeriodType {
  CovidPositiveTest = 0,
}
