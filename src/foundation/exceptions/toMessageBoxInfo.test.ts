/*
 * Checks the title and text of the message box built from a caught value, which may be an error, a
 * plain object, a text or undefined.
 */
import { expect, test } from "vitest";
import { toMessageBoxInfo } from "./toMessageBoxInfo.js";

// In the second row the stack already holds "m\n" and stands alone. In the third it doesn't, so
// the message, two line breaks and the stack are joined, which makes three breaks with the
// message's own.
test.each([
  [{ name: "TypeError", message: "m\n" }, "Erreur « TypeError »", "m\n"],
  [{ name: "Error", message: "m\n", stack: "Error: m\n\n  at f" }, "Erreur « Error »", "Error: m\n\n  at f"],
  [{ name: "", message: "m\n", stack: "f@a.js:1:2" }, "Exception levée", "m\n\n\nf@a.js:1:2"],
  [{ name: "", message: "" }, "Exception levée", ""],
  ["L'acte de DUPONT <b> & Fils", "Exception levée", "L'acte de DUPONT &lt;b&gt; &amp; Fils"],
  ["panne", "Exception levée", "panne"],
  [undefined, "Exception levée", "undefined"],
])("%j is described with its stack, and its message once", (error, title, message) => {
  expect(toMessageBoxInfo(error)).toMatchObject({ title, message });
});
