import { pageDocument } from "./page.js";

/** `attributes` follows the value as it stands, such as "; path=/". */
export function writeCookie(name: string, value: string, attributes: string): void {
  // These characters would cut the value short, and what follows ";" would set the cookie's attributes.
  pageDocument().cookie = `${name}=${value.replace(/[;\r\n]/g, encodeURIComponent)}${attributes}`;
}

export function readCookie(name: string): string | null {
  const start = `${name}=`;
  const cookies = pageDocument().cookie.split(";");
  const cookie = cookies.map((text) => text.trimStart()).find((text) => text.startsWith(start));
  return cookie?.slice(start.length).replace(/%(?:3B|0D|0A)/g, decodeURIComponent) ?? null;
}
