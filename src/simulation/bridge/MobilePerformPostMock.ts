/*
 * Answers the engine's "PerformPost" messages from a list of mocks. A request enters through the
 * inherited delegate(), which picks the single mock whose filter accepts it and runs
 * callCallback() on a later turn. That step waits for the mock's response and wraps it with a
 * status, as JSON text unless the mock turns serialization off. The list is shared state: the
 * constructor fills it, and scenarios then change it in place.
 */
import type { ItemResult } from "../../foundation/requests/ItemResult.js";
import { getOrCreateItemsMockOptions } from "../answers/amoMockOptions.js";
import { answerTo } from "../answers/answerTo.js";
import * as invoiceMockOptions from "../answers/invoiceMockOptions.js";
import { getLocalityFromNameOrCreateItMockOptions } from "../answers/localityMockOptions.js";
import * as publicHolidayMockOptions from "../answers/publicHolidayMockOptions.js";
import { getSendJavaVersionToServerMockOptions } from "../answers/statsMockOptions.js";
import { getNgapsMockOptions } from "../referenceData/ngapMockOptionsBig.js";
import type { MockRequest, PerformPostMockOptions } from "../server/PerformPostMockOptions.js";
import { MobileMocker } from "./MobileMocker.js";
import type { Reply } from "./MobileMockerBase.js";
import { toServerJson } from "./toServerJson.js";

/** Stands in for the server. To replace a default answer, take it off the list: two for one request are an error. */
export class MobilePerformPostMock extends MobileMocker<MockRequest, PerformPostMockOptions> {
  /** May alter the default answer, by which no regional holiday is left to decide. */
  onMock_getUnsettedSpecificPublicHolidayTypesMockOptions?: ((result: ItemResult<unknown[]>) => void) | null;

  constructor() {
    super();
    this.setDefaultMocks();
  }

  /**
   * Appends without emptying the list, so clearMocks() must come before a second call: otherwise
   * two mocks accept the same request and delegate() refuses it. The holiday hook is looked up
   * when its callback runs, not when the list is built.
   */
  setDefaultMocks(): void {
    this.mocks.push(
      getSendJavaVersionToServerMockOptions(),
      invoiceMockOptions.getAmoRateGettingContextMockOptions(),
      invoiceMockOptions.getTreatmentEditingContextMockOptions(),
      invoiceMockOptions.getAmcNormedTablesManagerMockOptions(),
      getNgapsMockOptions(),
      getOrCreateItemsMockOptions(),
      getLocalityFromNameOrCreateItMockOptions(),
      publicHolidayMockOptions.getUnsettedSpecificPublicHolidayTypesMockOptions((result) =>
        this.onMock_getUnsettedSpecificPublicHolidayTypesMockOptions?.(result),
      ),
      answerTo("Amc/GetConventionedAmcs", () => ({ Data: [] })),
      publicHolidayMockOptions.getActivatedPublicHolidayDatesMockOptions(),
    );
  }

  getMockerName(): string {
    return "PerformPost";
  }

  getDataDescription({ url }: MockRequest): string {
    return url;
  }

  protected callCallback(mock: PerformPostMockOptions, request: MockRequest, reply: Reply): void {
    // The flag travels with the reply, so the receiver can tell text from an object. The catch-all
    // mock of MobileMockBridge(false) gives status "MOCK" and, for its null response, the text
    // "null".
    const { status = "OK", resultSerializationDisabled: isObject } = mock;
    this.replyWhenSettled(mock, request, (result) =>
      reply({ status, data: isObject ? result : toServerJson(result), dataDeserializationDisabled: isObject }),
    );
  }
}
