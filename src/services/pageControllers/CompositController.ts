import { ArgumentNullException } from "../../foundation/exceptions/ArgumentNullException.js";
import { MBIAsyncIterator } from "../../foundation/iterators/MBIAsyncIterator.js";
import type { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import { PopupPageController } from "./PopupPageController.js";

/** Drives a page whose parts have controllers of their own. */
export abstract class CompositController<Model extends object = object> extends PopupPageController<Model> {
  private controllers?: readonly PopupPageController[];

  abstract _buildControllers(): readonly PopupPageController[];

  _getControllers(): readonly PopupPageController[] {
    this.controllers ??= this._buildControllers();
    return this.controllers;
  }

  override init(): void {
    this.initAsync(() => {});
  }

  /** Starts the parts one after another. `done` receives null, or the box of the exception that stopped them. */
  initAsync(done: ((failure: MessageBoxInfo | null) => void) | null): void {
    if (!done) throw new ArgumentNullException("_done");
    const start = (controller: PopupPageController, next: () => void) => {
      if (controller.isAsync()) return controller.initController(next);
      controller.initController();
      next();
    };
    new MBIAsyncIterator().iterate(this._getControllers(), start, done);
  }
}
