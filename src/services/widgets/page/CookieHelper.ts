/*
 * Writes cookies with a lifetime in seconds, reads them with a fallback, and builds a value from
 * two identifiers.
 */
import { readCookie, writeCookie } from "../../../platform/cookies.js";

export const keys = { skippedCdc14011Maj: "skippedCdc14011Maj" } as const;

export function setCookie(key: string, value: string, durationInSeconds: number): void {
  // A duration of zero or less gives an expiry that has already passed, so the browser drops the
  // cookie.
  writeCookie(key, value, `;expires=${new Date(Date.now() + 1000 * durationInSeconds).toUTCString()}`);
}

/**
 * Only a null or undefined result gives way to the default; an empty string is returned as it is.
 */
export const getCookie = <Default>(key: string, defaultValue: Default): string | Default =>
  readCookie(key) ?? defaultValue;

export const buildSkipMajCookieValue = (userId: string, cabinetId: string): string => `${userId}_${cabinetId}`;
