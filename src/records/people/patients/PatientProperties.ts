/** The members of a patient that pages bind. */
export const PatientProperties = {
  KIND_TYPE: "KindType",
  GENDER: "Gender",
  MODIFIED_PATHOLOGY_HISTORY: "ModifiedPathologyHistory",
  INVALID: "Invalid",
  SITUATION: "Situation",
} as const;
