/*
 * Builds a dialog from a title bar with a close button and a sized, scrolling content box, then
 * opens it over the page. Closing the dialog fires its "close" event, whose listener takes the
 * element out of the page, so windows don't pile up in the body.
 */
import { type PageElement, pageDocument } from "./page.js";

interface WindowElement extends PageElement {
  setAttribute(name: string, value: string): void;
  addEventListener(name: string, listener: () => void): void;
  showModal(): void;
  close(): void;
  remove(): void;
}

type Attributes = Readonly<Record<string, string>>;

/** Shows one element in a window that can only be closed, and is gone afterwards. Nothing is read as markup. */
export function showModalWindow(
  { title, width, height }: { title: string; width: number; height: number },
  tag: "img" | "embed",
  attributes: Attributes,
): void {
  const dialog = create("dialog", { style: "padding: 0" });
  const closeButton = create("button", { type: "button", "aria-label": "Fermer", style: "float: right" });
  closeButton.textContent = "×";
  closeButton.addEventListener("click", () => dialog.close());
  const titleBar = create("header", { style: "padding: 8px" });
  // Setting the text replaces all children, so the button has to be added after it.
  titleBar.textContent = title;
  titleBar.appendChild(closeButton);
  const content = create("div", { style: `width: ${width}px; height: ${height}px; overflow: auto` });
  content.appendChild(create(tag, attributes));

  dialog.appendChild(titleBar);
  dialog.appendChild(content);
  dialog.addEventListener("close", () => dialog.remove());
  // A dialog must be in the document before showModal, which throws otherwise.
  pageDocument().body.appendChild(dialog);
  dialog.showModal();
}

function create(tag: string, attributes: Attributes): WindowElement {
  const element = pageDocument().createElement(tag) as WindowElement;
  for (const [name, value] of Object.entries(attributes)) element.setAttribute(name, value);
  return element;
}
