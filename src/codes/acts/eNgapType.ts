/** Which NGAP acts a list offers. */
export enum eNgapType {
  Standard = 0,
  RemoteInspection = 1,
  IPA = 2,
  All = 3,
}
