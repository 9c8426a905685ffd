/** The agreement letter of group 1321 and of the key of a convention. */
export const AmcThirdPayingAgreement = {
  None: "",
  ThirdPaying: "T",
  OffThirdPaying: "H",
} as const;

export type AmcThirdPayingAgreement = (typeof AmcThirdPayingAgreement)[keyof typeof AmcThirdPayingAgreement];
