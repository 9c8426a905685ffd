/**
 * Numbers the pages of a menu, with zero for none.
 */
export enum MenuPage {
  None = 0,
  Pointing = 1,
  Agenda = 2,
  Prescription = 3,
  Planning = 4,
}
