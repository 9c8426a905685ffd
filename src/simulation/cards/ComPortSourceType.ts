/** Where the port of a card reader was found. */
export enum ComPortSourceType {
  None = 0,
  Galss = 1,
}
