/** Whether an act is given within a prevention scheme. */
export const TopPreventionPlan = {
  Yes: "O",
  No: "N",
} as const;

export type TopPreventionPlan = (typeof TopPreventionPlan)[keyof typeof TopPreventionPlan];
