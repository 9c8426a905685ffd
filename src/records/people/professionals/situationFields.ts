/** What belongs to one invoicing number, and means nothing under another. */
export const situationFields = [
  "RppsNumber",
  "PracticeMode",
  "SpecialityCode",
  "CabinetCode",
  "ConventionalCode",
  "ZidCode",
  "ZikCode",
  "StructureIdentifier",
] as const;
