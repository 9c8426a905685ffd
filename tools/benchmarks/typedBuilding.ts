/*
 * Times turning parsed data into typed records relative to parsing the same text. Both callbacks
 * rest on 280 prescriptions that are serialized once, before the comparison starts.
 */
import { buildWithProperties } from "../../src/foundation/model/Prototype.js";
import { Prescription, receivedPrescription } from "../../src/foundation/model/prescription.fixture.js";
import { CtorMappingInfoArray } from "../../src/records/core/CtorMappingInfo.js";
import { type Benchmark, ratioOf } from "./Benchmark.js";

class Reply {
  ctorMappings() {
    return { Data: new CtorMappingInfoArray(Prescription) };
  }
}

export const typedBuilding: Benchmark = {
  name: "building a reply of 2 MB into records, against parsing its text",
  limit: 6,
  async measure() {
    Object.assign(globalThis, { KelmConfig: { isInHtml: false } });
    const text = JSON.stringify({ Data: Array.from({ length: 280 }, (_, i) => receivedPrescription(i)) });
    // Parsed outside the callbacks, so that the building side doesn't pay for parsing as well.
    const received = JSON.parse(text);
    return ratioOf(
      () => buildWithProperties(received, Reply),
      () => JSON.parse(text),
    );
  },
};
