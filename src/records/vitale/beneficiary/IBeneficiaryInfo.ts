import type { BeneficiaryType } from "../../../codes/people/patients/BeneficiaryType.js";

/** What a caller knows of the beneficiary that it expects on a card. */
export interface IBeneficiaryInfo {
  /** Names the person in messages. */
  description?: string | null;
  /** Without it, any regime will do. */
  RegimeCode?: string | null;
  /** "dd/MM/yyyy". */
  Birthday: string | null;
  BirthRank: number | null;
  /** The insured person's NIR, with its key. */
  SocialSecurityNumber: string | null;
  /** Without it, any quality will do. */
  BeneficiaryType?: BeneficiaryType | null;
}
