/** The nature of the operation that an invoice asks for (field 1110-2). */
export const OperationalKind = {
  Normal: "1",
} as const;

export type OperationalKind = (typeof OperationalKind)[keyof typeof OperationalKind];
