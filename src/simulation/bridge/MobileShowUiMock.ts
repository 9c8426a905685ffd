/*
 * Answers requests to open a host view with what the scenario has registered for that view. The
 * adders put a filter and a response on the inherited list, and delegate() later finds the one
 * entry that accepts a request and hands it to callCallback(). They return the mocker itself, so
 * calls can be chained.
 */
import { MobileMocker } from "./MobileMocker.js";
import type { Mock, Reply } from "./MobileMockerBase.js";

export interface ShowUiRequest {
  readonly view: string;
  readonly data?: unknown;
}

type Filter = (request: ShowUiRequest) => boolean;
type Response = object | null | ((request: ShowUiRequest) => unknown);

export interface ShowUiMockOptions extends Mock<ShowUiRequest> {
  response: Response;
}

/** Answers the host's views. Each adder appends a mock for one view, or for what a given filter accepts instead. */
export class MobileShowUiMock extends MobileMocker<ShowUiRequest, ShowUiMockOptions> {
  readonly addEditAmoSupportedCareTypeMock = this.dataAdder("PW_EditAmoSupportedCareType");
  readonly addEditWorkAccidentInfos = this.dataAdder("PW_EditWorkAccidentInfos");
  readonly addSelectAmcSupportAction = this.dataAdder("PW_SelectAmcSupportAction");
  readonly addCreateTreatment = this.dataAdder("PW_CreateTreatment");
  readonly addEditTreatmentAgreement = this.dataAdder("PW_EditTreatmentAgreement");
  readonly addSelectAmoDataToEdit = this.dataAdder("PW_SelectAmoDataToEdit");

  editTreatment(response: Response, filter?: Filter): this {
    return this.add("PW_EditTreatment", response, filter);
  }

  prescriptionHeader(response: Response, filter?: Filter): this {
    return this.add("PW_EditPrescriptionHeader", response, filter);
  }

  getMockerName(): string {
    return "ShowUi";
  }

  getDataDescription({ view }: ShowUiRequest): string {
    return view;
  }

  /**
   * Nothing is awaited here, unlike in the post mocker: a response that gives a promise is passed
   * on as that promise.
   */
  protected callCallback({ response }: ShowUiMockOptions, request: ShowUiRequest, reply: Reply): void {
    reply(typeof response === "function" ? response(request) : response);
  }

  /** Its response is a function of the view's data, not of the whole request. */
  private dataAdder(view: string) {
    return <Data>(respond: (data: Data) => unknown, filter?: Filter): this =>
      this.add(view, ({ data }: ShowUiRequest) => respond(data as Data), filter);
  }

  /**
   * A given filter replaces the test of the view's name, so it must check the view itself if it is
   * not to accept others. Two entries for one view need filters that exclude each other, or
   * delegate() refuses the request.
   */
  private add(view: string, response: Response, filter?: Filter): this {
    this.mocks.push({ filter: filter ?? ((request) => request.view === view), response });
    return this;
  }
}
