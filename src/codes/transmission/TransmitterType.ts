/** Who sends the lots: a health establishment (TE) or a professional (TP). */
export const TransmitterType = {
  TE: "TE",
  TP: "TP",
} as const;

export type TransmitterType = (typeof TransmitterType)[keyof typeof TransmitterType];
