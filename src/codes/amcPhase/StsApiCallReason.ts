/** Why the STS is called. */
export const StsApiCallReason = {
  FirstCall: "P",
  AfterFailure: "E",
} as const;

export type StsApiCallReason = (typeof StsApiCallReason)[keyof typeof StsApiCallReason];
