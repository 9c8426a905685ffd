import { ApiResult } from "../../../codes/cards/ApiResult.js";
import type { eClientOs } from "../../../codes/runtime/eClientOs.js";
import { HttpQueryResult } from "../../../codes/runtime/HttpQueryResult.js";
import type { DialogResultCallback } from "../../../foundation/messages/clickHandlers.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { ResultBase } from "../../../foundation/requests/ResultBase.js";
import { failedResult } from "../../../foundation/requests/replies.js";
import { apiResultBox } from "./apiResultBox.js";
import { failureBox } from "./failureBox.js";

/**
 * How the call of a SESAM-Vitale function ended: whether the request came back (`Result`), what the function
 * answered (`ApiResult`), and its data. The result class of a function says what its data are rebuilt into.
 */
export class HttpResult<D = unknown> {
  Result: HttpQueryResult;
  ApiResult: ApiResult = ApiResult.Success;
  /** Version of the services. */
  Version = "";
  OS: eClientOs | null = null;
  Data: D | null = null;

  // What the function says of its own code.
  Message: string | null = null;
  Solution: string | null = null;

  // What the services, or the engine, say of a failed request.
  Error: string | null;
  Title: string | null;
  StackTrace: string | null = null;

  constructor(result = HttpQueryResult.Success, error: string | null = null, title: string | null = null) {
    this.Result = result;
    this.Error = error;
    this.Title = title;
  }

  isSuccess(): boolean {
    return this.Result === HttpQueryResult.Success && this.ApiResult === ApiResult.Success;
  }

  /** The box that describes the failure; a success has none. */
  toMessageBoxInfo(): MessageBoxInfo | null {
    if (this.isSuccess()) return null;
    return this.Result === HttpQueryResult.Success ? apiResultBox(this) : failureBox(this.Result, this);
  }

  /** Shows the failure. False when there is none: then the callback isn't called. */
  displayError(callback: DialogResultCallback | null = null): boolean {
    const box = this.toMessageBoxInfo();
    if (!box) return false;
    box.dialogResultCallback = callback;
    showAndCallback(box);
    return true;
  }

  /** The failure as that of a server request. */
  toResultBase(): ResultBase {
    const result = failedResult(ResultBase, this.Error);
    result.Message = this.Message;
    result.Title = this.Title;
    return result;
  }
}
