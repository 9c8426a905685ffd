/*
 * Fits a text area's height to its text, once at the start and again on each input event.
 */
import type { HtmlElement } from "../../../platform/elements.js";

/** Lets a text area grow downwards with its text. */
export function adjutTextAreaField(area: HtmlElement): void {
  const { height: ownHeight = "" } = area.style;
  Object.assign(area.style, { overflowY: "hidden", resize: "none", boxSizing: "border-box" });
  const grow = () => {
    // Returning to the initial height first lets the area shrink when text is deleted, since
    // scrollHeight is never less than clientHeight.
    area.style.height = ownHeight;
    const overflow = area.scrollHeight - area.clientHeight;
    // With border-box the height includes the borders, as offsetHeight does: 42 outside, 40 inside
    // and 60 of text give 62px.
    if (overflow > 0) area.style.height = `${area.offsetHeight + overflow}px`;
  };
  area.addEventListener("input", grow);
  grow();
}
