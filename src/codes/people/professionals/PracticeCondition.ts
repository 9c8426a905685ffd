/** How a professional practises, as invoices say it. */
export const PracticeCondition = {
  Liberal: "L",
  Salaried: "S",
  Volunteer: "B",
} as const;

export type PracticeCondition = (typeof PracticeCondition)[keyof typeof PracticeCondition];
