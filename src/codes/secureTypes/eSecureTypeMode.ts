/** The device on which invoices are secured away from the workstation. */
export enum eSecureTypeMode {
  Tla = 0,
  Mobile = 1,
}
