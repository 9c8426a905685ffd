type Counter = Exclude<keyof TreatmentItemCounts, "sum" | "allRdvPlanified">;

/** The appointments of a treatment. "Acte" counts those with care acts, "BDK" those with an assessment. */
export class TreatmentItemCounts {
  InvoicedCount = 0;
  DoneCount = 0;
  BdkDoneCount = 0;
  ActeDoneCount = 0;
  NotInvoicedCount = 0;
  /** The prescribed sessions; `sortMax` has no limit. */
  CareDuration = 0;
  RdvBDKCount = 0;
  RdvActeCount = 0;
  InvoicedRdvActeCount = 0;
  InvoicedRdvBDKCount = 0;
  NotInvoicedRdvActeCount = 0;
  NotInvoicedRdvBDKCount = 0;

  /** Adds the other's counters to these. */
  sum(other: TreatmentItemCounts): void {
    for (const name of Object.keys(new TreatmentItemCounts()) as Counter[]) this[name] += other[name];
  }

  allRdvPlanified(): boolean {
    return this.CareDuration <= this.InvoicedCount + this.NotInvoicedCount;
  }
}
