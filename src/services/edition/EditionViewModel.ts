import { BaseViewModel } from "./BaseViewModel.js";

/** Base of the view models that edit a record. */
export class EditionViewModel<T extends object = object> extends BaseViewModel<T> {}
