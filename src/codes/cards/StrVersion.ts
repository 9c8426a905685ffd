/** The approved versions of the SESAM-Vitale components (STR). */
export const StrVersion = {
  v14010: "1.40.10",
  v14011: "1.40.11",
} as const;

export type StrVersion = (typeof StrVersion)[keyof typeof StrVersion];
