/** The nature of a billing context as card readers give it, and as the texts on an invoice's risk show it. */
export const NatureCode = {
  None: "",
  Disease: "ML",
  /** Under the local regime of Alsace-Moselle. */
  DiseaseLocal: "RL",
  FreeCare: "SMG",
  Maternity: "MT",
  Prevention: "PR",
  WorkAccident: "AT",
} as const;

export type NatureCode = (typeof NatureCode)[keyof typeof NatureCode];
