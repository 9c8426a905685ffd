import { globals } from "../../shared.js";
import { sendEvent } from "../environment/GoogleAnalyticsHelper.js";
import { TsRuntimeMode } from "../environment/TsRuntimeMode.js";
import { logError } from "../exceptions/logError.js";
import { showError } from "../exceptions/showError.js";
import { toMessageBoxInfo } from "../exceptions/toMessageBoxInfo.js";
import { showAndCallback } from "../messages/MessageBox.js";
import type { Constructor } from "../model/CtorMapping.js";
import { getForcedRecord, overwriteServerItem, readConflict } from "./conflicts.js";
import { DeleteResult } from "./DeleteResult.js";
import { ItemResult } from "./ItemResult.js";
import { ResultBase } from "./ResultBase.js";
import type { DataClass, Rebuilt } from "./rebuildDatas.js";
import { failedResult, isBareMessage, readReply, rebuildReceived } from "./replies.js";
import { SaveResult } from "./SaveResult.js";
import { XhrStatus } from "./XhrStatus.js";

export interface ServerRequest {
  /** Controller and action: "Invoice/SaveInvoices". */
  url: string;
  params?: object | null;
  /** Web pages show it while the request runs. */
  waitPopupMessage?: string | null;
}

export interface ResultRequest<R extends ResultBase> extends ServerRequest {
  resultClass: Constructor<R>;
}

export interface DataRequest<C> extends ServerRequest {
  /** The class of what comes back, or `[Patient]` for a list of patients. Without it, data stay as received. */
  dataClass?: C;
}

export interface SaveRequest<C> extends DataRequest<C> {
  /** Saves over what someone else changed meanwhile. The record to save must be the only parameter. */
  force?: boolean;
}

/** A change that isn't made must never pass for one. */
const resultsOfChanges: readonly Constructor<ResultBase>[] = [SaveResult, DeleteResult];

/** What a transport tells of a request that has ended. */
export interface TransportClient {
  status: number;
  responseText: string | null;
  getResponseHeader(name: string): string | null;
}

/**
 * Through here every server request leaves. However it ends, its callback receives a result; only an
 * aborted request has none.
 *
 *     Ajax.getItemResult({ url: "Patient/GetItem", params: { id }, dataClass: Patient }, (result) => {
 *       if (result.isSuccess()) open(result.Data);
 *       else result.showError();
 *     });
 */
export abstract class AjaxBase {
  /** Sends a request and calls one of the handlers, once. */
  protected abstract call(
    request: ServerRequest,
    onSuccess: (data: unknown, response: unknown, client: TransportClient) => void,
    onError: (client: TransportClient) => void,
  ): void;

  getResultBase<R extends ResultBase>(request: ResultRequest<R>, callback: (result: R) => void): void;
  getResultBase(request: ServerRequest, callback: (result: ResultBase) => void): void;
  getResultBase(request: Partial<ResultRequest<ResultBase>> & ServerRequest, callback: (result: ResultBase) => void) {
    this.send(request, request.resultClass ?? ResultBase, () => {}, callback);
  }

  getItemResult<const C extends DataClass | undefined = undefined>(
    request: DataRequest<C>,
    callback: (result: ItemResult<Rebuilt<C>>) => void,
  ): void {
    const { url, dataClass } = request;
    const complete = (result: ItemResult<Rebuilt<C>>) => {
      if (!result.isSuccess()) return;
      result.Data = rebuildReceived("ItemResult.Data", result.Data, dataClass, ` \nL'url appelé est : ${url}`);
    };
    this.send(request, ItemResult<Rebuilt<C>>, complete, callback);
  }

  deleteItem(request: ServerRequest, callback: (result: DeleteResult) => void): void {
    sendEvent("DeleteItem", request.url);
    this.send(request, DeleteResult, () => {}, callback);
  }

  saveItem<const C extends DataClass | undefined = undefined>(
    request: SaveRequest<C>,
    callback: (result: SaveResult<Rebuilt<C>>) => void,
  ): void {
    const { url, dataClass } = request;
    const forced = request.force ? getForcedRecord(request.params) : null;
    let forcedParams: object | null = null;

    const complete = (result: SaveResult<Rebuilt<C>>) => {
      if (result.isSuccess()) result.Item = rebuildReceived("SaveResult.Item", result.Item, dataClass);
      else {
        const conflict = readConflict(result, dataClass);
        if (forced && conflict) forcedParams = overwriteServerItem(conflict, forced);
      }
    };
    this.send(request, SaveResult<Rebuilt<C>>, complete, (result) => {
      if (forcedParams) return this.saveItem({ url, dataClass, params: forcedParams }, callback);
      sendEvent("SaveItem", url);
      callback(result);
    });
  }

  /** `complete` rebuilds what the reply brings; when it throws, the request has failed. */
  private send<R extends ResultBase>(
    request: ServerRequest,
    Class: Constructor<R>,
    complete: (result: R) => void,
    callback: (result: R) => void,
  ): void {
    const retry = () => this.send(request, Class, complete, callback);
    const fail = (error: string | null) =>
      Object.assign(failedResult(Class, error), { isOutcomeUnknown: true } as const);
    const read = (data: unknown) =>
      resultsOfChanges.includes(Class) && isBareMessage(data)
        ? new Class().failBecause(data.Message)
        : readReply(data, Class, fail, complete);
    const finish = (client: TransportClient, result: R) => {
      if (globals.ThePopupManager.isReconnectionNeeded(client, result, retry)) return;
      try {
        callback(result);
      } catch (error) {
        showCallbackError(error);
      }
    };
    this.call(
      // A request without parameters says so: the host reads both members.
      { ...request, params: request.params ?? null },
      (data, _response, client) => finish(client, read(data)),
      (client) => {
        if (client.status !== XhrStatus.Abort) finish(client, fail(client.responseText));
      },
    );
  }
}

/** The operation behind the request has ended here: the box of a web page closes its wait popup for good. */
function showCallbackError(error: unknown): void {
  const { tsRuntimeMode, isDebug } = globals.KelmConfig;
  if (tsRuntimeMode === TsRuntimeMode.FullHtml) {
    logError(error);
    if (!isDebug) showAndCallback(Object.assign(toMessageBoxInfo(error), { title: "Erreur navigateur" }));
  } else showError(error, () => {});
}
