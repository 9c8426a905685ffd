/**
 * Holds the French adjectives that qualify a service call, and their type.
 */
export const eADRiFeatureLevelName = {
  Ponctual: "ponctuel",
  Targeted: "ciblé",
  Systematic: "systématique",
} as const;

export type eADRiFeatureLevelName = (typeof eADRiFeatureLevelName)[keyof typeof eADRiFeatureLevelName];
