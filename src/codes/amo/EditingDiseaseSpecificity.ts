/** What is particular about a disease, as the user chooses it. The host answers with these numbers. */
export enum EditingDiseaseSpecificity {
  None = 0,
  Other = 1,
  /** All acts relate to the long-term illness (ALD). */
  AllAld = 2,
  /** Some acts relate to the long-term illness. */
  AnyAld = 3,
  /** Care that is exempted for itself. */
  Particular = 4,
  Prevention = 5,
  CmuC = 6,
  AmeB = 7,
  AmeC = 8,
}
