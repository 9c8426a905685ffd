export const DefaultAmoCode = {
  None: "",
  /** The organisation of those who only receive free medical care (SMG). */
  FreeCareAmo: "088350300",
} as const;

export type DefaultAmoCode = (typeof DefaultAmoCode)[keyof typeof DefaultAmoCode];
