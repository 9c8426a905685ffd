import { AjaxBase, type ServerRequest } from "../../foundation/requests/AjaxBase.js";
import { globals } from "../../shared.js";
import type { PostError, PostSuccess } from "../bridge/WebBridgeWrapper.js";

/** Sends the engine's server requests through the host, which shows no wait popup for them. */
export class AjaxBridge extends AjaxBase {
  protected override call({ url, params }: ServerRequest, onSuccess: PostSuccess, onError: PostError): void {
    globals.TheWebBridgeWrapper.performPost(url, params, onSuccess, onError);
  }
}
