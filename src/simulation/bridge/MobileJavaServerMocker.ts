/*
 * Answers the requests meant for the workstation's card services from a simulated reader and
 * virtual Vitale cards. The constructor registers one default mock per known action, and a request
 * is matched by its action's exact name. An action without a mock is refused by the base class,
 * unless a scenario adds one.
 */
import { HttpResult } from "../../records/groups/results/HttpResult.js";
import type { SvEnvelope } from "../../services/cardApi/CoreManager.js";
import { getReader, readNurseCps } from "../cards/simulatedReader.js";
import { VirtualVitaleReadMockDatasManager } from "../cards/VirtualVitaleReadMockDatasManager.js";
import { MobileMocker } from "./MobileMocker.js";
import type { Mock, Reply } from "./MobileMockerBase.js";

type Respond = (request: SvEnvelope) => object | null;

/**
 * Either a fixed answer or a function that makes one from the request.
 */
export interface JavaServerMockOptions extends Mock<SvEnvelope> {
  response: object | null | Respond;
}

const successWith = (Data: unknown) => Object.assign(new HttpResult(), { Data });

/** Stands in for the workstation's SESAM-Vitale services. It reads cards, but neither formats nor prices invoices. */
export class MobileJavaServerMocker extends MobileMocker<SvEnvelope, JavaServerMockOptions> {
  readonly virtualVitaleReadMockDatasManager = new VirtualVitaleReadMockDatasManager();

  constructor() {
    super();
    this.setDefaultMocks();
  }

  /**
   * The defaults are appended, not substituted. Calling this again without emptying the list would
   * give two matches for each action, and a request with two matches is refused.
   */
  setDefaultMocks(): void {
    const responses: Record<string, Respond> = {
      // Null is an answer in its own right here: the mock exists, so the request is not refused.
      SYS_JarUpdate: () => null,
      SYS_JarVersion: () => successWith("5.0"),
      SYS_MachineName: () => successWith("POSTE-SIMULE"),
      SYS_ReaderConfig: () => successWith([getReader()]),
      SSV_LireCartePS: readNurseCps,
      // The sixth item of the request's data tells which card is read. When it is absent, an empty
      // text is passed rather than "undefined".
      SSV_LireDroitsVitale: ({ data }) =>
        this.virtualVitaleReadMockDatasManager.getLireDroitsVitaleResult(String(data?.[5] ?? "")),
    };
    for (const [name, response] of Object.entries(responses)) {
      this.mocks.push({ filter: ({ action }) => action === name, response });
    }
  }

  getMockerName(): string {
    return "JavaServer";
  }

  getDataDescription({ action }: SvEnvelope): string {
    return action;
  }

  protected callCallback(mock: JavaServerMockOptions, request: SvEnvelope, reply: Reply): void {
    this.replyWhenSettled(mock, request, reply);
  }
}
