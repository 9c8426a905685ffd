/** How an act is invoiced: the percentage of its coefficient. No value leaves it to the rules, hence no `enum`. */
export const Ratio = {
  Full: 100,
  Half: 50,
  /** Keeps its coefficient and becomes free through its qualifier. */
  Free: 0,
  Automatic: null,
  NotToInvoice: -1,
} as const;

export type Ratio = (typeof Ratio)[keyof typeof Ratio];
