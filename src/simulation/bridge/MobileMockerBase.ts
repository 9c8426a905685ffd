import { showError } from "../../foundation/exceptions/showError.js";
import { globals } from "../../shared.js";
import { MockException } from "./MockException.js";

export interface Mock<Request> {
  filter(request: Request): boolean;
}

export type Reply = (answer: unknown) => void;

/** Answers the messages of one handler. Mocks are never used up, and exactly one must accept each request. */
export abstract class MobileMockerBase<Request, M extends Mock<Request>> {
  abstract getMocks(): readonly M[] | undefined;

  abstract getMockerName(): string;

  abstract getDataDescription(request: Request): string;

  protected abstract callCallback(mock: M, request: Request, reply: Reply): void;

  /** The answer comes on a later turn, as a host's does. Without a callback the mock still runs. */
  delegate(request: Request, callback?: Reply | null): void {
    const mock = this.select(request);
    setTimeout(() => {
      try {
        this.callCallback(mock, request, (answer) => callback?.(answer));
      } catch (error) {
        showError(error, () => {});
      }
    }, 0);
  }

  getFilter(request: Request): (mock: M) => boolean {
    return (mock) => mock.filter(request);
  }

  private select(request: Request): M {
    const name = this.getMockerName();
    const accepting = this.getMocks()?.filter(this.getFilter(request));
    if (!accepting) refuse(`La méthode getMocks() a retourné une référence non défini pour ${name}`);
    if (accepting[0] && accepting.length === 1) return accepting[0];
    const input = this.getDataDescription(request);
    refuse(`${accepting.length || "No"} Mocker found for handler ${name} and input «${input}»`);
  }
}

/** The sender may catch the exception and wait for ever, so the log gets it first. `npm start` watches for the line. */
function refuse(reason: string): never {
  globals.tracer.error(`Unanswered: ${reason}`);
  throw new MockException(reason);
}
