/** What quotes a care act at a date: the rule of its NGAP act, or what was typed in place of one. */
export interface ICareInfo {
  readonly Quantity?: number | null;
  readonly Coefficient?: number | null;
}
