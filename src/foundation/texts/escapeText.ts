/**
 * Typed or card text (a name, an address, a comment, a label) as it goes into the message of a box, which the host
 * reads as markup. Titles, button texts and the server's own messages are never encoded; an attribute takes `htmlEncode`.
 */
export const escapeText = (text: string | null | undefined): string =>
  String(text ?? "")
    .replace(/&/g, "&amp;")
    .replace(/</g, "&lt;")
    .replace(/>/g, "&gt;");
