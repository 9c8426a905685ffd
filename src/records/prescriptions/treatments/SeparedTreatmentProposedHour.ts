import type { TreatmentCare } from "../cares/TreatmentCare.js";

/** The hour of one act of another treatment, before the acts of an hour are put together. */
export class SeparedTreatmentProposedHour {
  constructor(
    public Hour: Date | null,
    public CareBeginDate: Date | null | undefined,
    public CareEndDate: Date | null | undefined,
    public TreatmentCare: TreatmentCare,
  ) {}
}
