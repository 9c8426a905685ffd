/** Who signed an invoice, where it isn't the professional who bills it (field 1150-5). */
export const eSignatureIndicator = {
  SignedBySubstitute: "S",
} as const;

export type eSignatureIndicator = (typeof eSignatureIndicator)[keyof typeof eSignatureIndicator];
