/** The keys of the answers that serve every invoice of a run. Each conflict that may be forced has a key of its own. */
export const SharedQuestion = {
  AmoPayingThird: 1,
  AmcPayingThird: 2,
  DiseaseRiskType: 3,
  PaperSecureType: 4,
  DegradedSecureType: 5,
  ADRiRights: "askForIgnoreAmoSupportFromADRi",
  CardRights: "askForAmoPayingThirdForcing",
  ADRiWorkAccident: "askForADRiAtIncompatibility",
} as const;
