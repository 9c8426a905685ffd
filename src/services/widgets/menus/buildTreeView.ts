import { appendElement, type HtmlElement } from "../../../platform/elements.js";

/** The text is no markup. */
export interface TreeNode {
  readonly text: string;
  readonly items?: readonly TreeNode[];
}

/** Replaces an element's content by a tree whose branches the user unfolds. */
export function buildTreeView(element: HtmlElement, nodes: readonly TreeNode[]): void {
  element.replaceChildren();
  element.classList.add("tree-view");
  appendNodes(element, nodes);
}

function appendNodes(parent: HtmlElement, nodes: readonly TreeNode[]): void {
  const list = appendElement(parent, "ul");
  for (const { text, items } of nodes) {
    const entry = appendElement(list, "li");
    if (items?.length) {
      const branch = appendElement(entry, "details");
      appendElement(branch, "summary", { textContent: text });
      appendNodes(branch, items);
    } else entry.textContent = text;
  }
}
