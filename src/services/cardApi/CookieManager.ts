import { writeCookie } from "../../platform/cookies.js";

export { readCookie as getCookie } from "../../platform/cookies.js";

/** Keeps a value for all pages of the site, until the browser closes. */
export function setCookie(name: string, value = ""): void {
  writeCookie(name, value, "; path=/");
}

export function deleteCookie(name: string): void {
  writeCookie(name, "", "; Path=/; Expires=Thu, 01 Jan 1970 00:00:00 GMT;");
}
