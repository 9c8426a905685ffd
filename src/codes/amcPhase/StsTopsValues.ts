/** Whether a field of the STS may be shown and changed. */
export const StsTopsValues = {
  MustDisplay: "O",
  CanDisplayEdit: "F",
  CanNotDisplayEdit: "N",
} as const;

export type StsTopsValues = (typeof StsTopsValues)[keyof typeof StsTopsValues];
