import { ArgumentException } from "../../foundation/exceptions/ArgumentException.js";
import type { SvEnvelope } from "../../services/cardApi/CoreManager.js";
import type { Bridge } from "../../shell/bridge/WebViewBridge.js";
import { MobileAlertOpenMock } from "./MobileAlertOpenMock.js";
import { MobileJavaServerMocker } from "./MobileJavaServerMocker.js";
import { MobileJumpToUiStepMock } from "./MobileJumpToUiStepMock.js";
import type { Reply } from "./MobileMockerBase.js";
import { MobilePerformPostMock } from "./MobilePerformPostMock.js";
import { MobileShowUiMock } from "./MobileShowUiMock.js";

const loggers = ["LoggerJsBridge", "LoggerJsError", "LoggerJs"];

/** Stands in for the host. Requests reach the mockers as the sender's own objects. */
export class MobileMockBridge implements Bridge {
  readonly javaServer = new MobileJavaServerMocker();
  readonly performPost = new MobilePerformPostMock();
  readonly alertOpen = new MobileAlertOpenMock();
  readonly showUi = new MobileShowUiMock();
  readonly jumpToUiStep = new MobileJumpToUiStepMock();

  /** With false it acts as a host that serves no server request, and leaves them all to the engine's simulation. */
  constructor(readonly isMock: boolean) {
    if (!isMock) this.performPost.mocks = [{ filter: () => true, status: "MOCK", response: null }];
  }

  init(_handler: unknown): void {}

  callHandler<R>(name: string, request: unknown, callback?: ((reply: R) => void) | null): void {
    if (loggers.includes(name)) {
      console.log("%s %s", name, request);
      return;
    }
    // The arguments of a card function hold the PIN code, so only its name is logged.
    if (name === "JavaServer") console.log("%s %s", name, this.javaServer.getDataDescription(request as SvEnvelope));
    this.mockerOf(name).delegate(request, callback as Reply | null | undefined);
  }

  private mockerOf(name: string): { delegate(request: unknown, callback?: Reply | null): void } {
    const mockers = [this.showUi, this.performPost, this.alertOpen, this.jumpToUiStep, this.javaServer];
    const mocker = mockers.find((candidate) => candidate.getMockerName() === name);
    if (!mocker) throw new ArgumentException(`Handler ${name} is not yet supported in MobileMockBridge`);
    return mocker;
  }
}
