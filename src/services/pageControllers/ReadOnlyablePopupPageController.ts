import { PopupPageController } from "./PopupPageController.js";

/** Base of the controllers of pages that can also be consulted without editing. */
export class ReadOnlyablePopupPageController extends PopupPageController {}
