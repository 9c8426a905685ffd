/** The texts that the rules look for in the coverage table, or append to a rate. */
export const AmoCoverageText = {
  NoExemption: "Non exonéré",
  FsvRate: "Taux FSV",
  AlsaceMoselleRate: "Taux Alsace-Moselle",
  NotReimbursedCare: "Soins non remboursés",
  CentPercentsAllPrestations: "100 % toutes prestations",
} as const;

export type AmoCoverageText = (typeof AmoCoverageText)[keyof typeof AmoCoverageText];
