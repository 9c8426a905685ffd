import { PopupPageController } from "./PopupPageController.js";

/** Base of the pages over an observable model, such as those of the wizard's steps. */
export class PopupPageObservableModelController<Model extends object = object> extends PopupPageController<Model> {}
