/** What saving does with a planning slot. */
export enum ePlanningStatus {
  None = 0,
  Delete = 1,
}
