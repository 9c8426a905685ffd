import { ArgumentTypeException } from "../../foundation/exceptions/ArgumentTypeException.js";
import { showError } from "../../foundation/exceptions/showError.js";
import { MobileMockerBase, type Mock, type Reply } from "./MobileMockerBase.js";

/** A mocker whose list a scenario edits in place. */
export abstract class MobileMocker<Request, M extends Mock<Request>> extends MobileMockerBase<Request, M> {
  mocks: M[] = [];

  getMocks(): M[] {
    return this.mocks;
  }

  clearMocks(): void {
    this.mocks = [];
  }

  /** The response is a value, a promise of one, or a function of the request that gives either. */
  getResponseResult({ response }: { response: unknown }, request: Request): Promise<unknown> {
    return Promise.resolve(typeof response === "function" ? response(request) : response);
  }

  /** A response that fails is shown, and the request stays unanswered. */
  protected replyWhenSettled(mock: { response: unknown }, request: Request, reply: Reply): void {
    this.getResponseResult(mock, request)
      .then(reply)
      .catch((reason) => showError(reason instanceof Error ? reason : new ArgumentTypeException("reason"), () => {}));
  }
}
