import { chooseBy } from "../../foundation/enums/chooseBy.js";

/** Why the patient is exempted from their share, on an invoice or one of its acts. */
export const ExemptionCode = {
  None: " ",
  /** The Vitale card gives no code. */
  Vitale: "?",
  /** The acts of the invoice have different codes. */
  Multiple: "X",
  NoExemption: "0",
  /** Only on old invoices. */
  K50: "1",
  Particular: "3",
  /** Long-term illness. */
  Ald: "4",
  Excempted: "5",
  /** Railways, Paris transport and mines. */
  Specific: "6",
  Prevention: "7",
  Fsv: "9",
} as const;

export type ExemptionCode = (typeof ExemptionCode)[keyof typeof ExemptionCode];

const textOf = chooseBy<string, string | null>(
  "svEnums.ExemptionCode",
  {
    [ExemptionCode.None]: "Indéfinis",
    [ExemptionCode.Vitale]: "Vitale",
    [ExemptionCode.Multiple]: "Multiples exonérations",
    [ExemptionCode.NoExemption]: "Pas d'exonération",
    [ExemptionCode.K50]: "K > 50",
    [ExemptionCode.Particular]: "Soins particuliers exonérés",
    [ExemptionCode.Ald]: "ALD",
    [ExemptionCode.Excempted]: "Exonéré",
    [ExemptionCode.Specific]: "Exonération Régimes Spéciaux",
    [ExemptionCode.Prevention]: "Dispositif de Prévention",
    [ExemptionCode.Fsv]: "FNS/FSV",
  },
  null,
);

export const ExemptionCodeHelper = {
  toText: (code: string | null | undefined): string =>
    textOf(code ?? ExemptionCode.None) ?? `« ${code} » n'est pas une exonération connue.`,
};
