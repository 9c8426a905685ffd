import { NotImplementedException } from "../../foundation/exceptions/NotImplementedException.js";
import type { ButtonInfo } from "../../foundation/messages/ButtonInfo.js";
import type { ClosePopup } from "../../foundation/messages/clickHandlers.js";
import { buildParamJSon } from "../../foundation/objects/Json.js";
import type { TransportClient } from "../../foundation/requests/AjaxBase.js";
import type { AbsPopupPageContext } from "../../services/popups/AbsPopupPageContext.js";
import { engine, globals } from "../../shared.js";
import { alertButtons, dismissalButton } from "./alertButtons.js";
import type { Bridge } from "./WebViewBridge.js";

/** Stands in for a web request towards the request layer. */
export interface BridgeExchange extends TransportClient {
  abort: null;
}

export interface PostRequest {
  url: string;
  params: unknown;
}

interface PostReply {
  status: string;
  /** A JSON text, unless `dataDeserializationDisabled` says that it is the value itself. */
  data?: unknown;
  dataDeserializationDisabled?: boolean;
}

/** Records carry passwords to the server (a substitute's account, a mailbox), and the host keeps the log. */
const hidePasswords = (line: string): string => line.replace(/(Password":)"(?:[^"\\]|\\.)*"/g, '$1"***"');

export type PostSuccess = (data: unknown, textStatus: null, exchange: BridgeExchange) => void;
export type PostError = (exchange: BridgeExchange, textStatus: null, error: null) => void;

export interface AlertRequest {
  message?: string;
  title?: string;
  buttonsText: string[];
  url?: string;
  urlParams?: unknown;
}

/** The engine's common conversations with the host. */
export class WebBridgeWrapper {
  /** Answers the requests that the host leaves to the engine; made at the first of them. */
  mockBridge: Bridge | null = null;

  /** A line that is dear to write, such as a JSON text, is given as a function. */
  log(message: string | (() => string)): void {
    if (!globals.KelmConfig.isBridgeWrapperLogActive) return;
    globals.tracer.log(hidePasswords(typeof message === "string" ? message : message()));
  }

  /** Shows a popup as the host's alert. The button that the user chooses decides whether the popup closes. */
  alertOpen(
    popupManager: { closePopup(onClosed?: () => void): void },
    context: AbsPopupPageContext,
    openedCallback?: (() => void) | null,
  ): void {
    const buttons = alertButtons(context);
    const request: AlertRequest = {
      message: context.content,
      title: context.title,
      buttonsText: buttons.map(({ text }) => text),
      url: context.url,
      urlParams: context.urlParams,
    };
    openedCallback?.();
    this.ask(request, buttons, (success, onClosed) => {
      if (success) popupManager.closePopup(onClosed);
    });
  }

  /** A flow waits for the answer, so an alert that is dismissed without a harmless way out is shown again. */
  private ask(request: AlertRequest, buttons: readonly ButtonInfo[], close: ClosePopup): void {
    this.log(() => `Call AlertOpen Handler from WebBridgeWrapper with :\n${buildParamJSon(request)}`);
    globals.WebViewBridge.callHandler<{ selectedIndex: unknown } | null>("AlertOpen", request, (reply) => {
      const index = reply?.selectedIndex;
      if (typeof index !== "number") this.log(describeBadAnswer(index, request));
      const chosen = typeof index === "number" ? buttons[index] : undefined;
      this.log(`AlertOpen response is « ${chosen?.text} » at index ${index}`);
      const button = chosen ?? dismissalButton(buttons);
      if (button) button.callback?.(close);
      else if (buttons.length) this.ask(request, buttons, close);
      else close(true);
    });
  }

  /** Null unless the mocking level had the simulation loaded. */
  getMockBridge(): Bridge | null {
    if (engine.MobileMockBridge) this.mockBridge ??= new engine.MobileMockBridge(true);
    return this.mockBridge;
  }

  /** Sends a server request. The host completes the path with the address of its server. */
  performPost(url: string, params: unknown, onSuccess: PostSuccess, onError: PostError): void {
    this.log(() => `Call PerformPost Handler from WebBridgeWrapper for url ${url} with:\n${buildParamJSon(params)}`);
    this.performPostCore(globals.WebViewBridge, { url, params }, onSuccess, onError);
  }

  performPostCore(bridge: Bridge, request: PostRequest, onSuccess: PostSuccess, onError: PostError): void {
    bridge.callHandler<PostReply | null>("PerformPost", request, (reply) => {
      const { status, data } = readReply(reply);
      this.log(`Received from ObjC this response (PerformPost): ${status}`);
      const exchange = this.buildHttpClientFromPerformPostStatus(status);
      if (!exchange) this.askMockBridge(bridge, request, onSuccess, onError);
      else if (exchange.status === 200) onSuccess(data, null, exchange);
      else onError(exchange, null, null);
    });
  }

  private askMockBridge(bridge: Bridge, request: PostRequest, onSuccess: PostSuccess, onError: PostError): void {
    if (bridge.isMock) {
      throw new NotImplementedException(
        "Case not supported since MobileMockBridge must not use CallHandlerStatusEnum.MOCK value.",
      );
    }
    this.log(`Url ${request.url} not supported by native Bridge, try using mock bridge`);
    const simulation = this.getMockBridge();
    if (simulation) this.performPostCore(simulation, request, onSuccess, onError);
    else onError(unexpected("MOCK"), null, null);
  }

  /** Null for "MOCK": there was no exchange with the server. */
  buildHttpClientFromPerformPostStatus(status: string): BridgeExchange | null {
    switch (status) {
      case "OK":
        return exchangeOf(200, null);
      case "KO":
        return exchangeOf(500, "WebBridge unkonwn error");
      case "MOCK":
        return null;
      default:
        return unexpected(status);
    }
  }

  callShowUiHandler<R>(envelope: { view: string; data?: unknown }, callback?: ((reply: R) => void) | null): void {
    const { view, data } = envelope;
    this.log(() => `Call ShowUi Handler from WebBridgeWrapper for view ${view} with \n${buildParamJSon(data)}`);
    globals.WebViewBridge.callHandler("ShowUi", envelope, callback);
  }

  showPW_PrescriptionSaved(prescriptionId: string | null): void {
    this.callShowUiHandler({ view: "PW_PrescriptionSaved", data: { prescriptionId } });
  }

  showPW_PrescriptionCanceled(): void {
    this.callShowUiHandler({ view: "PW_PrescriptionCanceled" });
  }

  validateUi(view: unknown): void {
    globals.WebViewBridge.callHandler("UiValidated", view);
  }
}

function describeBadAnswer(index: unknown, { title, message, buttonsText }: AlertRequest): string {
  const lines = [`AlertOpen response is not of type number and value is « ${index} »`];
  if (title) lines.push(`Title : ${title}`);
  if (message) lines.push(`Message : ${message.replaceAll("<br/>", "\n")}`);
  if (buttonsText.length) lines.push(`Button${buttonsText.length > 1 ? "s" : ""} : ${buttonsText.join(", ")}`);
  return lines.join("\n");
}

const statuses = ["OK", "KO", "MOCK"];

/** The reply with its data read. One that can't be read counts as a failure, so that the sender hears of it. */
function readReply(reply: PostReply | null): PostReply {
  try {
    const { status, data, dataDeserializationDisabled } = reply as PostReply;
    const isText = status === "OK" && dataDeserializationDisabled !== true;
    if (!statuses.includes(status))
      globals.tracer.error(`A PerformPost reply needs a status of ${statuses.join(", ")}`);
    if (isText && typeof data !== "string") throw new TypeError("its data must be the server's JSON text");
    return { status, data: isText ? JSON.parse(data as string) : data };
  } catch (error) {
    globals.tracer.error(`The host's reply can't be read: ${(error as Error).message}`);
    return { status: "KO" };
  }
}

const exchangeOf = (status: number, responseText: string | null): BridgeExchange => ({
  status,
  responseText,
  abort: null,
  getResponseHeader: () => null,
});

const unexpected = (status: string): BridgeExchange => exchangeOf(500, `Status ${status} is not expected`);
