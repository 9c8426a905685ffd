/** Which insurers pay the professional directly (third-party payment, TP), as an invoice's groups state it. */
export const ReimbursementScope = {
  NoTp: "1",
  TpAmoOnly: "2",
  TpAmoAmc: "3",
  TpAmc: "4",
  TpFull: "5",
} as const;

export type ReimbursementScope = (typeof ReimbursementScope)[keyof typeof ReimbursementScope];
