import { pageDocument } from "../../platform/page.js";

/** Keeps a value for all pages of the site, until the browser closes. */
export function setCookie(name: string, value = ""): void {
  // These characters would cut the value short, and what follows ";" would set the cookie's attributes.
  pageDocument().cookie = `${name}=${value.replace(/[;\r\n]/g, encodeURIComponent)}; path=/`;
}

export function getCookie(name: string): string | null {
  const start = `${name}=`;
  const cookies = pageDocument().cookie.split(";");
  const cookie = cookies.map((text) => text.trimStart()).find((text) => text.startsWith(start));
  return cookie?.slice(start.length).replace(/%(?:3B|0D|0A)/g, decodeURIComponent) ?? null;
}

export function deleteCookie(name: string): void {
  pageDocument().cookie = `${name}=; Path=/; Expires=Thu, 01 Jan 1970 00:00:00 GMT;`;
}
