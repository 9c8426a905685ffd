import { CompositPageController } from "./CompositPageController.js";

/** Base of the pages in parts over an observable model. */
export abstract class CompositPageObservableModelController<
  Model extends object = object,
> extends CompositPageController<Model> {}
