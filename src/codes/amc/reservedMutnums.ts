/** Complementary numbers that name no mutual but the beneficiary's situation. */
export const reservedMutnums = {
  None: "",
  CmuOperatedByAmo: "99999997",
  CmuOperatedByAmc: "88888888",
  CmuOutgoing: "55555551",
  /** Basic or complementary AME. */
  Ame: "75500017",
  /** Basic AME, as only the rights service returns it. */
  AmeBFromADRi: "75500025",
  AcsTpiA: "11111119",
  AcsTpiB: "22222228",
  AcsTpiC: "33333337",
} as const;
