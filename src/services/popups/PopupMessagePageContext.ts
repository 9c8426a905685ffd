import { AbsPopupPageContext } from "./AbsPopupPageContext.js";

/** A message whose title, content and buttons the caller sets. */
export class PopupMessagePageContext extends AbsPopupPageContext {}
