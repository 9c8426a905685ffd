import { type PageElement, pageDocument } from "./page.js";

interface FormElement extends PageElement {
  submit(): void;
  remove(): void;
}

/** Posts fields to a new window, which then shows the server's answer. False when the browser blocks the window. */
export function postToNewWindow(url: string, windowName: string, fields: Readonly<Record<string, string>>): boolean {
  const document = pageDocument();
  const form = document.createElement("form") as FormElement;
  Object.assign(form, { method: "post", action: url, target: windowName });
  for (const [name, value] of Object.entries(fields)) {
    form.appendChild(Object.assign(document.createElement("input"), { type: "hidden", name, value }));
  }
  document.body.appendChild(form);
  const isOpen = openWindow(url, windowName);
  form.submit();
  form.remove();
  return isOpen;
}

/** Some browsers give no window when they block it, and others throw. */
function openWindow(url: string, name: string): boolean {
  try {
    return (globalThis as unknown as { open(url: string, name: string): unknown }).open(url, name) != null;
  } catch {
    return false;
  }
}
