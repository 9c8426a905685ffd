import { AmcSupportFromVitaleCard } from "./AmcSupportFromVitaleCard.js";

/** The card's complementary as the patient's file keeps it. */
export class VitaleAmcSupport extends AmcSupportFromVitaleCard {}
