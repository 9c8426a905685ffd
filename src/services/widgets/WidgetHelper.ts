import * as Strings from "../../foundation/texts/Strings.js";
import { createElement, type HtmlElement, query, queryAll } from "../../platform/elements.js";
import { getWidget } from "./getWidget.js";
import { DropDownList } from "./inputs/DropDownList.js";
import type { InputWidget } from "./inputs/InputWidget.js";
import { verifyRangeDateAndDateTimePicker, verifyUi } from "./inputs/inputChecks.js";

/** Both are markup. */
export interface PanelBarItem {
  text: string;
  content?: string | null;
}

const rowsAreaOf = (grid: HtmlElement) => query(".grid-content", grid);

/** Tools for the scripts of web pages. */
export class WidgetHelper {
  static readonly messageClasse = "messageInGrid";
  static readonly verifyUi = verifyUi;
  static readonly verifyRangeDateAndDateTimePicker = verifyRangeDateAndDateTimePicker;

  /** In pixels: the height of one header, and the frame and spacing around the content on show. */
  readonly panelBar = { menuHeight: 29, offset: 19 };

  /** The first item is the one unfolded. */
  createPanelBar(id: string, items: readonly PanelBarItem[]): string {
    const entries = items.map(({ text, content }, index) =>
      index === 0
        ? `<li class="active"><span class="selected">${text}</span>${content ?? ""}</li>`
        : `<li><span>${text}</span>${content ?? ""}</li>`,
    );
    const markup = `<ul id="${Strings.htmlEncode(id)}">${entries.join("")}</ul>`;
    console.log(markup);
    return markup;
  }

  static updateCmbPlaceholder(comboBox: InputWidget | null, text: string): void {
    comboBox?.field.setAttribute("placeholder", text);
  }

  /** Makes a grid as high as its parent, less its own borders; the header and the footer keep their heights. */
  static resizeGridToFit(grid: HtmlElement): void {
    const area = rowsAreaOf(grid);
    if (!area || !grid.parentElement) return;
    const height = grid.parentElement.clientHeight - 2;
    const aroundRows = grid.clientHeight - area.clientHeight;
    grid.style.height = `${height}px`;
    area.style.height = `${height - aroundRows}px`;
  }

  /** Shows markup in place of the rows. */
  static showMessageOnGrid(grid: HtmlElement, message: string): void {
    WidgetHelper.removeMessageOnGrid(grid);
    const area = rowsAreaOf(grid);
    if (!area) return;
    const className = `empty-page-message ${WidgetHelper.messageClasse}`;
    const block = createElement("div", { className, innerHTML: `<p>${message}</p>` });
    block.style.height = `${area.offsetHeight}px`;
    area.hidden = true;
    area.after(block);
  }

  static removeMessageOnGrid(grid: HtmlElement): void {
    const area = rowsAreaOf(grid);
    if (area) area.hidden = false;
    for (const block of queryAll(`.${WidgetHelper.messageClasse}`, grid)) block.remove();
  }

  /** A native list opens at least as wide as its field, so the field is kept from getting narrower than it is now. */
  static applyWidthOnDropDown(element: HtmlElement): HtmlElement {
    const field = getWidget(element, DropDownList)?.field;
    if (field?.clientWidth) field.style.minWidth = `${field.clientWidth - 1}px`;
    return element;
  }
}
