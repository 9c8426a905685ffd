/**
 * Divides a day into three parts, numbered in their order.
 */
export enum eHalfDayType {
  Morning = 0,
  Afternoon = 1,
  Evening = 2,
}
