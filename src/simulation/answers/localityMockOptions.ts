import * as Guid from "../../foundation/identifiers/Guid.js";
import { Locality } from "../../records/places/Locality.js";
import { answerTo } from "./answerTo.js";

interface Params {
  _localityName: string;
  _localityCp: string;
}

export const LocalityMockUrl = "Locality/GetDistinctLocalitiesFromNameOrCreateIt";

let mockLocality: Locality | null = null;

/** Only the last one is remembered. It has no kilometres, so the engine takes it without asking the user. */
export function getMockLocality(params?: Params | null): Locality {
  const { _localityName: Name = null, _localityCp: ZipCode = null } = params ?? {};
  if (!mockLocality || (params && (mockLocality.Name !== Name || mockLocality.ZipCode !== ZipCode))) {
    mockLocality = Object.assign(new Locality(), { Id: Guid.newGuid(), Name, ZipCode });
  }
  return mockLocality;
}

export const getLocalityFromNameOrCreateItMockOptions = () =>
  answerTo<Params>(LocalityMockUrl, (params) => ({ Data: [getMockLocality(params)] }));
