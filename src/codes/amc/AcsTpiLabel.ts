/** The contracts of the ACS full third-paying scheme. The approval tests require the word "contrat". */
export const AcsTpiLabel = {
  AcsTpiA: "TPi ACS contrat A",
  AcsTpiB: "TPi ACS contrat B",
  AcsTpiC: "TPi ACS contrat C",
} as const;

export type AcsTpiLabel = (typeof AcsTpiLabel)[keyof typeof AcsTpiLabel];
