import { AcsTpiLabel } from "./AcsTpiLabel.js";

/** The labels of the three contracts, by the codes that an enumeration gives them. */
export const acsTpiLabels = (codes: Readonly<Record<keyof typeof AcsTpiLabel, PropertyKey>>) => ({
  [codes.AcsTpiA]: AcsTpiLabel.AcsTpiA,
  [codes.AcsTpiB]: AcsTpiLabel.AcsTpiB,
  [codes.AcsTpiC]: AcsTpiLabel.AcsTpiC,
});
