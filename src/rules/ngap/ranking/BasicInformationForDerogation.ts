import type { Ngap } from "../../../records/acts/ngap/Ngap.js";

/** All that the derogations need to know of an act. The act of a care session has the same two members. */
export class BasicInformationForDerogation {
  constructor(
    readonly ngap: Ngap | null | undefined,
    readonly allowanceCode: string | null,
  ) {}
}
